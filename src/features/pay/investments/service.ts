import { getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { map, messageOf, number, type Reader, record } from '#server/read'
import { type Asked, harmless, otherService, type Request } from '#server/servers'
import { amount } from '#ui/money'

const investmentEnvelope = () => ({
  EmpCodeNew: getEmployeeCode(),
  SignupId: user?.signUpID,
  CountryId: '47',
  AuthToken: user?.authToken,
  SubNM: user?.company_name,
})

const coded = record({ code: number })

/** Good replies have no code. */
const refusal: Reader<string | undefined> = reply =>
  (coded(reply).code ?? 1) === 1 ? undefined : messageOf(reply)

const reading = otherService('_investment_base', undefined, refusal)
const writing = otherService('_investment_base', undefined, reply => (reply ? refusal(reply) : ''))

const call = (fields: object) => ({ body: { ...investmentEnvelope(), ...fields } })

/** Asks the investment service. */
export const askInvestments: Request<object> = (key, fields, reader, asked) =>
  reading(key, call(fields), reader, asked)

/** Changes something there, which another try would only do once more; an empty reply doesn't count as done. */
export const sendInvestmentChange = (key: string, fields: object, asked: Asked = harmless) =>
  writing(key, call(fields), messageOf, asked)

/** An amount as a field holds it: '' where it is missing. */
export const amountText = map(amount, value => value?.toFixed() ?? '')
