/** Ends once the phone shows what has been drawn. Work that can wait for this doesn't hold up the first look. */
export const onScreen = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
