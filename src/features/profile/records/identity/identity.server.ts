/*
 * Sends changed identity proofs and visas to the server, with the numbers among their values
 * enciphered first. Proofs go to a service of their own, visas through the general save for
 * profile sections.
 */
import { getEmployeeCode } from '#base/identity'
import { microService } from '#server/servers'
import type { ProfileStoredRecord } from '../../form/fields'
import { keyValueOf } from '../../form/keyValue'
import { type ProfileChange, sectionOutcome, setAboutMe } from '../../form/section.server'
import { encryptImpFields } from './numbers'

/**
 * Without a record, as for a first entry, both ids go as 0.
 */
export const saveIdentityProofDetails = (
  { tabId, role, approval, values }: ProfileChange,
  record?: ProfileStoredRecord,
) =>
  microService.post(
    'saveIdentityProofDetails',
    {
      role,
      combinationID: approval.combinationID,
      approverTypeID: approval.approverTypeID ?? 0,
      id: record?.id || 0,
      section: record?.values.description ?? '',
      identityId: record?.asCame.identityid || 0,
      keyValue: keyValueOf(encryptImpFields(values)),
      employeeCode: getEmployeeCode(),
      tabId,
    },
    sectionOutcome,
  )

export const saveVisa = (change: ProfileChange) =>
  setAboutMe({ ...change, values: encryptImpFields(change.values) })
