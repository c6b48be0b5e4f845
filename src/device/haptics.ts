import { hardware } from './hardware'

/** A short buzz, as after a wrong entry. */
export const vibrate = (duration = 200) => {
  hardware.vibrate(duration).catch(() => {})
}
