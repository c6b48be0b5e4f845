import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import { levelName } from '../rows'
import { entryKinds, getJuryMembers, type JuryMember, rnrJurypageSize } from './nomination.server'

/** Nobody misses the vote of a level that the nomination has yet to reach. */
function voteBadge({ statusId, levelNo }: JuryMember, pendingLevelNo: number) {
  if (statusId === entryKinds.approve) return badge('success', 'Yes')
  if (statusId === entryKinds.reject) return badge('danger', 'No')
  return pendingLevelNo && levelNo > pendingLevelNo
    ? badge('secondary', 'Votes later')
    : badge('warning', 'Not Voted Yet')
}

interface Jury {
  nomineeId: Id
  levelNo: number
  /** The level at which the nomination waits. */
  pendingLevelNo: number
}

/** The jurors of one level of a nomination; of all levels for level 0. */
export default class JuryMemberListView extends View<Jury> {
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
      juror => html`<div class="list-group-item">
        ${avatar(juror.approverName, faceOf(juror.approverEmpCode, juror.employeePhoto))}
        <span>
          <b>${juror.approverName}</b>
          <small>${dotted(juror.approverEmpCode, levelName(juror.levelNo))}</small>
        </span>
        ${voteBadge(juror, this.options.pendingLevelNo)}
      </div>`,
      { empty: { title: t('No jury members') } },
    )
  }
}
