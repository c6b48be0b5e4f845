import { hardware } from './hardware'

/** Holds the screen upright, or lets it turn. A phone that can't stays as it is. */
export const lockOrientation = (isLocked: boolean) => hardware.lockOrientation(isLocked).catch(() => {})
