import { type Day, today, writeDay } from '#base/days'
import { map, oneOf, optional, type Read, record, text } from '#server/read'
import { type Asked, microService } from '#server/servers'
import { amount } from '#ui/money'

const exception = record({ outcome: oneOf('sabbatical', 'scp', 'restoration'), message: text })
export type Exception = Read<typeof exception>

/** Whether something stands against a claim of the type for that day; without one, for today. */
export const getExceptionalValidation = (claimTypeId: string, date?: Day, asked?: Asked) =>
  microService.post(
    'getExceptionalValidation',
    {
      claimTypeId: Number(claimTypeId),
      date: date ? writeDay(date, 'MM/DD/YYYY') : writeDay(today(), 'YYYY-M-D'),
    },
    exception,
    { zeroIsNone: true, ...asked },
  )

/** What can be claimed for a purchase of that day. One claim code asks by its service too. */
export const getEligibilitybyPurchaseDate = (
  claimTypeId: string,
  date: Day,
  service?: { ServiceName: number | null },
  asked?: Asked,
) =>
  microService.post(
    'getEligibilitybyPurchaseDate',
    { claimTypeId: Number(claimTypeId), date, ...service },
    map(
      record({ result: optional(record({ DenotionFigure: amount })) }),
      ({ result }) => result?.DenotionFigure,
    ),
    { zeroIsNone: true, ...asked },
  )

/** Whether the tax office knows the GSTIN. */
export const verifyGst = (gstin: string, referenceNumber = '', asked?: Asked) =>
  microService.post(
    'verifyGst',
    { referenceNumber, gsT_REG_NO: gstin },
    map(record({ value: record({ response_Status: text }) }), ({ value }) => value.response_Status === '0'),
    asked,
  )
