import { inside, named, record, rowsWith, text } from '#server/read'
import { coreService, microService, orNone } from '#server/servers'

export interface Year {
  /** What requests name the year by. */
  value: string
  label: string
}

const years = (value: string, label = value) =>
  rowsWith('value', record({ value: named(value, text), label: named([label, value], text) }))

/** The first generation's, for payslips. */
export const getPaySlipYears = () =>
  microService.get('finNewMonth', { TransType: 'GetFinYear' }, years('finYear'), orNone)

/** The first generation's for the tax, and everybody's for Form 16. */
export const getTaxYears = () => microService.get('payslip_getfinyear_new', undefined, years('year'), orNone)

const coreYears = inside('Table1', years('ID', 'Description'))

/** The second generation's, for payslips and the tax. */
export const getCoreYears = () =>
  coreService.post('payslip_getfinyear', {}, coreYears, { quiet: true, anyCode: true })
