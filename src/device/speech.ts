import { hardware } from './hardware'

export const speak = (text: string) => {
  hardware.speak(text).catch(() => {})
}
