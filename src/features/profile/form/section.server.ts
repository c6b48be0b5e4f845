/*
 * Fetches a section's records and sends changes to them, then turns the result into words for the
 * user. A change passes through bodyOf into one post, whose answer sectionOutcome reads unless the
 * caller gives another reader. Beside it goes a check on the stored records, built by addsRecord
 * or changesRecord, which fetches the section again through recordsOf. That check hands
 * sectionOutcome a verdict with code 1, so both ways end in the same wording.
 */
import { textMessages } from '#base/texts'
import { count, type Id, isSameId, list, messageOf, type Reader, record, text } from '#server/read'
import { needed } from '#server/reason'
import { addsTo, goneFrom, harmless, microService, seenBy } from '#server/servers'
import type { Approval } from '../approval'
import { asker, attributeRows } from '../profile.server'
import { type ProfileStoredRecord, type ProfileValues, profileRecord } from './fields'
import { keyValueOf } from './keyValue'

const askAbout =
  <T, Wanted>(reader: Reader<T, Wanted>) =>
  (tabId: string | number, sectionId: number) =>
    microService.post(
      'getAboutMeDetails',
      { ...asker(), tabId, sectionId, myTeamCode: 'N', myTeam: 'N' },
      reader,
      needed,
    )

/** The records of a section. */
export const getAboutMeDetails = askAbout(list(profileRecord))
export const getAttributeLevelDetails = askAbout(attributeRows)

const { ohSnapTitle, success } = textMessages.messageTitle
const failed = 'Something went wrong while updating data, Please Try again later.'

const verdict = record({ code: count, sendForApproval: text })

/** What became of a change, in the words for the user. */
export interface ProfileOutcome {
  isSaved: boolean
  title: string
  message: string
}

export function sectionOutcome(data: unknown): ProfileOutcome {
  // An array carries no verdict, so it is caught before verdict reads the data. An empty message
  // in its first entry gives way to the general one.
  if (Array.isArray(data))
    return { isSaved: false, title: ohSnapTitle, message: messageOf(data[0]) || failed }
  const { code, sendForApproval } = verdict(data)
  if (code !== 1) return { isSaved: false, title: ohSnapTitle, message: failed }
  // Waiting for approval counts as saved, and "YES" passes like "yes".
  if (sendForApproval.toLowerCase() === 'yes')
    return { isSaved: true, title: ohSnapTitle, message: 'Details sent for approval' }
  // "no" gives the first wording, an empty text the second.
  const message = sendForApproval ? 'Details successfully updated' : 'Details updated successfully'
  return { isSaved: true, title: success, message }
}

export interface ProfileChange {
  tabId: string | number
  sectionId: number
  role: string
  approval: Approval
  /** For a section of several records; a new one has no id. */
  row?: { id: Id }
  values: ProfileValues
  /** Tells a new record from those that its section has already. */
  isIt?: (record: ProfileStoredRecord) => boolean
}

const bodyOf = ({ tabId, sectionId, role, approval, row, values }: ProfileChange) => ({
  tabId,
  sectionId,
  role,
  id: row?.id || null,
  approverTypeID: approval.approverTypeID,
  keyValue: keyValueOf(values),
  customFields: null,
  employeeCode: asker().employeeCode,
})

/** A new record stands among the others, where it may wait for approval. */
export const addsRecord = (
  records: () => Promise<ProfileStoredRecord[]>,
  isIt: (record: ProfileStoredRecord) => boolean,
) =>
  addsTo(records, isIt, ({ isPending }) =>
    sectionOutcome({ code: 1, sendForApproval: isPending ? 'yes' : 'no' }),
  )

/** A change of a stored record, or its deletion, may wait for approval there. Not every server tells of that. */
export function changesRecord(
  records: () => Promise<ProfileStoredRecord[]>,
  { approvers }: Approval,
  id?: Id,
  isDeletion = false,
) {
  // Without approvers a change needs no look at the records. A deletion does, since a row that is
  // gone can be noticed either way.
  if (!approvers.length && !isDeletion) return harmless
  const isDone = async () => {
    const stored = await records()
    // Without an id the first stored record is taken.
    const one = stored.find(record => !id || isSameId(record.id, id))
    if (!one) return isDeletion ? goneFrom(stored) : undefined
    // A pending record means that the change arrived. With an approver and no isactionable key the
    // result is undefined, because nothing can be concluded; with the key, or without approvers, a
    // record that isn't pending gives false.
    return one.isPending || (approvers.length && !('isactionable' in one.values) ? undefined : false)
  }
  return seenBy(isDone, () => sectionOutcome({ code: 1, sendForApproval: approvers.length ? 'yes' : 'no' }))
}

/**
 * Returns a function, so the records are fetched when the check runs and not while the post is put
 * together.
 */
const recordsOf = (change: ProfileChange) => () => getAboutMeDetails(change.tabId, change.sectionId)

/**
 * A new row needs isIt: it has no id by which changesRecord could find it.
 */
export const setAboutMe = (change: ProfileChange, reader: Reader<ProfileOutcome> = sectionOutcome) =>
  microService.post(
    'saveAboutMeDetails',
    {
      ...bodyOf(change),
      combinationID: change.approval.combinationID,
      transType: change.row ? 'InsertBankDetails' : null,
    },
    reader,
    change.isIt
      ? addsRecord(recordsOf(change), change.isIt)
      : changesRecord(recordsOf(change), change.approval, change.row?.id),
  )

/** Deletes a row of any section. */
export function deleteBankDetails(change: ProfileChange) {
  const { SignUpId: signUpID, subscriptionName } = asker()
  return microService.post(
    'saveAboutMeDetails',
    { ...bodyOf(change), combinationID: null, transType: 'DeleteBankDetails', signUpID, subscriptionName },
    sectionOutcome,
    { timeout: 120_000, ...changesRecord(recordsOf(change), change.approval, change.row?.id, true) },
  )
}
