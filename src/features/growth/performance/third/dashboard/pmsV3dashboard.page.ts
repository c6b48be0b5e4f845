/*
 * Shows the start page for goal sheets: the user, the choice of cycle and role, the tiles, and
 * below them the part that belongs to the chosen tile. The policies come first; once they are
 * there, the sheets that wait are loaded for the chosen cycle and for the others. Cycle, role and
 * tile live in `sessionVars`, so they outlast the page. Setting them doesn't redraw it, so the
 * handlers for cycle and tile ask for an update themselves.
 */
import { keyed } from 'lit/directives/keyed.js'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { coming, emptyState, Fetched, failedLine, failedState, loadingRows } from '#ui/states'
import { tabs } from '#ui/tabs'
import { fitted } from '#ui/tiles'
import { closeContainer } from '../../shared/container'
import { getPersonalDetail, pmsV3getPolicyDetails } from '../../shared/pms.server'
import { choosePolicy, type PmsPolicy } from '../../shared/policies'
import { ownPmsName } from '../launch'
import { getListOfGoalsByAssmId } from '../sheet.server'
import { waitingElsewhere } from './sheetRows'

declare global {
  interface SessionVars {
    /** The tile chosen last: 1 the user's and their team's goals, 2 the actions. */
    currentSelectedEpmsTab: 1 | 2
    /**
     * One of the keys of `roles`; until one is chosen the select shows 'S'.
     */
    pmsSelectedActor: string
  }
}

/**
 * The keys are stored in the session, while the labels are translated when drawn. Changing a key
 * would orphan a role already chosen.
 */
const roles = { S: 'Employee', M: 'Manager', MX: 'Matrix manager' }

/** The third generation's start: the cycle and the role, and with them the sheets that wait and the goals. */
export default class PmsV3dashboard extends View {
  @found @state() private goalsTab: 'myCycleGoals' | 'reporteeList' = 'myCycleGoals'
  private policies = new Fetched(this, pmsV3getPolicyDetails)
  private details = new Fetched(this, getPersonalDetail)
  /** The chosen cycle's sheets that wait for the user. Where they don't come, their tile has no number. */
  private waiting = new Following(
    this,
    () => this.policies.value && sessionVars.pmsSelectedPolicy,
    cycle => getListOfGoalsByAssmId(cycle, 2),
  )
  /**
   * Has the same key as `waiting`, so both follow a change of cycle together. Until the policies
   * have come, the key is undefined.
   */
  private elsewhere = new Following(
    this,
    () => this.policies.value && sessionVars.pmsSelectedPolicy,
    waitingElsewhere,
  )
  /** Each tap on a tile shows its part anew. */
  private taps = 0

  /**
   * Coming here ends the work on a sheet, hence `closeContainer`. The title is replaced only where
   * the company has a name of its own for it.
   */
  override init() {
    const title = ownPmsName()
    if (title) header.set({ title })
    closeContainer()
  }

  /** Both stand on one sign-in: what failed with it is asked again together. */
  private retry = async () => {
    // Asks again only for what failed; the one that came keeps its value. The entries without an
    // error are undefined, which `Promise.all` accepts.
    await Promise.all([this.policies, this.details].map(one => one.error && one.load()))
  }

  /**
   * Also handed to the sheet lists as `onCycle`, so a cycle tapped there takes the same way as one
   * chosen in the select.
   */
  private changePerformanceCycle = (assessmentYearId: string) => {
    choosePolicy(assessmentYearId)
    this.requestUpdate()
  }

  /**
   * Details that failed cost just this line, and the rest of the page stays usable. During a new
   * attempt the placeholder takes the place of the error.
   */
  private person() {
    const { value, error, isLoading } = this.details
    if (!value && isLoading) return coming
    if (!value) return failedLine({ error, load: this.retry }, t('Your details did not load'))
    return html`<div class="item p-0">
      ${avatar(value.EmployeeName, user?.EmployeePhoto)}
      <span><b>${value.EmployeeName}</b><small>${value.Designation}</small></span>
    </div>`
  }

  private selection(policies: PmsPolicy[]) {
    return html`<section class="card">
      <div class="card-body form">
        ${this.person()}
        ${select({
          id: 'cycle',
          label: t('Performance cycle'),
          value: sessionVars.pmsSelectedPolicy,
          choices: policies.map(one => ({ value: one.AssessmentYearId, label: one.PolicyName })),
          onChange: this.changePerformanceCycle,
        })}
        ${select({
          id: 'role',
          label: t('Role'),
          value: sessionVars.pmsSelectedActor ?? 'S',
          choices: Object.entries(roles).map(([value, label]) => ({ value, label: t(label) })),
          onChange: role => (sessionVars.pmsSelectedActor = role),
        })}
      </div>
    </section>`
  }

  /**
   * A `count` of 0 is left out like an unknown one, so the tile then bears its label alone.
   */
  private tile(
    tab: SessionVars['currentSelectedEpmsTab'],
    label: string,
    sign: TemplateResult,
    count?: number,
  ) {
    const isChosen = this.shownTab === tab
    const choose = () => {
      sessionVars.currentSelectedEpmsTab = tab
      // Changes the key in `chosenPart`, so a tap on the tile that is already chosen also rebuilds
      // its part.
      this.taps++
      this.requestUpdate()
    }
    return html`<button
      class="tile border-0 ${isChosen ? 'bg-primary-subtle text-primary-emphasis fw-bold' : ''}"
      aria-pressed=${isChosen}
      @click=${choose}
    >
      ${sign}${t(label)} ${count ? html`<span class="count">${count}</span>` : nothing}
    </button>`
  }

  /** Of all cycles: what waits in another one isn't overlooked. */
  private get actionCount() {
    // Undefined until both lists have come, so the tile doesn't show a partial sum. An empty list
    // for the chosen cycle still counts as come.
    const { value: here } = this.waiting
    const { value: elsewhere } = this.elsewhere
    // The sum starts with the sheets of the chosen cycle: 2 here and counts of 3 and 1 elsewhere
    // give 6.
    return here && elsewhere?.reduce((sum, { count }) => sum + count, here.length)
  }

  /** What waits stands there until the user chooses. */
  private get shownTab() {
    // A tile the user tapped wins, also on a later visit. Otherwise the actions open once the
    // count is known and above 0; with 0 or no count, no part is shown.
    return sessionVars.currentSelectedEpmsTab ?? (this.actionCount ? 2 : undefined)
  }

  private goals() {
    // The goals get `undefined` while the sheets load, so that "not known yet" differs from an
    // empty list.
    const { value = [], isLoading } = this.waiting
    return html`${tabs({
      label: t('Whose goals'),
      value: this.goalsTab,
      choices: [
        { value: 'myCycleGoals', label: t('My goals') },
        { value: 'reporteeList', label: t("My team's goals") },
      ],
      onChange: tab => (this.goalsTab = tab),
    })}
    ${this.goalsTab === 'myCycleGoals' ? view('myCycleGoals', { waiting: isLoading ? undefined : value }) : view('reporteeList')}`
  }

  private chosenPart() {
    const tab = this.shownTab
    if (!tab) return nothing
    const { value: elsewhere = [] } = this.elsewhere
    const part =
      tab === 2 ? view('sheetLists', { onCycle: this.changePerformanceCycle, elsewhere }) : this.goals()
    // Lit's `keyed` discards the old part and builds a new one when the key changes, here with
    // each tap and each change of cycle. Without it, the part would be updated in place and keep
    // its state from the cycle before.
    return html`<div class="mt-2">${keyed(`${this.taps} ${sessionVars.pmsSelectedPolicy}`, part)}</div>`
  }

  /**
   * The order of the checks matters: an error is told before the missing value is taken for
   * loading, and an empty list, which is a proper answer, gets its own message. The selection
   * below can therefore count on at least one policy.
   */
  private content() {
    const { value, error } = this.policies
    if (error) return failedState(error, this.retry, t(textMessages.messages.noPmsFetchData))
    if (!value) return loadingRows()
    if (!value.length)
      return emptyState({
        title: t('No appraisal policy'),
        text: t('It appears here once HR has set one up for you.'),
      })
    return html`${this.selection(value)}
      <div class="tiles" ${fitted}>
        ${this.tile(2, 'Actions', icon('hourglass-split'), this.actionCount)} ${this.tile(1, 'Goals', icon('flag'))}
        <a class="tile" href="#pmsTaskList"><i class="bi bi-list-check"></i>${t('Tasks')}</a>
        <button class="tile border-0" @click=${() => showPopup('pmsNotePopupView')}>
          <i class="bi bi-info-circle"></i>${t('Important note')}
        </button>
      </div>
      ${this.chosenPart()}`
  }

  override render() {
    return html`<main class="app-main stack">${this.content()}</main>`
  }
}
