import { onceALogin } from '#base/once'
import { first, number, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

const baseCountry = record({ currencySymbol: text, currencyCode: text, roundDecimal: number })

/** The country in whose currency the claims of the bank's staff are paid. */
export const getBaseCountry = ({ quiet = true } = {}) =>
  microService.get('getBaseCountry', undefined, first(baseCountry), { ...orNone, quiet })

/** The same for screens that only show its currency. */
export const baseCountryOfLogin = onceALogin(() => getBaseCountry())
