/*
 * Gives the learning pages their alerts and toasts, translating the texts on the way, so callers
 * pass them untranslated.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { icon } from '#ui/icon'

const thumbs = {
  up: { icon: icon('hand-thumbs-up'), isSuccess: true },
  down: { icon: icon('hand-thumbs-down') },
}

export interface LmsAlert {
  title?: string
  message: string
  /**
   * Limited to the keys of thumbs, so the lookup can't miss. Left out, neither an icon nor
   * isSuccess is passed on.
   */
  thumb?: keyof typeof thumbs
}

/** Translates its texts. Settles once it is closed, in whatever way. */
export const lmsAlert = ({ title = textMessages.messageTitle.errorTitle, message, thumb }: LmsAlert) =>
  alert({ title: t(title), message: t(message), ...(thumb && thumbs[thumb]) })

/** Translates its texts. */
export const lmsToast = (message: string, title: string, type: 'success' | 'warning' | 'error') =>
  toastrMessage({ type, title: t(title), message: t(message) })
