/** Resolves after the next paint. Work that awaits this doesn't delay the first render. */
export const onScreen = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
