import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { type Fetched, failedLine } from '#ui/states'
import { faceOfNumber } from '../shared/people'
import type { Actor } from './sheet.server'

const roles: Record<string, string | undefined> = { s: 'Employee', m: 'Manager', mx: 'Matrix manager' }

const actorRow = ({
  employeeId,
  employeePhoto,
  employeeName,
  actorCode,
  levelId,
  status,
}: Actor) => html`<li class="list-group-item">
  ${avatar(employeeName, faceOfNumber(employeeId, employeePhoto))}
  <span><b>${employeeName}</b><small>${t(roles[actorCode] ?? 'Approver')} · ${t('Level')} ${levelId}</small></span>
  ${status ? badge(status.toLowerCase() === 'pending' ? 'warning' : 'success', status) : nothing}
</li>`

/** Who takes part in a sheet, level by level, and how far each has come. */
export function workflow(actors: Fetched<Actor[] | undefined>) {
  const { value, error } = actors
  if (!error && !value?.length) return nothing
  return section(
    { title: t('Workflow') },
    error
      ? html`${failedLine(actors, t('The workflow did not load'))}`
      : html`<ul class="list-group">${value?.map(actorRow)}</ul>`,
  )
}
