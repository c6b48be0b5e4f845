/*
 * Shows the closures of one RepA as cards, which a typed search narrows. The search box's text is
 * the list's question, and getRevaRoles answers it page by page, along with the RepA's name for
 * the head of the screen. Approving and closing open the same popup, whose result goes to the
 * list's after. Both actions, and the hint about them, depend on showEmpCDSActionsItems.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { TypedSearch } from '#ui/typedSearch'
import { type CardAction, listCard } from '../../staffCards'
import { AppraisalList, between, holderHead, searching } from '../roleList'
import { showEmpCDSActionsItems } from '../years'
import { getRevaRoles, type ReviewedRole } from './closure.server'
import { repaKraScore } from './rules'

/**
 * An ease score of -1 is left out of the KRA sum: 40.5 and -1 give 40.5, while two scores of -1
 * give undefined. A discretionary score of 0 is turned into an empty value, like one that was not
 * given.
 */
const repaScores = (role: ReviewedRole) => html`
  <h2>${t('RepA scores')}</h2>
  ${facts(
    {
      'KRA scores': repaKraScore(role),
      'Discretionary scores': role.repaDiscretionaryScore || '',
      'Awarded Grade': role.repaGrading,
      ...(role.repaRemark && { Remark: role.repaRemark }),
    },
    { missing: '-' },
  )}`

/** The closures of one RepA, for the RevA to approve or to make anew. */
export default class RevaRoles extends View<{ repaCode: string }> {
  @state() private repaName = ''
  private searchBox = new TypedSearch(this, () => this.requestUpdate(), searching)
  private roles = new AppraisalList(
    this,
    () => ({ searchText: this.searchBox.text }),
    async ({ searchText }, page) => {
      const { repaEmployeeName, roles } = await getRevaRoles(this.options.repaCode, searchText, page)
      // Later pages and searches answer with a name too; the first one that is not empty is kept.
      this.repaName ||= repaEmployeeName
      return roles
    },
  )

  private card = (role: ReviewedRole) => {
    const duration = between(role.startDate, role.endDate)
    // Each action passes just one of the two marks, by which the shared popup can tell an approval
    // from a closure by the RevA.
    const decide = (how: { isToApprove: true } | { respondentType: 'REVA' }) =>
      this.roles.after(showPopup('CloseRoleRepaPopup', { details: role, duration, ...how }))
    const actions: CardAction[] = [
      ['Approve', () => decide({ isToApprove: true })],
      ['Close Role', () => decide({ respondentType: 'REVA' })],
    ]
    // A status with "pending" anywhere in it, in either case, gets the warning colour and any
    // other the success one; an empty status gets no badge.
    return listCard({
      ...holderHead(role, role.cdsRole),
      badges: [
        role.revaStatusDesc &&
          badge(/pending/i.test(role.revaStatusDesc) ? 'warning' : 'success', role.revaStatusDesc),
      ],
      values: {
        Role: role.cdsRole,
        Duration: duration,
        Level: role.cdsLevel,
        Location: role.location,
        'RepA Name': role.repaName,
        Type: role.roleType,
      },
      more: repaScores(role),
      actions: showEmpCDSActionsItems() ? actions : [],
    })
  }

  override render() {
    return html`
      ${this.searchBox.show(t('Search'))}
      <div class="card p-3 mb-2">
        ${facts({ 'REPA Name': this.repaName, 'REPA ID': this.options.repaCode }, { missing: '-' })}
      </div>
      ${
        showEmpCDSActionsItems()
          ? html`<p class="small px-1 mb-2">${t('To change the scores or the grade, tap “Close Role”.')}</p>`
          : nothing
      }
      ${this.roles.cards(this.card)}`
  }
}
