import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { html, nothing, t } from '#frame/view'
import type { ServerDocument } from '#ui/savedDocument'
import type { Fetched } from '#ui/states'
import { netPayOf, type PayLine, payTable } from '../payLines'
import { downloadPayslip, getCumulativePayslip } from './paySlips.server'

const owner = () => `${getEmployeeCode()}-${getCompanyCode()}`

export const monthlySlip = (year: string, month: string): ServerDocument => ({
  name: `payslip-${year}-${month}-${owner()}.pdf`,
  address: () => downloadPayslip(year, month),
  missingText: t(textMessages.messageSubject.noDataForMonth),
  savedText: `${t('Payslip downloaded for')} ${year}-${month}`,
})

export const cumulativeSlip = (year: string): ServerDocument => ({
  name: `cumulative-payslip-${year}-${owner()}.pdf`,
  address: () => getCumulativePayslip(year),
  missingText: `${t('Cumulative payslip not process for year')} ${year}`,
  savedText: `${t('Cumulative payslip downloaded for')} ${year}`,
})

const wallet = html`<i class="bi bi-wallet2"></i>`

export const noSlips = () => ({
  icon: wallet,
  title: t('No payslips yet'),
  text: t('Your first one comes here once you have been paid.'),
})

/** The net pay and the lines of one slip, which is that of `period`. */
export const slipLines = (lines: Fetched<PayLine[] | undefined>, period: string) =>
  lines.show(
    all => {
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
