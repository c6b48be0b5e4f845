import { remembered } from '#base/store'
import { sessionVars } from '#base/vars'
import { forgetBiometricToken } from '#device/biometric'
import { writeSecret } from '#device/secrets'
import { forgetCompanyConfiguration } from './company'
import { keepTheme } from './theme'

/** What the app remembers of a company and its people. */
const ofCompany = [
  'SelvaneRememberBLCompanyCode',
  'SelvaneRememberMe',
  'SelvaneRememberEmployeeCode',
  'SelvaneRememberCompanyCode',
  'SelvaneKMS',
  'SelvaneUserLoginData',
  'punchedHere',
]

/** The company to which all that is remembered belongs, in upper case; empty on a new phone. */
export const rememberedCompany = () =>
  (remembered('SelvaneRememberBLCompanyCode') || remembered('SelvaneRememberCompanyCode')).toUpperCase()

/** Forgets the company with its people and their ways in; only the PIN that binds this phone stays. */
export function leaveCompany() {
  for (const key of Object.keys(localStorage))
    if (ofCompany.includes(key) || /kelvo_id_|ga_country/.test(key)) localStorage.removeItem(key)
  writeSecret('SelvaneKMSSAuthToekn', undefined)
  writeSecret('digi_scanner_details', undefined)
  sessionVars.scannerUserDetails = undefined
  forgetBiometricToken()
  localStorage.setItem('userDenyForBFAuth', '0')
  forgetCompanyConfiguration()
  keepTheme(undefined)
}
