import { lockOrientation } from '#device/orientation'
import { settings } from '#session/settings'

declare global {
  interface Settings {
    /** Lets the screen turn while a video or a package plays. */
    allowHvpOrientationChange: boolean
  }
}

export const letScreenTurn = () => settings.allowHvpOrientationChange && lockOrientation(false)

export const holdScreenUpright = () => settings.allowHvpOrientationChange && lockOrientation(true)
