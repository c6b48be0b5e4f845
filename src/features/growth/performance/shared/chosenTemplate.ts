import { sessionVars } from '#base/vars'
import { getPolicyDetails } from './pms.server'

/** The chosen policy's template, also before the dashboard has been seen. The server wants "null" for none. */
export async function chosenTemplate() {
  if (!sessionVars.pmsSelectedPolicy) await getPolicyDetails()
  return sessionVars.pmsSelectedPolicyAPTemplateID ?? 'null'
}
