import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { type AnyView, type TemplateResult, t } from '#frame/view'
import { isNone } from '#server/errors'
import { Following } from '#ui/following'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { approvalOf } from './approval'
import { tabOf } from './myProfileData'
import {
  type ApproverQuery,
  type ApproverRow,
  getEDApprovers,
  getTabConfig,
  type ProfileConfiguration,
  type ProfileTab,
} from './profile.server'

declare global {
  interface SessionVars {
    /** By their numbers, as they were last read. */
    profileTabs: Map<number, ProfileConfiguration>
  }
}

export const noDataState = () => emptyState({ title: t('No data found') })

/** A tab's sections, by which its next visit asks for their values at once. */
export async function readSections(tabId: number) {
  const configuration = await getTabConfig(tabId)
  sessionVars.profileTabs ??= new Map()
  sessionVars.profileTabs.set(tabId, configuration)
  return configuration
}

/** The tab that a page shows, and is called by: two tabs may lead to one page. */
export class OpenTab extends Fetched<ProfileTab | undefined> {
  constructor(host: AnyView, route: string) {
    super(host, async () => {
      const tab = await tabOf(route)
      if (tab?.tabName && host.isConnected) header.set({ title: t(tab.tabName) })
      return tab
    })
  }

  override show(content: (tab: ProfileTab) => TemplateResult) {
    return super.show(content, { empty: { title: t('This is not part of your profile') } })
  }
}

/** A page's tab with its configuration and its approvers, which come side by side. */
export class ConfiguredTab {
  readonly #tab: OpenTab
  readonly #configuration: Following<number, ProfileConfiguration>
  readonly #approvers: Following<number, ApproverRow[]>

  constructor(host: AnyView, route: string, approverQuery?: ApproverQuery) {
    this.#tab = new OpenTab(host, route)
    const tabId = () => this.#tab.value?.tabId
    this.#configuration = new Following(host, tabId, readSections)
    this.#approvers = new Following(host, tabId, id => getEDApprovers(id, approverQuery))
  }

  /** None until they have come; nothing can be saved before. */
  get approverRows() {
    return this.#approvers.value
  }

  approvalOf(sectionId: number) {
    return this.approverRows && approvalOf(this.approverRows, sectionId)
  }

  approversFailure() {
    return failedLine(this.#approvers, t('The approvers did not load'))
  }

  /** The sections that were there at the last visit ask for their values while the new answer is on its way. */
  show(content: (configuration: ProfileConfiguration, tab: ProfileTab) => TemplateResult) {
    return this.#tab.show(tab => {
      const { value, error } = this.#configuration
      const known = value || isNone(error) ? undefined : sessionVars.profileTabs?.get(tab.tabId)
      return known
        ? content(known, tab)
        : this.#configuration.show(configuration => content(configuration, tab))
    })
  }
}
