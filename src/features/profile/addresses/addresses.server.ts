import { coreReply, first, type Id, inside, isRecord, list, map, named, record, text } from '#server/read'
import { needed } from '#server/reason'
import { coreService } from '#server/servers'
import type { Approval } from '../approval'
import { type ProfileStoredRecord, type ProfileValues, profileRecord } from '../form/fields'
import { keyValueOf } from '../form/keyValue'
import { masterItems, type ProfileMaster } from '../form/masters'
import { coreAsker } from '../profile.server'

/** Only this spelling locks a record, and then also where it is empty: `IsActionable` is often left empty. */
function address(row: unknown): ProfileStoredRecord {
  const flag = isRecord(row) ? row.isActionable : undefined
  return {
    ...profileRecord(row),
    isPending: flag !== undefined && flag !== null && /^(false|0|)$/i.test(text(flag)),
  }
}

const coordinates = record({
  presentAddress: named('Table1', first(address)),
  permanentAddress: named('Table2', first(address)),
  emergencyContacts: named('Table3', list(address)),
  domicileAddress: named('Table4', first(address)),
})

export const geCordinateDetails = () =>
  coreService.post(
    'geCordinateDetails',
    { CombinationId: 0, ModuleCode: 'ED', TabID: 2, ...coreAsker() },
    coordinates,
    needed,
  )

const places = inside('Table1', masterItems())

/** A list of places, each within the one chosen in the list that it follows. */
const placeMaster = (key: string, follows?: string): ProfileMaster => ({
  name: key,
  follows,
  fetch: above =>
    coreService.post(key, { ...(follows && { [follows]: above }), ...coreAsker() }, places, needed),
})

/** By the field's code in lower case. */
export const placeMasters = new Map([
  ['countryid', placeMaster('getCountryNew')],
  ['stateid', placeMaster('getEdState', 'CountryId')],
  ['cityid', placeMaster('getEdCity', 'StateId')],
  ['district', placeMaster('getEdDistrict', 'StateId')],
  ['villagename', placeMaster('getEdVillage', 'StateId')],
])

/** Without an `id` the record is added. */
export const saveAddress = (key: string, id: Id | undefined, values: ProfileValues, approval: Approval) =>
  coreService.post(
    key,
    {
      Id: id || null,
      KeyValue: keyValueOf(values),
      ApproverTypeID: approval.approverTypeID,
      CombinationId: approval.combinationID,
      ...coreAsker(),
    },
    map(coreReply({}), ({ Code, Message }) => ({
      isSaved: Code === 1 && Message === 'Success',
      message: Message,
    })),
    { anyCode: true },
  )
