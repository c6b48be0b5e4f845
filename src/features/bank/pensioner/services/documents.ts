import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { getMonthName } from '#frame/dates'
import type { Day } from '#frame/days'
import { t } from '#frame/translate'
import { fetchFailed, tellError } from '../pensionerService'
import { getIdCard, getPaymentAdvice, getPensionSlip, type PensionDocument } from './services.server'

/** "September 2024" */
export const monthName = (month: Day) => `${t(getMonthName(Number(month.slice(5, 7))))} ${month.slice(0, 4)}`

async function download(read: () => Promise<PensionDocument>, usualName: string, failure?: string) {
  await askForStoragePermissions()
  const { fileUrl, fileName } = await read()
  if (!fileUrl) return void (await tellError(failure ?? fetchFailed))
  await saveAndOpen({
    address: fileUrl,
    name: fileName || `${usualName}.pdf`,
    failureText: failure && t(failure),
  })
}

export const downloadPaySlipDetail = (month: Day) =>
  download(
    () => getPensionSlip(month),
    `Pension slip ${month.slice(0, 7)}`,
    'Failed to download pension slip for this month, please try again later',
  )

export const downloadPaymentAdvice = () => download(getPaymentAdvice, 'Pension payment advice')

export const downloadIdCard = () => download(getIdCard, 'Identity card')
