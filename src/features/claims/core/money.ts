import { present } from '#base/lookAgain'
import { sessionSignal } from '#base/scope'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import {
  type Amount,
  type Currency,
  companyCurrency,
  money as inCurrency,
  currencyNamed as named,
} from '#ui/money'
import { baseCountryOfLogin } from './baseCountry.server'

declare global {
  interface SessionVars {
    /** Of the bank's staff; nothing until it is known. */
    baseCurrency: Currency | undefined
  }
}

async function learnBaseCurrency() {
  sessionVars.baseCurrency = undefined
  const login = sessionSignal()
  const country = await baseCountryOfLogin()
  if (!country?.currencySymbol || login.aborted) return
  const { currencySymbol: sign, roundDecimal: decimals = companyCurrency().decimals } = country
  sessionVars.baseCurrency = { sign, decimals }
  present.set({})
}

/** What claims are in: the company's currency, or that of the base country of the bank's staff. */
function claimCurrency() {
  if (settings.isAmbraApp && !('baseCurrency' in sessionVars)) learnBaseCurrency().catch(() => {})
  return sessionVars.baseCurrency ?? companyCurrency()
}

/** Those of a claim's amounts. */
export const decimals = () => claimCurrency().decimals

export const claimMoney = (value: Amount, currency = claimCurrency()) => inCurrency(value, currency)

/** What a claim is in that names its currency by the international code: its approver may be paid in another. */
export const currencyNamed = (code: string) => named(code, claimCurrency())
