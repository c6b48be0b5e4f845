/*
 * Holds the server calls for changing a pensioner's photo, from choosing the approver to the
 * decision. The sender finds a branch with getBranches, its manager with getBranchManager, and
 * uploads the picture with that approver's code. The approver then loads the staged picture by its
 * staging id and answers with approvePensionerProfilePic. The reads of a manager or a photo throw
 * a refusal when the reply holds none, so their callers get a usable value or an error.
 */
import { decides } from '#features/approvals/approvals.server'
import type { ApprovalRecord } from '#features/approvals/record'
import { refused } from '#server/errors'
import { formWith } from '#server/formWith'
import { count, first, isRecord, list, map, messageOf, record, text, whole } from '#server/read'
import { quiet } from '#server/servers'
import { type Master, searchedIn } from '#ui/masterList'
import { branchManager, branchName } from '../payingBranch.server'
import { fetchFailed, pensionerService } from '../pensionerService'
import { sendChange } from '../saving'

const staged = record({
  status: map(text, status => status.toLowerCase()),
  employeePhoto: text,
  comment: text,
})

/** What became of the picture that was sent last. */
export async function getStagingProfilePhoto() {
  // A reply that is not a record becomes undefined instead of failing in the reader, and is then
  // refused below with fetchFailed.
  const read = whole(value => (isRecord(value) ? staged(value) : undefined))
  const found = await pensionerService.get('getUsersStagingProfilePhoto', undefined, read, {
    ...quiet,
    anyCode: true,
  })
  if (!found) throw refused(fetchFailed)
  return found
}

/** The id of the kind of unit that a branch is. */
const branchAttribute = map(
  first(record({ configValue: text })),
  config => config?.configValue.split(':')[0] || '0',
)

const unit = record({
  id: count,
  unitId: count,
  attributeTypeDescription: text,
  attributeUnitCode: text,
  attributeUnitDescription: text,
})

export interface PensionerUnit extends Master {
  id: number
  unitId: number
  /** What such a unit is called. */
  kind: string
}

const units = list((row): PensionerUnit => {
  const {
    id,
    unitId,
    attributeTypeDescription: kind,
    attributeUnitCode,
    attributeUnitDescription,
  } = unit(row)
  // A unit without a usable name is labelled with its code. If that is empty too, the label stays
  // empty and getBranches drops the row.
  const label = branchName(attributeUnitDescription, attributeUnitCode) || attributeUnitCode
  return { id, unitId, kind, label, value: String(unitId), searched: searchedIn(row) }
})

export async function getBranches() {
  // The list of units can't be asked for until this id is known. A configValue such as '7:12'
  // gives '7'; no configuration, or nothing before the colon, gives '0'.
  const attId = await pensionerService.get('editProfileconfig', undefined, branchAttribute, quiet)
  const all = await pensionerService.get('getAttributes', { attId, attUnitId: 0 }, units, {
    ...quiet,
    zeroIsNone: false,
  })
  return all.filter(({ label }) => label)
}

export async function getBranchManager({ id, unitId }: PensionerUnit) {
  // Both ids are needed: the unit's own id goes out as AttributeId, and its unitId as
  // AttributeUnitId.
  const query = { AttributeId: id, AttributeUnitId: unitId }
  const manager = await pensionerService.get('getBranchManager', query, branchManager, quiet)
  if (!manager) throw refused(fetchFailed)
  return manager
}

export const uploadProfilePic = (picture: File, ApproverCode: string) =>
  sendChange('uploadPensionerProfilePic', formWith({ File: picture, ApproverCode }))

export async function getStagedPhoto(stagingId: string | number) {
  const read = record({ employeePhoto: text })
  const { employeePhoto } = await pensionerService.get(
    'getStagingProfilePhotoByStagingId',
    { stagingId },
    read,
    quiet,
  )
  // An empty address counts as a failure, so the approval popup gets no photo value and its
  // canDecide stays false.
  if (!employeePhoto) throw refused(fetchFailed)
  return employeePhoto
}

/** Gives what the server has to say. */
export const approvePensionerProfilePic = (request: ApprovalRecord, isApproved: boolean, comment: string) =>
  pensionerService.post(
    'approvePensionerProfilePic',
    { stagingId: request.requestId, isApproved, comment },
    whole(messageOf),
    { timeout: 30_000, ...decides(request, isApproved ? '1' : '2') },
  )
