import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { toastrMessage } from '#frame/toast'
import { html, t } from '#frame/view'
import { avatar, faceOf } from '#ui/person'
import type { Person } from './transferRequests.server'

export const showAlertMessage = (type: 'warning' | 'error', message: string) =>
  toastrMessage({ type, title: t(textMessages.messageTitle.errorTitle), message })

/** A read whose failure is also told in a notice, unless nobody waits for it any more. */
export const toldOnFailure = <T>(read: Promise<T>, message: string, signal: AbortSignal) =>
  read.catch(error => {
    if (!signal.aborted) showAlertMessage('error', t(message))
    throw error
  })

/** Somebody in an `.item` or a row. */
export const transferPerson = ({ name, employeeCode, designation, employeePhoto }: Person) => html`
  ${avatar(name, faceOf(employeeCode, employeePhoto))}
  <span><b>${name || 'NA'}</b><small>${dotted(employeeCode || 'NA', designation)}</small></span>`
