import { settings } from '#base/settings'
import { lockOrientation } from '#device/orientation'

declare global {
  interface Settings {
    /** Lets the screen turn while a video or a package plays. */
    allowHvpOrientationChange: boolean
  }
}

export const letScreenTurn = () => settings.allowHvpOrientationChange && lockOrientation(false)

export const holdScreenUpright = () => settings.allowHvpOrientationChange && lockOrientation(true)
