/*
 * Draws the approvers of one award as a strip, with the missing votes beneath it. The fetched rows
 * pass through breadcrumbsOf, which narrows them by the place the award is seen from and by
 * whether it is judged panel-wise.
 */
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import type { AwardView } from './awardInHand'
import { type Award, getBreadCrumbsList } from './awards.server'
import { breadcrumbsOf } from './nominations'
import { levelName } from './rows'

/** Those who decide on an award's nominations, level by level. */
export default class RnrBreadcrumbsListView extends View<{ awardData: Award; view: AwardView }> {
  private chain = new Fetched(this, () => getBreadCrumbsList(this.options.awardData.badgeId))

  override render() {
    const { awardData, view: place } = this.options
    const approvers = breadcrumbsOf(this.chain.value?.approver ?? [], place, awardData.isPanelWise)
    // While the chain loads, or when it holds nobody, the whole section stays away, the missing
    // votes included. An error still draws it, since the failure line stands inside.
    if (!approvers.length && !this.chain.error) return nothing
    return section(
      { title: t('Approval chain') },
      html`${failedLine(this.chain, t('The approvers did not load'))}
        <ol class="strip" tabindex="0">
          ${approvers.map(
            ({ approverName, approverEmpCode, employeePhoto, levelNo }) => html`<li class="item">
              ${avatar(approverName, faceOf(approverEmpCode, employeePhoto), 'sm')}
              <span><b>${approverName}</b><small>${levelName(levelNo)}</small></span>
            </li>`,
          )}
        </ol>
        ${view('missingVotes', { award: awardData })}`,
    )
  }
}
