import { getTabConfig } from '../profile.server'
import { getUndertakingDetails } from './undertakings.server'

/** The pages that show undertakings. */
const pages = ['undertaking', 'furniture'] as const

/** The page on which the employee still has to declare their dependants. */
export async function declarationPlace() {
  const { tabs } = await getTabConfig(null)
  for (const page of pages)
    for (const { tabId } of tabs.filter(({ tabCode }) => tabCode === page))
      if ((await getUndertakingDetails(tabId)).some(one => one.endPoints && !one.isAgreed)) return page
}
