/*
 * Lets an employee name who receives a benefit, by shares, for each of three nomination types.
 * There is no store of nominations: a set lives in the details of the approval request that
 * brought it, and historyOf gathers those requests again for every read. The latest approved set
 * is the one in force, and a pending one blocks further changes of its type. Nominees must come
 * from the approved family, which membersOf supplies.
 */
import { ageOf, dayOf } from '#base/days'
import { dashed, todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { requestsOf } from '#suite/requests'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { field, isOnlyViewer, mandatory, type Section, sectionsOf } from '../configuration'
import { askApproval, checkApproverType } from '../dossier'
import { coded, mastersOf, ownMastersOf } from '../masters'
import { configured } from '../sections'
import { membersOf } from './family'

/**
 * Ids and shares may be numbers or strings, as with the shares 70 and '30.00' below, so convert
 * them before comparing.
 */
interface Nominee {
  nominationRelationID: number | string
  nominationRelation: string
  nameOfNominee: string
  share: number | string
  [other: string]: unknown
}

/** It stands in a request's details as `nomination`, and holds once that is approved. */
export interface NominationSet {
  typeId: number
  nominees: Nominee[]
}

/**
 * Registered without fields, since its content is edited as a list of nominees. The fields of one
 * nominee are in `form`, which has the same id.
 */
const section: Section = { id: 254, tabId: 5, code: 'NominationDetails', name: 'Nominations', fields: [] }

const types = [
  { nominationTypeID: 1, description: 'Provident Fund', code: 'PF', subSectionId: 11 },
  { nominationTypeID: 2, description: 'Gratuity', code: 'Gratuity', subSectionId: 12 },
  { nominationTypeID: 3, description: 'Group Insurance', code: 'Insurance', subSectionId: null },
]

const form: Section = {
  ...section,
  name: 'Nominee',
  fields: [
    mandatory(field.list('NominationRelation', 'Family member')),
    field.text('OtherRelation', 'Other relation', { editFlag: false }),
    mandatory(field.text('NameOfNominee', 'Name of nominee', 'Max(60),text')),
    field.date('DateOfBirth', 'Date of birth', { editFlag: false }),
    field.text('Address', 'Address', 'Max(100),alphanumericwithspecialcharbracket'),
    mandatory(field.text('Share', 'Share in %', { control: 'number' })),
    field.text('GuardianName', "Guardian's name", 'Max(60),alpha'),
    field.text('GuardianRelation', "Guardian's relation to the child", 'Max(30),alpha'),
    field.text('GuardianAddress', "Guardian's address", 'Max(100),alphanumericwithspecialcharbracket'),
    field.list('NominationType', 'Your marital status'),
    field.text('Place', 'Place', 'Max(30),alpha'),
    field.document('UploadedDocument', 'Signed form'),
  ],
}

export function setUpNominations(company: Company) {
  sectionsOf(company).push(section)
  mastersOf(company).MaritalStatus = coded('Single', 'Married', 'Divorced', 'Widow')
  // The relation is given as the code as well as in the description, so it can be used without
  // taking the text apart.
  ownMastersOf(company).NominationRelation = person =>
    membersOf(company, person).map(({ id, name, relation }) => ({
      id,
      description: `${name} (${relation})`,
      code: relation,
    }))
}

const firstNominees: Nominee[] = [
  {
    nominationRelationID: 1,
    nominationRelation: 'Spouse',
    nameOfNominee: 'Vivek Nair',
    dateOfBirth: '1988-11-02T00:00:00',
    address: 'Flat 12, Green Meadows',
    share: 70,
    place: 'Pune',
  },
  {
    nominationRelationID: 2,
    nominationRelation: 'Mother',
    nameOfNominee: 'Radha Nair',
    dateOfBirth: '1965-10-17T00:00:00',
    address: null,
    share: '30.00',
    place: null,
  },
]

/** All that a person has asked for under a type, the latest first. */
function historyOf(company: Company, person: Person, typeId: number) {
  // Requests of other kinds have no nomination, so `set` is undefined and they drop out, as do
  // other people's requests and other types.
  const asked = requestsOf(company).flatMap(({ employee, status, applied, details }) => {
    const set = details.nomination as NominationSet | undefined
    const isOwn = employee === person.code && set?.typeId === typeId
    return isOwn ? [{ on: dayOf(applied), status, nominees: set.nominees }] : []
  })
  const atJoining = { on: person.joined, status: 'Approved', nominees: firstNominees }
  // The set from joining is put in front and the whole then reversed, so it ends up last, as the
  // oldest. This relies on requestsOf giving the oldest request first.
  return [...(person.code === 'E1001' && typeId === 1 ? [atJoining] : []), ...asked].reverse()
}

const isPending = (company: Company, person: Person, typeId: number) =>
  historyOf(company, person, typeId).some(({ status }) => status === 'Pending')

const askedHistory = ({ company, person, query }: Asking) =>
  historyOf(company, person, Number(query.NominationTypeId))

/**
 * Accepts the id as a number or a string and refuses one that is not in the person's approved
 * family, so callers get a member without checking for undefined.
 */
const memberOf = ({ company, person }: Asking, id: unknown) =>
  membersOf(company, person).find(member => member.id === Number(id)) ??
  refuse('This person is not in your family.')

function checkNominees(asking: Asking, nominees: Nominee[]) {
  const today = todayOf(asking.company)
  // Shares may mix numbers and strings: 70 and '30.00' make 100 and pass, while three shares of
  // 33.33 make 99.99 and are refused.
  if (!sum(nominees.map(({ share }) => share)).eq(100)) refuse('The shares do not total 100.')
  // Ids are made numbers first, so that 1 and '1' count as the same person.
  if (new Set(nominees.map(one => Number(one.nominationRelationID))).size < nominees.length)
    refuse('Somebody is nominated twice.')
  // The age comes from the family record, not from the date sent with the nominee. Somebody who is
  // 18 today needs no guardian. Looking up the member also refuses a nominee from outside the
  // family.
  for (const { nominationRelationID, guardianName } of nominees)
    if (ageOf(memberOf(asking, nominationRelationID).born, today) < 18 && !guardianName)
      refuse('A minor needs a guardian.')
}

/** The nominee's form, where that is the sub-section asked for. */
export function nomineeConfiguration({ person, query }: Asking) {
  // Undefined tells the caller that another sub-section was asked for.
  if (Number(query.SectionId) !== section.id) return undefined
  const entries = configured(form, person)
  // The list of nominees is itself described as a field, copied from the first entry of the form
  // and put ahead of the fields it contains.
  const list = { ...entries[0], fieldCode: 'Nominees', control: 'subsec', deleteFlag: true }
  return { fieldConfigDetails: [list, ...entries] }
}

export const microService: Answers['microService'] = {
  getNominationMaster: ({ company, person }) => ({
    nominationConfig: types.map(type => ({
      ...type,
      isActionable: !isPending(company, person, type.nominationTypeID),
    })),
  }),

  // The history runs from the latest back, so the first approved set found is the one in force,
  // even while a newer one is pending or was turned down.
  getNominationDetails: asking =>
    askedHistory(asking).find(({ status }) => status === 'Approved')?.nominees ?? refuse('No data found'),

  getNominationHistory: asking =>
    askedHistory(asking).map(({ on, ...rest }) => ({ nominatedOn: dashed(on), ...rest })),

  getNominationFamilyDetailsById(asking) {
    const { id, name, born, values } = memberOf(asking, asking.query.FamilyId)
    return {
      nominationrelationid: id,
      nameofnominee: name,
      dateofbirth: `${born}T00:00:00`,
      address: values.Address ?? null,
      otherrelation: values.OtherRelation ?? null,
    }
  },

  saveEmployeesPFNominationDetails(asking) {
    const { company, person, body } = asking
    const typeId = Number(body.nominationTypeID)
    const type = types.find(one => one.nominationTypeID === typeId) ?? refuse('There is no such nomination.')
    if (isOnlyViewer(person)) refuse('You may not change your profile.')
    checkApproverType(person, section, body.approverTypeID)
    // Pending is judged for each type apart, so a waiting Gratuity change does not hold up one for
    // Provident Fund.
    if (isPending(company, person, typeId)) refuse('An earlier change is pending for approval.')
    // isUpdatedOrNew concerns the edit and not the nominee, so it is dropped before the set is
    // stored.
    const nominees: Nominee[] = body.nominations.map(({ isUpdatedOrNew: _, ...nominee }: Nominee) => nominee)
    checkNominees(asking, nominees)

    // The nominees are stored twice: `nomination` is the full set that historyOf reads back, and
    // `nominees` is a readable version with labels, where a share of '30.00' reads "30 %".
    const request = askApproval(company, person, section, {
      description: `Nomination for ${type.description.toLowerCase()}`,
      nomination: { typeId, nominees } satisfies NominationSet,
      nominees: nominees.map(one => ({
        Name: one.nameOfNominee,
        Relation: one.nominationRelation,
        Share: `${Number(one.share)} %`,
        Guardian: one.guardianName || null,
        UploadedDocument: one.uploadedDocument ? `../../stored/${one.uploadedDocument}` : null,
      })),
    })
    // The letter needs the request's id, so it can be added only after askApproval has made the
    // request.
    request.details.letter = { StagingId: request.id, TypeOfCertificate: type.code }
    return good(null, {
      message: request.status === 'Pending' ? 'Nomination sent for approval' : 'Nomination saved',
    })
  },
}
