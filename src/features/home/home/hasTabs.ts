import { sessionVars } from '#base/vars'

/** Whether there is a way from the home page to the social wall or the talent card. */
export function hasTabs() {
  const { socialwall, talent } = sessionVars.pageNavigationObject ?? {}
  return !!(socialwall || talent)
}
