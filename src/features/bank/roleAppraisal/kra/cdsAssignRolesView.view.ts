/*
 * Lists the roles of a team as cards under three counters and opens the popups for confirming,
 * revising, resetting and viewing KRAs. The parent owns the narrowing and passes it in; a tap on a
 * counter only reports new status ids through `onStatuses`. Each page of the list also brings the
 * counts, and each role with feedback is looked up to see whether it was answered. The buttons on
 * a card depend on the role, the year's configuration, the clock and whether the year is open for
 * action.
 */
import { now } from '#base/clock'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { countCards } from '#ui/countCards'
import { beside, Fetched, failedLine, soon } from '#ui/states'
import { toggled } from '#ui/toggled'
import { isConfirmed } from '../../staffButtons'
import { type CardAction, listCard } from '../../staffCards'
import { getAllCDSFilter } from '../filter/filter.server'
import { type AppraisalNarrowing, filterCount } from '../filter/selectedFilter'
import { discretionaryNote } from '../parts'
import { getKRAConfiguration } from '../roleAppraisal.server'
import { AppraisalList, between, holderHead } from '../roleList'
import { chosenYear, showEmpCDSActionsItems } from '../years'
import { type AppraisalTeam, getEmployeeFeedbackDetails, getMyTeamList, type TeamRole } from './kra.server'
import { roleBadges } from './roleStatus'
import { buttonsOf, confirmingFault, type RoleButton, stages } from './rules'

interface Options {
  narrowing: AppraisalNarrowing
  /** Makes the counters buttons that choose the filter's statuses. */
  onStatuses?: (ids: string[]) => void
  hasNote?: boolean
}

/**
 * `field` picks the count from the team's answer, while `stage` is the label by which the counter
 * finds its status id in the filter's lists.
 */
const counters = [
  { label: 'Assign Pending', field: 'rolesToBeAssigned', stage: stages.toBeAssigned },
  { label: 'Closure Pending', field: 'rolesClosed', stage: stages.completed },
  { label: 'Review Pending', field: 'rolesToBeReviewed', stage: stages.toBeReviewed },
] as const

/** The list tells that the employee has written about the KRAs, and not whether the RepA has answered. */
async function withAnswer(role: TeamRole) {
  // Only roles with feedback cost a further request. If it yields nothing, the role counts as not
  // answered.
  const feedback = role.feedback && (await soon(getEmployeeFeedbackDetails(role)))
  return { ...role, isAnswered: !!feedback && !!feedback.repaFeedBack }
}
type ListedRole = Awaited<ReturnType<typeof withAnswer>>

/** The roles of a RepA's team, under their counters. */
export default class CdsAssignRoles extends View<Options> {
  /**
   * Undefined until the first answer has come; the counters show "00" until then.
   */
  @state() private team?: AppraisalTeam
  /** Each card's buttons follow from it: the list comes with it, or a tap would meet another button. */
  private configuration = new Fetched(this, () => getKRAConfiguration(chosenYear()))
  private lists = new Fetched(this, () => getAllCDSFilter())
  private roles = new AppraisalList(
    this,
    () => this.options.narrowing,
    async (narrowing, page) => {
      const team = await getMyTeamList(narrowing, page)
      // The narrowing may have changed while the request was under way, and a late answer must not
      // overwrite the newer counts. It is compared by content, because a parent may build a new
      // object at each render, as the page for assigning does.
      if (JSON.stringify(narrowing) === JSON.stringify(this.options.narrowing)) this.team = team
      // The rows wait until the feedback of the whole page has been looked up.
      return Promise.all(team.cdsMyTeam.map(withAnswer))
    },
  )

  /** The employee's feedback may have been answered there, whatever else came of it. */
  private async refreshAfter(details: ListedRole, popup: Promise<unknown>) {
    // The popup is awaited first in either case. A true result means that something was saved; a
    // role with unanswered feedback is refreshed even without one, since a reply can be sent from
    // a popup that is then cancelled.
    if ((await popup) || (details.feedback && !details.isAnswered)) await this.roles.refresh()
  }

  /**
   * `onMeant` runs after the user has agreed and before the next popup opens. If the user
   * declines, it is not called, so the popup that asked can keep what was typed in it. `typed`
   * carries those weightages over to the reset.
   */
  private async reset(details: ListedRole, typed?: Record<string, string>, onMeant = () => {}) {
    const question =
      'To reset KRA you need to reassign the KRAs to the user. Are you sure you want to proceed?'
    const about = holderHead(details, details.cdsRole).label
    if (!(await isConfirmed(question, undefined, { about }))) return
    onMeant()
    await this.refreshAfter(details, showPopup('kraDetailsPopup', { source: 'reset', details, typed }))
  }

  private actions(details: ListedRole) {
    // Outside a year that is open for action only "view" is left. Until the configuration has
    // come, `buttonsOf` gets undefined in its place.
    const offered = buttonsOf(details, this.configuration.value?.[0], now()).filter(
      button => button === 'view' || showEmpCDSActionsItems(),
    )
    // The revision popup can pass on to a reset only where the card itself offers one.
    const onReset = offered.includes('reset')
      ? (typed: Record<string, string>, onMeant: () => void) => this.reset(details, typed, onMeant)
      : undefined
    // Typed by `RoleButton`, so a new kind of button does not compile until it has an action here.
    // The order on the card is that of `buttonsOf`, not of this object.
    const actions: Record<RoleButton, CardAction> = {
      revise: [
        'KRA Revise',
        () => this.refreshAfter(details, showPopup('kraRevisedDetailsPopup', { details, onReset })),
      ],
      confirm: [
        'Confirm Role',
        () => this.refreshAfter(details, showPopup('kraDetailsPopup', { source: 'confirm', details })),
      ],
      reset: ['Reset', () => this.reset(details)],
      view: [
        'View Details',
        () => this.refreshAfter(details, showPopup('kraViewPopup', { details, holder: details })),
      ],
    }
    return offered.map(button => actions[button])
  }

  private card = (role: ListedRole) => {
    const head = holderHead(role, role.cdsRole)
    // The reason why a role cannot be confirmed is left out where the year is not open, as the
    // button would be missing anyway.
    const fault = showEmpCDSActionsItems() && confirmingFault(role, this.configuration.value?.[0], now())
    return listCard({
      ...head,
      picture: html`<span class="feedback-dot">${head.picture}${role.feedback ? html`<i class=${role.isAnswered ? 'is-answered' : ''}></i>` : nothing}</span>`,
      badges: [
        ...roleBadges(role.status, role.isKRARevised),
        role.feedback &&
          (role.isAnswered ? badge('success', 'Feedback answered') : badge('info', 'Wrote about the KRAs')),
        fault && html`<small>${fault}</small>`,
      ],
      values: {
        Role: role.cdsRole,
        Duration:
          `${between(role.startDate, role.endDate)} ${role.days ? `(${role.days}\u00a0${t('days')})` : ''}`.trim(),
        'Position Text': role.positionText,
        Location: role.location,
      },
      actions: this.actions(role),
    })
  }

  /** Chooses one status among the filter's, once its id has come. */
  private counter = ({ label, field, stage }: (typeof counters)[number]) => {
    const { narrowing, onStatuses } = this.options
    const chosen = narrowing.filter.statusSelectedList
    // The id is found by label because the server assigns the ids. Without a match the counter is
    // disabled and not marked as chosen.
    const id = this.lists.value?.roleStatusList.find(status => status.label === stage)?.value
    return {
      label,
      count: this.team?.[field] ?? '00',
      isChosen: !!id && chosen.includes(id),
      isDisabled: !id,
      onToggle: onStatuses && (() => id && onStatuses(toggled(chosen, id))),
    }
  }

  override render() {
    const { narrowing, onStatuses, hasNote } = this.options
    // The hint is given only where the page handles statuses and neither a search nor a filter
    // narrows the list.
    const isWhole = !narrowing.searchText && !filterCount(narrowing.filter)
    const hint =
      onStatuses && isWhole ? t('What other managers have closed is under “Review closures”.') : undefined
    // The configuration draws nothing once it has loaded; it stands here so that a failure can be
    // seen and retried while the cards remain usable.
    return html`
      ${countCards(counters.map(this.counter))}
      ${hasNote && this.roles.rows.length ? discretionaryNote() : nothing}
      <div class="stack">
        ${failedLine(this.lists, t('The statuses did not load'))}
        ${beside(this.configuration, () => html``, t('The dates for assigning did not load'))} ${this.roles.cards(this.card, hint)}
      </div>`
  }
}
