/**
 * Types the generator that rewrites build/screenTypes.ts when the screens' files change.
 */
export function listScreens(): void
