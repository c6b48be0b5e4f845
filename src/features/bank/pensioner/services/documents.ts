/*
 * Turns a pensioner's choice of document into a saved file, passing a server call and a file title
 * to saveServerFile. Slips also bring their own failure text. Months are days such as
 * '2024-09-01', whose first seven characters give the title 'Pension slip 2024-09'.
 */
import { getMonthName } from '#base/dates'
import type { Day } from '#base/days'
import { t } from '#base/translate'
import { saveServerFile } from '#features/bank/serverFile'
import { getIdCard, getPaymentAdvice, getPensionSlip } from './services.server'

/** "September 2024" */
export const monthAndYear = (month: Day) =>
  `${t(getMonthName(Number(month.slice(5, 7))))} ${month.slice(0, 4)}`

export const downloadPaySlipDetail = (month: Day) =>
  saveServerFile(
    () => getPensionSlip(month),
    `Pension slip ${month.slice(0, 7)}`,
    'Failed to download pension slip for this month, please try again later',
  )

export const downloadPaymentAdvice = () => saveServerFile(getPaymentAdvice, 'Pension payment advice')

export const downloadIdCard = () => saveServerFile(getIdCard, 'Identity card')
