import { saveServerFile } from '#features/bank/serverFile'
import type { Day } from '#frame/days'
import { getIdCard, getPaymentAdvice, getPensionSlip } from './services.server'

export const downloadPaySlipDetail = (month: Day) =>
  saveServerFile(
    () => getPensionSlip(month),
    `Pension slip ${month.slice(0, 7)}`,
    'Failed to download pension slip for this month, please try again later',
  )

export const downloadPaymentAdvice = () => saveServerFile(getPaymentAdvice, 'Pension payment advice')

export const downloadIdCard = () => saveServerFile(getIdCard, 'Identity card')
