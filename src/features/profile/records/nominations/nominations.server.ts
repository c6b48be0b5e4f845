/*
 * Reads and saves nominations, and fetches what their form needs: its fields, the details of
 * family members and the marital status. Each request gives a service name, its parameters and a
 * reader that shapes the answer, and the exported types are derived from those readers. A
 * `Nomination` carries its place in the profile along with its type, so that one object serves the
 * nominees, the history, the configuration and the save.
 */
import { getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import {
  first,
  id,
  inside,
  keeping,
  list,
  named,
  oneOf,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { aboutMeTab } from '../../aboutMe/personalInfomation'
import { getAboutMasterDetails } from '../../aboutMe/second/fixedForm.server'
import type { Approval } from '../../approval'
import { fieldConfig, isProfileFieldShown, isSame, profileRecord } from '../../form/fields'
import { dropDownMaster } from '../../form/masters'
import { getAboutMeDetails } from '../../form/section.server'
import { combinationId } from '../../myProfileData'
import { asker, getTabConfig } from '../../profile.server'

/** Where the nominations stand in the profile. */
interface ProfilePlace {
  tabId: number
  sectionId: number
  role: string
}

/** What an employee names nominees for, such as the provident fund. */
const nominationType = record({
  nominationTypeID: id,
  description: text,
  code: text,
  subSectionId: text,
  isPending: named('isActionable', value => /^(false|0)$/i.test(text(value))),
})
/**
 * `isPending` reverses the server's `isActionable`: 'False' or '0' there makes it true, '1' makes
 * it false.
 */
export type NominationType = Read<typeof nominationType>

/** The nominations of one type. */
export type Nomination = ProfilePlace & NominationType

export const getNominationMaster = ({ tabId, sectionId, role }: ProfilePlace) =>
  microService.get(
    'getNominationMaster',
    { TabId: tabId, SectionId: sectionId, MyTeam: 'N', Role: role, EmployeeCode: getEmployeeCode() },
    inside('nominationConfig', rowsWith('nominationTypeID', nominationType)),
    needed,
  )

/**
 * Shared by current and past nominees; the past ones are read without the id of the family member.
 */
const about = { nominationRelation: text, nameOfNominee: text, share: amount }

/** `nominationRelationID` is the id of the family member. */
export const nominee = keeping(record({ nominationRelationID: text, ...about }))
/**
 * The flag is set in the app and not read from the server, so a nominee fresh from the server has
 * none and counts as saved.
 */
export type Nominee = Read<typeof nominee> & { isUpdatedOrNew?: boolean }

/**
 * The nominees and their history are asked for with the same parameters, so a change here affects
 * both requests.
 */
const ofType = ({ tabId, nominationTypeID, role }: Nomination) => ({
  CombinationId: '0',
  TabId: tabId,
  MyTeam: 'N',
  MyTeamCode: '',
  NominationTypeId: nominationTypeID,
  Role: role,
  EmployeeCode: getEmployeeCode(),
})

export const getNominationDetails = (nomination: Nomination): Promise<Nominee[]> =>
  microService.get('getNominationDetails', ofType(nomination), list(nominee), needed)

const pastNomination = record({ nominatedOn: day('DD/MM/YYYY'), status: text, nominees: list(record(about)) })
export type PastNomination = Read<typeof pastNomination>

export const getNominationHistory = (nomination: Nomination) =>
  microService.get('getNominationHistory', ofType(nomination), list(pastNomination), orNone)

/** The entry "subsec" stands for the list of nominees, and says what its rows offer. */
const listEntry = record({ control: oneOf('subsec'), viewFlag: yes, editFlag: yes, deleteFlag: yes })

/**
 * Reads the same `fieldConfigDetails` twice, once as the fields of the form and once for the entry
 * that says which actions the list offers. The request waits for `combinationId()`, which is one
 * of its parameters.
 */
export async function getSubSectionEDFieldConfig({ tabId, sectionId, subSectionId, role, code }: Nomination) {
  const { fields, actions } = await microService.get(
    'getSubSectionEDFieldConfig',
    {
      EmployeeCode: getEmployeeCode(),
      TabId: tabId,
      SectionId: sectionId,
      SubSectionId: subSectionId,
      CombinationID: await combinationId(),
      MyTeam: 'N',
      SubscriptionName: asker().subscriptionName,
      Role: role,
      FieldCode: code,
    },
    record({
      fields: named('fieldConfigDetails', rowsWith('fieldCode', fieldConfig)),
      actions: named('fieldConfigDetails', rowsWith('control', listEntry)),
    }),
    needed,
  )
  // Drops entries without a control and those belonging to another tab or section.
  const own = fields.filter(field => field.control && field.tabId === tabId && field.sectionId === sectionId)
  // An entry with the control 'sec' is a heading and not a field to fill in; if several are shown,
  // the last one gives its name. `actions` is undefined when there is no entry for the list, and
  // callers have to allow for that.
  return {
    fields: own.filter(({ control }) => control !== 'sec'),
    heading: own.findLast(field => field.control === 'sec' && isProfileFieldShown(field))?.fieldName,
    actions: actions.at(0),
  }
}

/** What the company knows of a family member, under the names of a nominee's fields. */
export const getNominationFamilyDetailsById = (FamilyId: string) =>
  microService.get(
    'getNominationFamilyDetailsById',
    { FamilyId, EmployeeCode: getEmployeeCode() },
    first(profileRecord),
    needed,
  )

export const maritalStatuses = dropDownMaster('MaritalStatus', { namesEmployee: true })

/** The employee's own, as the nominations' list codes it. */
export async function getMaritalStatus() {
  // The two requests do not depend on each other and run together, but the failure of either fails
  // the whole lookup.
  const [status, entries] = await Promise.all([getStoredStatus(), maritalStatuses.fetch('')])
  // Depending on the settings, the stored status is a description or an id, so it is compared with
  // all three names of an entry. With an entry of id '2', code 'M' and description 'Married', both
  // '2' and 'Married' lead to 'M'.
  const own = entries.find(({ id, code = '', description }) =>
    [id, code, description].some(one => isSame(one, status)),
  )
  // A status that matches no entry, or one whose entry has no code, is returned as it was stored.
  return own?.code || status
}

async function getStoredStatus() {
  if (settings.isSelvaneCustomer)
    return (await getAboutMasterDetails('Table1')).values.maritalstatusdesc ?? ''
  // The section that holds the marital status is not known beforehand, so the tab's configuration
  // is searched for the field first. If the field is missing, no details are requested and the
  // status is empty.
  const { fields } = await getTabConfig(aboutMeTab)
  const field = fields.find(({ fieldCode }) => isSame(fieldCode, 'MaritalStatusID'))
  const [personal] = field ? await getAboutMeDetails(aboutMeTab, field.sectionId) : []
  return personal?.values.maritalstatusid ?? ''
}

/**
 * The rows are sent as the caller built them, untouched nominees included, each with its own flag.
 */
export const saveEmployeesPFNominationDetails = (
  { tabId, sectionId, role, nominationTypeID }: Nomination,
  { approverTypeID, combinationID }: Approval,
  nominations: object[],
) =>
  microService.post(
    'saveEmployeesPFNominationDetails',
    {
      tabId,
      sectionId,
      role,
      nominationTypeID,
      approverTypeID,
      combinationID,
      employeeCode: getEmployeeCode(),
      nominations,
    },
    reply(unread),
  )
