import { onBack } from '#frame/back'

/** Makes the phone's and the header's "back" do what the form's own button does. */
export const takeBack = (back: () => unknown, signal: AbortSignal) =>
  onBack(() => {
    back()
    return true
  }, signal)
