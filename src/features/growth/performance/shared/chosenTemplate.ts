import { sessionVars } from '#base/vars'
import { policiesOfNow } from './pms.server'

/** The chosen policy's template, also before the dashboard has been seen. The server wants "null" for none. */
export async function chosenTemplate() {
  await policiesOfNow().catch(error => {
    // The policy that is chosen already will do.
    if (!sessionVars.pmsSelectedPolicy) throw error
  })
  return sessionVars.pmsSelectedPolicyAPTemplateID ?? 'null'
}
