/*
 * Shows who the user is, lets them choose an appraisal policy, and leads on to sheets, tasks and
 * feedback. Policies, details, note and sheets load side by side, each with its own place on the
 * page, so one slow answer does not hold up the others. The invites follow from two of them, the
 * policies and the details, and from the chosen policy. That choice lives in sessionVars, where
 * the select, the count of pending sheets and the invites read it.
 */
import { dotted } from '#base/lines'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { isNone } from '#server/errors'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { coming, Fetched, failedLine, failedState, loadingRows } from '#ui/states'
import { openPeersFeedback } from '../peers/openPeersFeedback'
import { getInvitesForFeedback } from '../peers/peers.server'
import { closeContainer, isModerated } from '../shared/container'
import { pmsController } from '../shared/gates'
import { gradeWeights } from '../shared/grades'
import { getPersonalDetail, getPolicyDetails } from '../shared/pms.server'
import { choosePolicy, type PmsPolicy } from '../shared/policies'
import { getGoalContainerForAppraisalDashboard, getImportantNoteForSubscription } from './dashboard.server'
import { dashboardLinks } from './entryList'
import { showGoalsPanel } from './openers'
import { panelRows } from './panels'

/** The first generation's start: the policy, and the ways to its goal sheets, tasks and feedback. */
export default class NewPMSDashboard extends View {
  private policies = new Fetched(this, getPolicyDetails)
  private details = new Fetched(this, getPersonalDetail)
  private note = new Fetched(this, getImportantNoteForSubscription)
  /**
   * Asked for without a policy. The count in render narrows the answer with panelRows, so it
   * follows the chosen policy from the same data.
   */
  private sheets = new Fetched(this, getGoalContainerForAppraisalDashboard)
  /**
   * The middle function gives something falsy until policies and details are there and the gate
   * agrees. After that it gives the template ID of the chosen policy, on which the invites depend.
   */
  private invites = new Following(
    this,
    () => this.takesFeedback && [sessionVars.pmsSelectedPolicyAPTemplateID],
    getInvitesForFeedback,
  )

  override init() {
    closeContainer()
  }

  /**
   * False while the details are missing, so that the feedback entry shows no lock before the grade
   * is known. A grade whose weight for peers is 0 gives true.
   */
  private get isWithoutPeers() {
    return !!this.details.value && !gradeWeights(this.details.value.Grade).peers
  }

  /** Whether the user can answer who asks for feedback, under the chosen policy. */
  private get takesFeedback() {
    // The order matters: the gate takes no argument and is asked last, once the policies and the
    // details have arrived and the grade has a weight for peers.
    const isKnown = this.policies.value && this.details.value
    return isKnown && !this.isWithoutPeers && pmsController.checkFeedbackProcessAllowedOrNot().result
  }

  /** All three stand on one sign-in: what failed with it is asked again together. */
  private retry = async () => {
    // Just those that failed load again; for the others the map gives a falsy value, which
    // Promise.all takes as done. The sheets and the invites are not part of it.
    await Promise.all([this.policies, this.details, this.note].map(one => one.error && one.load()))
  }

  private person() {
    const { value, error, isLoading } = this.details
    // The policies' place says why there is nothing.
    if (isNone(error) && isNone(this.policies.error)) return nothing
    // Details that are there win over an error, so the card stays when a later load fails. Without
    // them it is placeholder rows while loading, and after that a line with a retry.
    if (!value)
      return isLoading
        ? loadingRows(1)
        : failedLine({ error, load: this.retry }, t('Your details did not load'))
    const { EmployeeName, Designation, Grade, ManagerName } = value
    return html`<section class="card">
      <div class="item">
        ${avatar(EmployeeName, user?.EmployeePhoto, 'lg')}
        <span>
          <b>${EmployeeName}</b>
          <small>${dotted(Designation, Grade && `${t('Grade')} ${Grade.toUpperCase()}`)}</small>
          ${ManagerName ? html`<small>${t('Reports to {name}', { name: ManagerName })}</small>` : nothing}
        </span>
      </div>
    </section>`
  }

  /**
   * An arrow field, since it is handed to policies.show as a bare function and still needs its own
   * `this` for requestUpdate.
   */
  private policyChoice = (policies: PmsPolicy[]) =>
    select({
      id: 'policy',
      label: t('Appraisal policy'),
      value: sessionVars.pmsSelectedPolicy,
      choices: policies.map(({ AssessmentYearId, PolicyName }) => ({
        value: AssessmentYearId,
        label: PolicyName,
      })),
      onChange: policy => {
        choosePolicy(policy)
        // The choice is kept outside the view, so the view must ask for its own redraw. That
        // redraw counts the pending sheets anew.
        this.requestUpdate()
      },
    })

  private importantNote() {
    const { value, error, isLoading } = this.note
    // A retry shows where the note failed or came back empty. An error that isNone accepts gets
    // the plain icon instead, since asking again would not help. After an error the shared retry
    // runs; after an empty answer just the note loads.
    const isMissing = !value && !isLoading && !isNone(error)
    return html`<div class="box py-2">
      <button
        class="flex-fill border-0 bg-transparent p-0 text-start text-body"
        @click=${() => showPopup('pmsNotePopupView')}
      >
        <b>${t('Important note')}</b>
        <small>${error ? t('No data available') : value}</small>
      </button>
      ${
        isMissing
          ? html`<button class="btn btn-link" @click=${error ? this.retry : this.note.load}>${t('Retry')}</button>`
          : html`<i class="bi bi-info-circle text-primary"></i>`
      }
    </div>
    ${isLoading ? coming : nothing}`
  }

  override render() {
    // An error takes the place of the select. Further down, the pending count leaves out moderated
    // sheets, though the panel itself lists them: with 5 pending under the policy, 2 of them
    // moderated, it says 3. Until the sheets are there the count is undefined.
    const { error } = this.policies
    return html`<main class="app-main stack">
      ${this.person()}
      ${
        error
          ? failedState(error, this.retry)
          : this.policies.show(this.policyChoice, {
              loading: () => loadingRows(1),
              empty: {
                title: t('No appraisal policy'),
                text: t('It appears here once HR has set one up for you.'),
              },
            })
      }
      ${this.importantNote()}
      ${dashboardLinks([
        {
          label: 'Pending goal sheets',
          count:
            this.sheets.value &&
            panelRows(this.sheets.value, sessionVars.pmsSelectedPolicy).pendingGoalsView.filter(
              sheet => !isModerated(sheet),
            ).length,
          icon: icon('hourglass-split'),
          lead: showGoalsPanel('pendingGoalsView'),
        },
        {
          label: 'Completed goal sheets',
          detail: 'Evaluations and their results',
          icon: icon('check2-circle'),
          lead: showGoalsPanel('completedGoalsView'),
        },
        { label: 'Tasks', icon: icon('list-check'), lead: 'pmsTaskList' },
        {
          label: 'Agile posts',
          detail: 'What went well, for your appraisal',
          icon: icon('stars'),
          lead: 'myPMSAgile',
        },
        {
          label: "Peers' feedback",
          detail: this.isWithoutPeers ? 'Not for your grade' : undefined,
          count: this.invites.value?.length,
          icon: this.isWithoutPeers ? icon('lock') : icon('people'),
          lead: openPeersFeedback,
        },
      ])}
      ${dashboardLinks([{ label: 'Classic dashboard', icon: icon('grid'), lead: 'pmsdashboard' }])}
    </main>`
  }
}
