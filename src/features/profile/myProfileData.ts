import { sessionVars } from '#base/vars'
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

/** Reads the employee's tabs anew; none is chosen then. */
export async function readTabs() {
  const data = myProfileData()
  data.selectedTab = []
  const { tabs, viewProfile } = await getTabConfig(null)
  sessionVars.viewProfile = viewProfile
  data.myProfileTabs = tabs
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
export async function tabOf(route: string) {
  const { selectedTab, myProfileTabs } = myProfileData()
  const tabs = [...selectedTab, ...(myProfileTabs ?? (await readTabs()))]
  const tab = tabs.find(({ tabCode }) => tabCode === route)
  if (tab) chooseTab(tab)
  return tab
}
