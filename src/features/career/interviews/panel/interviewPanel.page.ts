/*
 * Draws the interview panel page: a card for each allowed screen, and under them the list of the
 * selected one. The data runs one way: the configuration gives the cards, screenCode picks
 * `selected` among them, and that decides which list is shown and fetched. Tapping a card changes
 * screenCode, which draws the page again. The configuration also travels to the interview popup as
 * the user's roles.
 */
import { inOneLine } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { getEmployeeProfileData } from '#session/employee'
import { dayName } from '#ui/dayName'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { emptyState, Fetched } from '#ui/states'
import { cardsOf, type PanelCard } from './cards'
import { panelMemberLines } from './memberLines'
import {
  getMemberListDetails,
  getMenuConfiguration,
  getScheduledInterview,
  type MenuConfiguration,
  type PanelMember,
  panelPageSize,
  type Scheduled,
} from './panel.server'
import { hasPanelRole, type PanelRoles } from './roles'

/**
 * The size is the constant that the requests send as PageSize, so the list and the server divide
 * the rows alike.
 */
const paging = { size: panelPageSize, first: 1 }

/**
 * Without a name the row shows the employee code, and without that the word Candidate, so the
 * button keeps a text.
 */
function scheduledRow(interview: Scheduled, roles: PanelRoles) {
  const { candidateName, candidateEmpCode, panelName, interviewDate, interviewTime } = interview
  const open = () => showPopup('interviewDetailsPopup', { interview, roles })
  return html`<button class="list-group-item list-group-item-action" @click=${open}>
    ${avatar(candidateName, faceOf(candidateEmpCode))}
    <span>
      <b>${candidateName || candidateEmpCode || t('Candidate')}</b>
      <small>${inOneLine(dayName(interviewDate), interviewTime)}</small>
      <small>${panelName}</small>
    </span>
    <i class="bi bi-chevron-right"></i>
  </button>`
}

/**
 * The member itself serves as the popup's options, since it carries panelId and panelName.
 */
function memberRow(member: PanelMember) {
  const open = () => showPopup('memberListPopup', member)
  return html`<button class="list-group-item list-group-item-action" @click=${open}>
    ${panelMemberLines(member, member.panelName)}
  </button>`
}

/** For the members and chairmen of interview panels. */
export default class InterviewPanel extends View {
  /** The scheduled interviews open by themselves, where they are allowed. */
  @state() private screenCode: PanelCard['screenCode'] = 'InterviewScheduled'

  /** Where the user's roles aren't named, the server alone decides. */
  private configuration = new Fetched(this, async () => {
    // Has to come first, because hasPanelRole reads the employee's data from the session.
    await getEmployeeProfileData()
    // The comparison with false matters: undefined, for roles that aren't known, must go on to the
    // server. Roles such as ['ipanelmembers'] give false and end here, without a request for the
    // menu.
    return hasPanelRole() === false ? 'noAccess' : getMenuConfiguration()
  })

  private scheduled = this.listOf('InterviewScheduled', getScheduledInterview)
  private members = this.listOf('MemberList', getMemberListDetails)

  /**
   * isShown is a function because `selected` changes with the configuration and with taps. A list
   * whose screen isn't selected, or isn't in the menu, is not asked for.
   */
  private listOf<Row>(code: PanelCard['screenCode'], fetch: (index: number) => Promise<{ data: Row[] }>) {
    const isShown = () => this.selected?.screenCode === code
    return new FollowingList(this, isShown, (_, index) => fetch(index), paging)
  }

  /**
   * While there is no answer, and for the string 'noAccess', this is empty. `selected` is then
   * undefined and neither list counts as shown.
   */
  private get cards() {
    const { value } = this.configuration
    return typeof value === 'object' ? cardsOf(value.menu) : []
  }

  /**
   * Undefined when the menu lacks the current screen. With a menu of MemberList alone, the
   * starting 'InterviewScheduled' finds no card, so no list opens until the user taps one.
   */
  private get selected() {
    return this.cards.find(({ screenCode }) => screenCode === this.screenCode)
  }

  override render() {
    return html`<main class="app-main">
      ${this.configuration.show(configuration =>
        configuration === 'noAccess'
          ? emptyState({
              icon: icon('exclamation-octagon'),
              title: t('You do not have access of this Module'),
            })
          : this.screens(configuration),
      )}
    </main>`
  }

  private screens(configuration: MenuConfiguration) {
    const { cards, selected } = this
    const empty = { title: t('No data found') }
    if (!cards.length) return emptyState(empty)
    // A function, so that the list is built just when a card is selected.
    const list = () =>
      this.screenCode === 'MemberList'
        ? this.members.show(memberRow, { empty })
        : this.scheduled.show(interview => scheduledRow(interview, configuration), { empty })
    return html`
      <div class="d-flex gap-2">${cards.map(card => this.card(card))}</div>
      ${selected ? section({ title: t(selected.title) }, list()) : nothing}`
  }

  private card(card: PanelCard) {
    // Comparing objects works although the getters build a new array each time: cardsOf hands out
    // the table's own entries.
    const isSelected = card === this.selected
    const onClickMenu = () => {
      this.screenCode = card.screenCode
    }
    return html`<button class="btn ${isSelected ? 'btn-primary' : 'btn-light'} flex-fill" aria-pressed=${isSelected} @click=${onClickMenu}>
      ${card.icon}${t(card.screenDescription)}
    </button>`
  }
}
