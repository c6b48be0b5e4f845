/*
 * Builds the pieces that award pages share: heads and rows for awards, lines for people and
 * nominations, and cards with buttons. The functions keep no state and reach the page only through
 * the callbacks they are given. A list of nominations goes through nominationCards, which draws
 * each one with nominationLines and its state badge, and puts the caller's actions below it.
 */
import { inOneLine } from '#base/lines'
import './awards.css'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { avatar } from '#ui/person'
import { emptyState } from '#ui/states'
import type { Award, AwardMember } from './awards.server'
import { type AwardNomination, isIn, memberName, nominationName } from './nominations'

export const awardName = ({ badgeName }: Pick<Award, 'badgeName'>) => badgeName || t('Award')

/**
 * Level 2 gives "Level 2"; level 0 gives an empty text, so callers needn't check for it.
 */
export const levelName = (levelNo: number) => (levelNo ? `${t('Level')} ${levelNo}` : '')

export const awardIcon = html`<span class="icon"><i class="bi bi-trophy"></i></span>`
const teamIcon = html`<span class="icon"><i class="bi bi-people"></i></span>`

const kindOf = ({ frequencyDescription, isMyTeam }: Award) =>
  inOneLine(frequencyDescription, isMyTeam && t('Team award'))

/** The award that a page is about, with the ways on from it. */
export const awardHead = (award: Award, links: TemplateResult | typeof nothing = nothing) => html`
  <section class="list-group">
    <div class="list-group-item">
      ${awardIcon}
      <span><h2>${awardName(award)}</h2><small>${award.badgeDescription || kindOf(award)}</small></span>
    </div>
    ${links}
  </section>`

export const awardRow = (award: Award, onOpen: () => unknown, detail = '') => html`
  <button class="list-group-item list-group-item-action" @click=${onOpen}>
    ${awardIcon}
    <span><b>${awardName(award)}</b><small>${inOneLine(kindOf(award), detail)}</small></span>
    <i class="bi bi-chevron-right"></i>
  </button>`

export const linkRow = (label: string, onOpen: () => unknown) => html`
  <button class="list-group-item list-group-item-action" type="button" @click=${onOpen}>
    <span><b class="text-primary">${label}</b></span>
    <i class="bi bi-chevron-right"></i>
  </button>`

/** What stands in a row for a person. */
export const nomineeLines = (member: AwardMember) => html`
  ${avatar(memberName(member), member.employeePhoto)}
  <span>
    <b>${memberName(member)} (${member.nomineeEmpCode})</b>
    <small>${inOneLine(member.designation, member.department)}</small>
    <small>${member.positionCode}</small>
  </span>`

/**
 * The first match wins, so the order matters: a rejected nomination that also has isTie set shows
 * "Rejected". The flags for a tie, a hold or no vote likewise come before the pending level.
 */
function stateBadge(one: AwardNomination) {
  if (isIn(one, 'Rejected')) return badge('danger', 'Rejected')
  if (isIn(one, 'Finalized')) return badge('success', 'Finalized')
  if (isIn(one, 'Approved')) return badge('success', 'Approved')
  if (one.isTie) return badge('warning', 'Tie')
  if (one.isHold) return badge('warning', 'On hold')
  if (one.isNoVote) return badge('warning', 'No vote')
  // Without a pending level there is nothing to count, so the status code itself is shown, or
  // "Pending" where that is empty.
  if (!one.pendingLevelNo) return badge('warning', one.statusCode || 'Pending')
  // Pending level 2 of 3 reads "Level 2 / 3"; without a total it is "Level 2" alone.
  return badge('warning', `${levelName(one.pendingLevelNo)}${one.totalLevel ? ` / ${one.totalLevel}` : ''}`)
}

/** What stands in a row for a nomination. */
export const nominationLines = (one: AwardNomination) => html`
  ${one.teamMembers ? teamIcon : avatar(memberName(one), one.employeePhoto)}
  <span>
    <b>${nominationName(one)}</b>
    <small>${one.teamMembers?.map(memberName).join(', ') ?? inOneLine(one.designation, one.department)}</small>
  </span>
  ${stateBadge(one)}`

export interface AwardAction {
  label: string
  run: () => unknown
  /**
   * Takes the place of mainKind in awardButtons, so a dangerous action looks the same wherever it
   * stands.
   */
  isDanger?: boolean
}

export const awardButtons = (actions: AwardAction[], mainKind = 'btn-light') =>
  actions.map(
    ({ label, run, isDanger }) =>
      html`<button class="btn flex-fill ${isDanger ? 'btn-light text-danger-emphasis' : mainKind}" @click=${run}>
        ${label}
      </button>`,
  )

interface Listed {
  onOpen: (one: AwardNomination) => unknown
  empty: string
  /**
   * Asked once for each nomination when the cards are drawn. Left out, or returning an empty list,
   * it leaves the card without a row of buttons.
   */
  actionsOf?: (one: AwardNomination) => AwardAction[]
}

export function nominationCards(nominations: AwardNomination[], { onOpen, empty, actionsOf }: Listed) {
  if (!nominations.length) return emptyState({ title: empty })
  // The actions stand beside the button that opens the nomination, not within it: HTML allows no
  // button inside another, and a click on an action would also reach onOpen.
  const card = (one: AwardNomination, actions: AwardAction[]) => html`
    <article class="card" aria-label=${nominationName(one)}>
      <div class="list-group">
        <button class="list-group-item list-group-item-action" @click=${() => onOpen(one)}>
          ${nominationLines(one)}
        </button>
      </div>
      ${actions.length ? html`<div class="d-flex gap-2 px-3 pb-3">${awardButtons(actions)}</div>` : nothing}
    </article>`
  return html`<div class="stack">${nominations.map(one => card(one, actionsOf?.(one) ?? []))}</div>`
}
