/** What the app uses beyond the pinned DOM types. A member that the oldest web views lack is optional. */

interface Crypto {
  randomUUID(): string
}

interface HTMLInputElement {
  showPicker?(): void
}
