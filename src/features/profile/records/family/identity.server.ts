/*
 * Fetches the identity documents together with the number rules of their types, and saves one
 * document. A save flattens the values into a single `keyValue` and sends null for a missing id.
 */
import { getEmployeeCode } from '#base/identity'
import { type Id, list, outcome, type Read, record, text } from '#server/read'
import { needed } from '#server/reason'
import { microService } from '#server/servers'
import { type ProfileValues, profileRecord } from '../../form/fields'
import { keyValueOf } from '../../form/keyValue'
import { combinationId } from '../../myProfileData'
import type { ProfileTab } from '../../profile.server'
import { type Addressed, addressing } from './family.server'

/** What the number of a type of identity looks like. */
const numberRule = record({ code: text, fieldValidation: text })
/**
 * Derived from the reader above, so a change to what is read changes the type with it.
 */
export type NumberRule = Read<typeof numberRule>

export async function getFamilyMemberIdentityDetails({ tabId, role }: ProfileTab) {
  // The combination id has to be awaited before the request can go out. The role is the tab's
  // here, whereas a save carries the one in its `Addressed`.
  const asked = { tabId, combinationId: await combinationId(), role, employeeCode: getEmployeeCode() }
  return microService.get(
    'getFamilyMemberIdentityDetails',
    asked,
    record({ familyIdentityDetails: list(profileRecord), familyIdentityValidations: list(numberRule) }),
    needed,
  )
}

/** Without an `id` the record is added. */
export const saveFamilyIdentityDetails = (to: Addressed, id: Id | undefined, values: ProfileValues) =>
  microService.post(
    'saveFamilyIdentityDetails',
    { ...addressing(to), id: id || null, keyValue: keyValueOf(values) },
    outcome,
    { anyCode: true },
  )
