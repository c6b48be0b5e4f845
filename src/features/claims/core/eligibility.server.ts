import { writeDay } from '#base/days'
import { loginFields } from '#base/identity'
import { count, first, list, map, record, text } from '#server/read'
import { day } from '#server/readDates'
import { coreService, microService, orNone } from '#server/servers'
import { getAttributeViaModule } from '#session/ruleSets'
import { amount, sum, zero } from '#ui/money'
import type { TypeAndSubType } from './request'

/** The number of the rules that hold for the employee's claims of a sub-type; 0 where there are none. */
export function getAttributeBaseId({ ClaimTypeID, ClaimSubTypeID }: TypeAndSubType, SubModuleCode: string) {
  const kind = { ModuleCode: 'CLAIM', SubModuleCode, ActionCode: ClaimTypeID, ReasonCode: ClaimSubTypeID }
  return microService
    .get('attributeCombination', kind, record({ combinationId: count, attributeBaseId: count }), orNone)
    .then(
      ({ combinationId, attributeBaseId }) =>
        combinationId || (attributeBaseId && getAttributeViaModule(attributeBaseId, kind)),
    )
}

/** All that a day's limit depends on. Days are YYYY-MM-DD. */
interface DayQuestion extends TypeAndSubType {
  ClaimDate: string
  CityID?: string
  TravelModeID?: string
  FromDate?: string
  ToDate?: string
  CombinationID: number
}

const dailyEligibility = record({
  Table1: first(record({ EligibleAmount: amount })),
  /** The employee's vouchers of the type that are already with the approvers, or approved. */
  Table2: list(record({ ClaimDate: day('DD-MMM-YYYY'), ClaimAmount: amount, ClaimSubTypeID: text })),
})

export interface LookUp {
  none: '' | null
}

interface Asking {
  /** All sub-types use up the limit. */
  isShared: boolean
  /** Only a look at the balance: it says nothing of a failure, and sends `none` for what is missing. */
  lookUp?: LookUp
}

/** What is left of the day's limit; nothing where the sub-type has none. */
export function getDailyEligibility(question: DayQuestion, { isShared, lookUp }: Asking) {
  const none = lookUp?.none ?? null
  const written = (date?: string) => writeDay(date, 'YYYY-M-D') || none
  const left = map(dailyEligibility, ({ Table1, Table2 }) => {
    const claimed = Table2.filter(
      row =>
        row.ClaimDate === question.ClaimDate && (isShared || row.ClaimSubTypeID === question.ClaimSubTypeID),
    )
    const rest = Table1?.EligibleAmount?.minus(sum(claimed.map(row => row.ClaimAmount)))
    return rest?.lt(0) ? zero : rest
  })
  return coreService.post(
    'claim_get_daily_eligibility',
    {
      ...question,
      ClaimDate: written(question.ClaimDate),
      TravelClassID: none,
      CityID: question.CityID || (lookUp ? '0' : null),
      TravelModeID: question.TravelModeID || none,
      FromDate: written(question.FromDate),
      ToDate: written(question.ToDate),
      ...loginFields(),
    },
    left,
    { zeroIsNone: true, quiet: !!lookUp },
  )
}
