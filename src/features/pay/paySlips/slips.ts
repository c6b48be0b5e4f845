/*
 * Describes the slip documents that can be downloaded and draws the lines of one slip for
 * whichever view fetched them. A description carries the file name, the texts and an address
 * function, so the server is asked only when that function is called.
 */
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { html, nothing, t } from '#frame/view'
import type { ServerDocument } from '#ui/savedDocument'
import type { Fetched } from '#ui/states'
import type { Year } from '../financialYears.server'
import { netPayOf, type PayLine, payTable } from '../payLines'
import { downloadPayslip, getCumulativePayslip } from './paySlips.server'

/**
 * Keeps the files of different employees and companies apart on one device, as in e1001-DEMO.
 */
const owner = () => `${getEmployeeCode()}-${getCompanyCode()}`

/**
 * The year's value goes to the server, while its label goes into the file name and the texts, as
 * in payslip-2026-2027-11-e1001-DEMO.pdf.
 */
export const monthlySlip = ({ value, label }: Year, month: string): ServerDocument => ({
  name: `payslip-${label}-${month}-${owner()}.pdf`,
  address: () => downloadPayslip(value, month),
  missingText: t(textMessages.messageSubject.noDataForMonth),
  savedText: `${t('Payslip downloaded for')} ${label}-${month}`,
})

/**
 * The name holds no month, so all cumulative slips of one year share one file name.
 */
export const cumulativeSlip = ({ value, label }: Year): ServerDocument => ({
  name: `cumulative-payslip-${label}-${owner()}.pdf`,
  address: () => getCumulativePayslip(value),
  missingText: `${t('Cumulative payslip not process for year')} ${label}`,
  savedText: `${t('Cumulative payslip downloaded for')} ${label}`,
})

const wallet = html`<i class="bi bi-wallet2"></i>`

export const noSlips = () => ({
  icon: wallet,
  title: t('No payslips yet'),
  text: t('Your first payslip appears here once you have been paid.'),
})

/** The net pay and the lines of one slip, which is that of `period`. */
export const slipLines = (lines: Fetched<PayLine[] | undefined>, period: string) =>
  lines.show(
    all => {
      // When no net pay can be told, the card is left out and the table still lists the lines.
      const netPay = netPayOf(all)
      return html`
        ${
          netPay
            ? html`<section class="card">
                <div class="card-body">
                  <small>${t('Net pay')}, ${period}</small>
                  <div class="big mt-1">${netPay}</div>
                </div>
              </section>`
            : nothing
        }
        ${payTable(all)}`
    },
    { empty: { icon: wallet, title: `${t('No payslip for')} ${period}` } },
  )
