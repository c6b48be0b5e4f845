import { sessionVars } from '#base/vars'
import { policiesOfNow } from './pms.server'

/** The chosen policy's template, also before the dashboard has been seen. The server wants "null" for none. */
export async function chosenTemplate() {
  const policies = policiesOfNow()
  await (sessionVars.pmsSelectedPolicy ? policies.catch(() => {}) : policies)
  return sessionVars.pmsSelectedPolicyAPTemplateID ?? 'null'
}
