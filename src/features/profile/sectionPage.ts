import { keyed } from 'lit/directives/keyed.js'
import { mayDiscard } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { approverRows } from '#ui/approverRows'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { tabs } from '#ui/tabs'
import type { Approval } from './approval'
import { profileCard } from './card'
import { latestChanges, openChanges } from './latestChanges'
import { type ConfiguredTab, noDataState } from './openTab'
import type { ProfileConfiguration, ProfileSection, ProfileTab } from './profile.server'

/** What a page hands the view of a section. */
export interface SectionOptions {
  tab: ProfileTab
  section: ProfileSection
  /** None until the approvers have come; nothing can be saved before. */
  approval?: Approval
  /** A change was sent, and may be in place already. */
  onSaved?: () => void
}

type Shown = (options: SectionOptions) => TemplateResult

/** The view of each section by its code, and of any other. */
export type SectionViews = Record<string, Shown> & { other: Shown }

/** The page of a tab: the card, a bar of its sections, the chosen one's view and its approvers. */
export abstract class SectionPage extends View {
  protected abstract readonly tab: ConfiguredTab
  protected abstract readonly views: SectionViews
  protected onSaved?: () => void
  @staying @state() private sectionId?: number
  protected changes = new Fetched(this, latestChanges)

  protected card() {
    return profileCard()
  }

  override render() {
    return html`<main class="app-main">
      ${this.card()} ${this.tab.show((configuration, tab) => this.sections(configuration, tab))}
    </main>`
  }

  private sections({ sections }: ProfileConfiguration, tab: ProfileTab) {
    const section = sections.find(({ sectionId }) => sectionId === this.sectionId) ?? sections[0]
    if (!section) return noDataState()
    const approval = this.tab.approvalOf(section.sectionId)
    const onSaved = () => {
      this.changes.load()
      this.onSaved?.()
    }
    const shown = Object.hasOwn(this.views, section.code) ? this.views[section.code]! : this.views.other
    return html`
      ${tabs({
        label: t('Sections'),
        value: section.sectionId,
        choices: sections.map(({ sectionId, name }) => ({ value: sectionId, label: t(name) })),
        onChange: async sectionId => {
          if (await mayDiscard(this)) this.sectionId = sectionId
        },
      })}
      <div class="stack">
        ${this.tab.approversFailure()} ${openChanges(this.changes, section.code)}
        ${keyed(section.sectionId, shown({ tab, section, approval, onSaved }))}
      </div>
      ${approval ? approverRows(approval.approvers) : nothing}`
  }
}
