/*
 * Shows the clearance checklist of a separated employee. The lines are fetched for the page's
 * employee code, gathered by checklistGroups into one group for each category, and drawn as a card
 * for each group. With no lines an explanation takes their place.
 */
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { getESeparationChecklist } from '../separation.server'
import { SeparationPage } from '../separationPage'
import { checklistGroups, type Group } from './checklist'

/**
 * A category with an empty name is titled Other. The badge has three cases: true gives Cleared,
 * false gives Pending, and undefined gives none, so an unknown state is not passed off as pending.
 */
function groupCard({ name, approver, data }: Group) {
  const title = name || t('Other')
  return html`<section aria-label=${title}>
    <div class="head mt-0"><h2>${title}</h2><small>${approver}</small></div>
    <ul class="list-group">
      ${data.map(
        ({ description, remarks, isCleared }) => html`<li class="list-group-item">
          <span><b>${description}</b><small>${remarks}</small></span>
          ${isCleared === undefined ? nothing : isCleared ? badge('success', 'Cleared') : badge('warning', 'Pending')}
        </li>`,
      )}
    </ul>
  </section>`
}

/** What has to be cleared before the employee leaves, by category. */
export default class Checklist extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-checklist'
  protected override readonly tab = 'eResignationChecklist'

  private checkListData = new Fetched(this, () => getESeparationChecklist(this.employeeCode))

  protected content() {
    return this.checkListData.show(lines => html`${checklistGroups(lines).map(groupCard)}`, {
      empty: {
        icon: icon('card-checklist'),
        title: t('No checklist yet'),
        text: t('It appears once the resignation is accepted.'),
      },
    })
  }
}
