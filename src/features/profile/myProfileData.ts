import { getCompanyCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { sessionVars } from '#base/vars'
import { count, list, record, text } from '#server/read'
import { attributeCombination } from '#session/employee'
import { getTabConfig, type ProfileTab } from './profile.server'

interface MyProfileData {
  myProfileTabs?: ProfileTab[]
  /** The tab that was chosen last, alone. */
  selectedTab: ProfileTab[]
  /** The number of the profile's rules for this employee; 0 where there are none. */
  combinationId?: number
}

declare global {
  interface SessionVars {
    myProfileData: MyProfileData
    /** The employee may read the profile and change nothing in it. */
    viewProfile: boolean
  }
}

function myProfileData() {
  sessionVars.myProfileData ??= { selectedTab: [] }
  return sessionVars.myProfileData
}

/** In most companies. */
const usualTabs = [
  { tabCode: 'aboutMe', tabId: 1 },
  { tabCode: 'co_ordinates', tabId: 2 },
  { tabCode: 'family', tabId: 5 },
]

const tabNumbers = () => `profileTabs_${getCompanyCode().toUpperCase()}`

function keepNumbers(tabs: ProfileTab[]) {
  try {
    writeStored(
      tabNumbers(),
      tabs.map(({ tabCode, tabId }) => ({ tabCode, tabId })),
    )
  } catch {
    // A full store costs no more than time.
  }
}

/** The number that a route's tab had at the last visit: what goes by it needn't wait for the list of all tabs. */
export function usualTabId(route: string) {
  const tabs = readStored(tabNumbers(), list(record({ tabCode: text, tabId: count }))) ?? usualTabs
  return tabs.find(({ tabCode }) => tabCode === route)?.tabId
}

/** Reads the employee's tabs anew; none is chosen then. */
export async function readTabs() {
  const data = myProfileData()
  data.selectedTab = []
  const { tabs, viewProfile } = await getTabConfig(null)
  sessionVars.viewProfile = viewProfile
  data.myProfileTabs = tabs
  keepNumbers(tabs)
  return tabs
}

export async function readCombinationId() {
  const data = myProfileData()
  data.combinationId = await attributeCombination('ED', 'HD')
  return data.combinationId
}

/** Asks for it only where the page was opened by its address. */
export const combinationId = async () => myProfileData().combinationId ?? readCombinationId()

export function chooseTab(tab: ProfileTab) {
  myProfileData().selectedTab = [tab]
}

/** The tab that a route shows: the chosen one, or for a page opened by its address the first of that route. */
export function tabOf(route: string) {
  const { selectedTab, myProfileTabs } = myProfileData()
  const among = (tabs: ProfileTab[]) => {
    const tab = [...selectedTab, ...tabs].find(({ tabCode }) => tabCode === route)
    if (tab) chooseTab(tab)
    return tab
  }
  return myProfileTabs ? among(myProfileTabs) : readTabs().then(among)
}
