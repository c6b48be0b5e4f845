/*
 * Shows the people who take part in a goal sheet, in two forms drawn from the same fetched list.
 * `workflow` gives the whole chain with each person's level and status; `waitingSheet` looks only
 * for a pending step of the user's own and offers the way to it. Both give `nothing` where there
 * is nothing to tell, so a page can place them unconditionally.
 */
import { isOwnCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, nothing, t } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { coming, type Fetched, failedLine } from '#ui/states'
import { faceOfNumber } from '../shared/people'
import type { Actor } from './sheet.server'

/**
 * A code that isn't listed here is shown as "Approver".
 */
const roles: Record<string, string | undefined> = { s: 'Employee', m: 'Manager', mx: 'Matrix manager' }

/**
 * Compared without regard to case; any other status that isn't blank gets the success tone in
 * `actorRow`.
 */
const isPending = ({ status }: Actor) => status.toLowerCase() === 'pending'

function actorRow(actor: Actor) {
  const { employeeId, employeePhoto, employeeName, actorCode, levelId, status } = actor
  return html`<li class="list-group-item">
  ${avatar(employeeName, faceOfNumber(employeeId, employeePhoto))}
  <span><b>${employeeName}</b><small>${t(roles[actorCode] ?? 'Approver')} · ${t('Level')} ${levelId}</small></span>
  ${status ? badge(isPending(actor) ? 'warning' : 'success', status) : nothing}
</li>`
}

/** Who takes part in a sheet, level by level, and how far each has come. */
export function workflow(actors: Fetched<Actor[] | undefined>) {
  // An error comes first, even if an earlier list is still held. Without one, a list that is empty
  // or still loading shows nothing.
  const { value, error } = actors
  if (!error && !value?.length) return nothing
  return section(
    { title: t('Workflow') },
    error
      ? html`${failedLine(actors, t('The workflow did not load'))}`
      : html`<ul class="list-group">${value?.map(actorRow)}</ul>`,
  )
}

/**
 * The tab is stored before navigating, so it is in place when the dashboard opens.
 */
function showActions() {
  sessionVars.currentSelectedEpmsTab = 2
  navigate('pmsV3dashboard')
}

/** For a page that only shows goals: the way on, where their sheet waits for the user. */
export function waitingSheet({ value, isLoading }: Fetched<Actor[] | undefined>) {
  // Only the first load counts as open; during a reload the list already held goes on deciding.
  if (!value && isLoading) return coming
  // Both conditions must hold for the same actor: somebody else's pending step doesn't count. A
  // failed load without a list also ends here, with no message.
  if (!value?.some(actor => isPending(actor) && isOwnCode(actor.employeeCode))) return nothing
  return html`<div class="list-group mt-2">
    ${actionRow(icon('hourglass-split'), 'These goals are waiting for you', 'Go on with them under “Actions”', showActions)}
  </div>`
}
