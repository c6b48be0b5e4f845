/*
 * Shows the profile card and, below it, tabs of the sections for which a fixed form exists. The
 * configuration decides which tabs there are, and the chosen one hands its section id, its
 * configured fields and a save callback to the form view. Employee details, approvers and latest
 * changes load separately, so a failure of the first two shows as a line above the form instead of
 * replacing it. A save loads the employee and the changes again.
 */
import { keyed } from 'lit/directives/keyed.js'
import { pause } from '#base/scope'
import { user } from '#base/user'
import { mayDiscard } from '#frame/popups'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { readEmployeeProfile } from '#session/employee'
import { approverRows } from '#ui/approverRows'
import { Fetched, failedLine } from '#ui/states'
import { staying } from '#ui/staying'
import { tabs } from '#ui/tabs'
import { profileCard } from '../../card'
import { latestChanges, openChanges } from '../../latestChanges'
import { noDataState, OpenTab } from '../../openTab'
import { ProfilePicture } from '../picture'
import { pictureSectionId } from '../sendPicture'
import {
  type CoreConfiguration,
  getEDApproverListDetails,
  getEdProfileDetails,
  getFieldConfigurationAndTabDetails,
} from './fixedForm.server'
import type { RegionOptions } from './fixedForm.view'
import { contactDetails, personalInfo, statutoryDetails } from './fixedForms'

/** By the section's code in lower case. */
const regions = new Map<string, (options: RegionOptions) => unknown>([
  ['personaldetails', options => view('fixedForm', { ...options, kind: personalInfo })],
  ['contactdetails', options => view('fixedForm', { ...options, kind: contactDetails })],
  ['statutorydetails', options => view('fixedForm', { ...options, kind: statutoryDetails })],
])

/**
 * Both requests must succeed before anything is written to the shared `user`. An empty photo or
 * address is skipped by Object.assign, so the value already there survives.
 */
async function profileBasicDetails() {
  const [{ photo, email }] = await Promise.all([getEdProfileDetails(), readEmployeeProfile()])
  if (user) Object.assign(user, photo && { EmployeePhoto: photo }, email && { Email: email })
}

/** "About me" with fixed forms, on the core web service. */
export default class AboutMe extends View {
  @staying @state() private sectionId?: number
  private tab = new OpenTab(this, 'aboutMe')
  private configuration = new Fetched(this, getFieldConfigurationAndTabDetails)
  /** They stand at the end of the page. */
  private approvers = new Fetched(this, async () => {
    await pause(500, this.signal)
    return getEDApproverListDetails()
  })
  private employee = new Fetched(this, profileBasicDetails)
  private changes = new Fetched(this, latestChanges)
  private picture = new ProfilePicture(this)

  override render() {
    return html`<main class="app-main">
      ${profileCard({ picture: this.picture })}
      ${this.tab.show(() => this.configuration.show(configuration => this.sections(configuration)))}
    </main>`
  }

  private sections({ sections: all, fields }: CoreConfiguration) {
    // Sections without a fixed form are dropped here, so the later `regions.get(SectionCode)!`
    // finds an entry.
    const sections = all.filter(({ SectionCode }) => regions.has(SectionCode))
    // Before a tab is chosen, or when the remembered section is no longer offered, the first one
    // is shown.
    const section = sections.find(({ SectionID }) => SectionID === this.sectionId) ?? sections[0]
    if (!section) return noDataState()
    const { SectionID: sectionId, SectionCode, SectionName } = section
    const configured = fields.filter(field => field.sectionId === sectionId)
    // The form reloads its own record; this refreshes what stands outside it.
    const onSaved = () => {
      this.employee.load()
      this.changes.load()
    }
    const options = { sectionId, name: t(SectionName), configured, onSaved }
    // Until the approvers have come, each section gets an empty list, so the rest of the page
    // needn't wait for them.
    const approversOf = this.approvers.value ?? (() => [])
    // The three regions share one view, so the form is keyed by section id: a new id makes lit
    // build it anew instead of reusing one whose record belongs to another table. Typed values
    // would go with the old form, hence mayDiscard() before the switch.
    return html`
      ${tabs({
        label: t('Sections'),
        value: sectionId,
        choices: sections.map(one => ({ value: one.SectionID, label: t(one.SectionName) })),
        onChange: async chosen => {
          if (await mayDiscard(this)) this.sectionId = chosen
        },
      })}
      <div class="stack">
        ${failedLine(this.employee, t('Your latest details did not load'))}
        ${failedLine(this.approvers, t('The approvers did not load'))}
        ${openChanges(this.changes, SectionCode)}
        ${keyed(sectionId, regions.get(SectionCode)!(options))}
      </div>
      ${approverRows(approversOf(sectionId))}
      ${approverRows(approversOf(pictureSectionId), t('Approvers of the profile picture'))}`
  }
}
