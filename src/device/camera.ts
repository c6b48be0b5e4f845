import { choosePhoto } from './chosenFiles'
import { hardware, type PhotoChoice } from './hardware'

/** A picture, new or from the album; nothing where the user took none. */
export async function takePhoto(choice: PhotoChoice = {}) {
  if (choice.from === 'album') return choosePhoto(choice)
  const photo = await hardware.takePhoto(choice)
  // A phone that keeps its album shut has no copy: the picture is there all the same.
  if (photo && choice.keepsCopy) hardware.keepPhoto(photo).catch(() => {})
  return photo
}
