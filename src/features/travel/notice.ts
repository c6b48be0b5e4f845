/*
 * Shows travel notices as toasts under one title, and translates their message on the way.
 */
import { t } from '#base/translate'
import { toastrMessage } from '#frame/toast'

export const toastMessage = (type: 'success' | 'warning' | 'error', message: string) =>
  toastrMessage({ type, title: t('Travel'), message: t(message) })

export const warn = (message: string) => toastMessage('warning', message)
