import { toastrMessage } from '#frame/toast'
import { t } from '#frame/translate'

export const toastMessage = (type: 'success' | 'warning' | 'error', message: string) =>
  toastrMessage({ type, title: t('Travel'), message: t(message) })

export const warn = (message: string) => toastMessage('warning', message)
