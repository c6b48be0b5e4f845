/*
 * Reads whether a new picture is waiting for approval, and uploads one as a form whose fields
 * depend on the kind of picture and its approver. Both calls are quiet and accept any code, so
 * telling the user is left to the caller.
 */
import { getEmployeeCode } from '#base/identity'
import { formWith } from '#server/formWith'
import { first, isRecord, map, record, reply, text, whole } from '#server/read'
import { harmless, microService } from '#server/servers'
import type { ApproverRow } from '../profile.server'

export const pictureKinds = ['ProfilePicture', 'ProfilePhoto', 'BankJoiningPhoto'] as const
export type PictureKind = (typeof pictureKinds)[number]

/**
 * Needs both signs: a status of "Pending", in any case, without a photo does not count as waiting.
 */
const staged = map(record({ status: text, employeePhoto: text }), ({ status, employeePhoto }) => ({
  isPending: status.toLowerCase() === 'pending' && !!employeePhoto,
}))

/** Whether a new picture waits for approval; nothing where the reply is empty. */
export const getStagingProfilePhoto = () =>
  microService.get(
    'getUsersStagingProfilePhoto',
    undefined,
    whole(value => (isRecord(value) ? staged(value) : undefined)),
    { quiet: true, anyCode: true },
  )

interface Upload {
  kind: PictureKind
  file: File
  role: string
  /** The first approver of the pictures' section. */
  approver?: ApproverRow
}

/**
 * Only a ProfilePhoto names its approver type, or 0 where there is no approver; the other kinds
 * send -1. CombinationId likewise falls back to 0.
 */
export function uploadEdProfilePicture({ kind, file, role, approver }: Upload) {
  const form = formWith({
    Role: role,
    CombinationId: approver?.combinationID ?? 0,
    ApproverTypeID: kind === 'ProfilePhoto' ? (approver?.sectionApproverTypeID ?? 0) : -1,
    TransType: kind === 'BankJoiningPhoto' ? 'SaveBankJoiningPhoto' : 'SaveProfilePicture',
    UploadedFile: file,
    // The server knows this field with its two blanks.
    'MyTeam  ': 'N',
    EmpCode: getEmployeeCode(),
  })
  return microService.post('uploadEdProfilePicture', form, reply(first(record({ empphoto: text }))), {
    quiet: true,
    anyCode: true,
    ...harmless,
  })
}
