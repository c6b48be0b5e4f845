import { getTabConfig, type ProfileTab } from '../profile.server'
import { getUndertakingDetails } from './undertakings.server'

/** The pages that show undertakings. */
const pages = ['undertaking', 'furniture'] as const

/** What the employee has not agreed to yet, by the tab that shows it. */
export const openUndertakings = (tabs: ProfileTab[]) =>
  Promise.all(
    pages.flatMap(page =>
      tabs
        .filter(({ tabCode }) => tabCode === page)
        .map(async ({ tabId }) => {
          const all = await getUndertakingDetails(tabId)
          return { page, tabId, open: all.filter(({ isAgreed }) => !isAgreed) }
        }),
    ),
  )

/** The page on which the employee still has to declare their dependants. */
export async function declarationPlace() {
  const { tabs } = await getTabConfig(null)
  return (await openUndertakings(tabs)).find(({ open }) => open.some(({ endPoints }) => endPoints))?.page
}
