import { hardware, type PhotoChoice } from './hardware'

/** A picture, new or from the album; nothing where the user took none. */
export const takePhoto = (choice: PhotoChoice = {}) => hardware.takePhoto(choice)
