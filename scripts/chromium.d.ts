/**
 * Types the path that chromium.js picks, CHROMIUM first, for TypeScript importers.
 */
export const executablePath: string
