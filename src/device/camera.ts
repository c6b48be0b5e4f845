import { hardware } from './hardware'

/** A new picture; nothing where the user took none. */
export const takePhoto = ({ front = false }: { front?: boolean } = {}) => hardware.takePhoto(front)
