/*
 * Sends a finished travel request in one of two ways, as the variant says: with a single saving
 * call, or by submitting, saving and mailing in that order. The body is built once. What
 * submitting returns goes into the save, and the id that the save returns goes into the mail.
 */
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { toastrMessage } from '#frame/toast'
import { isAborted, somethingWrong } from '#server/errors'
import { toastMessage, warn } from '../notice'
import { variant } from '../variant'
import type { TravelConfiguration } from './configuration'
import { bodyOf, type RequestBody } from './dataSets'
import {
  callSaveApi,
  saveCreateTravelRequestData,
  sendMailforSendforApproval,
  submitRequest,
} from './form.server'
import type { TravelRequest } from './request'

async function submitSaveAndMail(body: RequestBody) {
  const [submitted = '', reason] = await submitRequest(body)
  // A first text of “0” is a refusal, with its reason second. Returning nothing here makes
  // sendRequest answer false.
  if (submitted === '0') {
    toastrMessage({ type: 'error', title: t('Travels'), message: t(reason || somethingWrong) })
    return
  }
  const saved = await callSaveApi(body, submitted)
  await sendMailforSendforApproval(saved.TravelRequestID)
    .catch(error => {
      // An abort still ends the flow. Other mail failures just warn, as the request is already
      // saved.
      if (isAborted(error)) throw error
      warn('The request is saved, but the e-mail to the approver could not be sent.')
    })
    .finally(loading())
  return saved
}

/** True once the request is saved, false where its submission was refused. Any other failure is told, and ends it. */
export async function sendRequest(request: TravelRequest, configuration: TravelConfiguration) {
  const { submitsFirst, spreadsStayLists } = variant()
  const body = bodyOf(request, configuration, spreadsStayLists)
  const saved = await (submitsFirst ? submitSaveAndMail(body) : saveCreateTravelRequestData(body))
  if (saved) toastMessage('success', saved.Message[0]!)
  return !!saved
}
