import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import { levelName } from '../rows'
import { entryKinds, getJuryMembers, rnrJurypageSize } from './nomination.server'

function voteBadge(statusId: number) {
  if (statusId === entryKinds.approve) return badge('success', 'Yes')
  return statusId === entryKinds.reject ? badge('danger', 'No') : badge('secondary', 'Not Voted Yet')
}

/** The jurors of one level of a nomination; of all levels for level 0. */
export default class JuryMemberListView extends View<{ nomineeId: Id; levelNo: number }> {
  private jurors = new Paged(
    this,
    page => getJuryMembers(this.options.nomineeId, this.options.levelNo, page),
    {
      size: rnrJurypageSize,
      first: 1,
    },
  )

  override render() {
    return this.jurors.show(
      ({
        approverName,
        approverEmpCode,
        employeePhoto,
        levelNo,
        statusId,
      }) => html`<div class="list-group-item">
        ${avatar(approverName, faceOf(approverEmpCode, employeePhoto))}
        <span><b>${approverName}</b><small>${dotted(approverEmpCode, levelName(levelNo))}</small></span>
        ${voteBadge(statusId)}
      </div>`,
      { empty: { title: t('No jury members') } },
    )
  }
}
