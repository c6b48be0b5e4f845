/*
 * Turns objectives, activities and members, as read from the server, into the templates and texts
 * that the pages share. The pieces nest: a card holds a button, the button holds the line, and the
 * line joins title, owner, period and badge. No state is kept and nothing is fetched here; what a
 * tap does comes in as `open`. Badge and bar both take their tone from `okrStatusOf`, so they
 * agree for one objective.
 */
import './okr.css'
import { dotted } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { daySpan, momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { progress } from '#ui/progress'
import type { Activity, ListKind, Okr, OkrMember } from './okr.server'
import { okrStatusOf } from './rules'

export const okrTitle = ({ shortDescription }: Okr) => shortDescription || t('Objective')

/**
 * The first name that isn't empty wins: an objective with both a team and an owner's name shows
 * the team.
 */
export const ownerOf = ({ teamName, organizationName, ownerName }: Okr) =>
  teamName || organizationName || ownerName

/** 1 Oct – 31 Dec 2026 */
export const periodOf = ({ actualStartTime, actualEndTime }: Okr) => daySpan(actualStartTime, actualEndTime)

/**
 * A number without a status of its own doesn't fail: `okrStatusOf` gives "Not started" for it.
 */
export function okrBadge(okrStatus: number) {
  const { tone, name } = okrStatusOf(okrStatus)
  return badge(tone, name)
}

/**
 * `reviewedScore` needs no clamping here, as `okrPercent` has already made it a whole number from
 * 0 to 100.
 */
export const progressBar = ({ reviewedScore, okrStatus }: Okr) =>
  progress({ label: t('Progress'), value: reviewedScore, tone: okrStatusOf(okrStatus).tone })

export const ownerAndPeriod = (okr: Okr) => dotted(ownerOf(okr), periodOf(okr))

/** The content of an `.item` or a row that names an objective. */
export const okrLine = (okr: Okr) => html`
  <span><b>${okrTitle(okr)}</b><small>${ownerAndPeriod(okr)}</small></span>
  ${okrBadge(okr.okrStatus)}`

/** Opens the objective. */
export const okrButton = (okr: Okr, open: (okr: Okr) => void) =>
  html`<button class="item w-100 border-0 bg-transparent text-start" @click=${() => open(okr)}>
    ${okrLine(okr)}<i class="bi bi-chevron-right"></i>
  </button>`

/**
 * The bar stands beside the button, not in it, so a tap on the bar doesn't open the objective.
 */
export const okrCards = (okrs: Okr[], open: (okr: Okr) => void) => html`<div class="stack">
  ${okrs.map(
    okr => html`<article class="card" aria-label=${okrTitle(okr)}>
      ${okrButton(okr, open)}
      <div class="px-3 pb-3">${progressBar(okr)}</div>
    </article>`,
  )}
</div>`

/**
 * Only the user's own list points to "Team"; the team's and the organization's share the other
 * advice.
 */
export const noOkrs = (kind: ListKind) => ({
  icon: icon('bullseye'),
  title: t('No OKRs in this period'),
  text: t(
    kind === 'myokr'
      ? 'Your team’s objectives are under “Team”.'
      : 'Choose another period, or create an objective.',
  ),
})

/**
 * An activity without a text is headed "Activity", and an empty description leaves no blank line.
 */
export const activityList = (activities: Activity[]) => html`<ul class="list-group">
  ${activities.map(
    ({
      activity,
      shortDescription,
      employeeCode,
      employeeName,
      createdOn,
    }) => html`<li class="list-group-item">
      ${avatar(employeeName, faceOf(employeeCode))}
      <span>
        <b>${activity || t('Activity')}</b>
        ${shortDescription ? html`<span class="d-block">${shortDescription}</span>` : nothing}
        <small>${dotted(employeeName, momentName(createdOn))}</small>
      </span>
    </li>`,
  )}
</ul>`

/** The content of a member's row. */
export const memberLine = ({ memberName, memberCode, memberPhoto, roleName }: OkrMember) => html`
  ${avatar(memberName || memberCode, faceOf(memberCode, memberPhoto))}
  <span><b>${memberName || memberCode}</b><small>${memberCode}</small></span>
  ${roleName ? badge('secondary', roleName) : nothing}`
