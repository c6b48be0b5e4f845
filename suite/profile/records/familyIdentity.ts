/*
 * Keeps the identity documents of family members: it registers their section and lists, gives out
 * the records and saves changes to them. Each record is tied to an approved member from membersOf.
 * A save passes through the looser section `sent` to be read, then gets the member's name and
 * deciphered number before it becomes a request on `identities`.
 */
import deployment from '#deployment'
import type { Company } from '#suite/company'
import { type Answers, good, refuse } from '#suite/suite'
import { field, mandatory, type Section, sectionsOf, type Values } from '../configuration'
import { checkApproverType, isActionable, readKeyValue, requestChange, withAdded } from '../dossier'
import { coded, idOf, mastersOf, ownMastersOf } from '../masters'
import { membersOf } from './family'

/** A record keeps its member's name under `FamilyID`, for the approver, and the id under `MemberId`. */
const identities: Section = {
  id: 255,
  tabId: 5,
  code: 'FamilyMemberIdentityDetails',
  name: 'Identity Details',
  rowsBy: 'FamilyID',
  fields: [
    mandatory(field.list('FamilyID', 'Family member')),
    mandatory(field.list('IdentityType', 'Identity type')),
    mandatory(field.text('Number', 'Number', 'Max(20),alphanumeric')),
    mandatory(field.date('DateOfExpiry', 'Date of expiry')),
    field.document('UploadedDocument', 'Copy of the document'),
    field.tick('IsOriginalSeen', 'I have seen the original'),
  ],
  // The MemberId values refer to the seeded family of the same person, where Vivek comes first and
  // Radha second, so the two seeds must change together.
  seed: ({ code }): Values[] =>
    code === 'E1001'
      ? [
          {
            MemberId: '1',
            FamilyID: 'Vivek Nair',
            IdentityType: 'Passport',
            Number: 'N4471902',
            DateOfExpiry: '2031-08-19',
            IsOriginalSeen: true,
          },
          { MemberId: '2', FamilyID: 'Radha Nair', IdentityType: 'Aadhaar', Number: '482910375566' },
        ]
      : [],
}

/** As a save is read: the member comes by id, and only a passport expires. */
const sent: Section = {
  ...identities,
  fields: identities.fields.map(one => ({
    ...one,
    control: one.fieldCode === 'FamilyID' ? 'txt' : one.control,
    mandatoryFlag: one.mandatoryFlag && !one.isDateControl,
  })),
}

export function setUpIdentities(company: Company) {
  sectionsOf(company).push(identities)
  mastersOf(company).IdentityType = coded('Passport', 'Aadhaar', 'PAN', 'Voter card')
  // This list differs from person to person, so it is worked out on each request from the approved
  // family instead of being stored.
  ownMastersOf(company).GetFamilyID = person =>
    membersOf(company, person).map(({ id, name }) => ({ id, description: name }))
}

export const microService: Answers['microService'] = {
  getFamilyMemberIdentityDetails: ({ company, person }) => ({
    familyIdentityDetails: withAdded(company, person, identities).map(({ id, values }) => ({
      id: Number(id),
      isActionable: isActionable(company, person, identities, id),
      familyID: Number(values.MemberId),
      identityType: idOf(company, 'IdentityType', values.IdentityType),
      number: values.Number,
      dateOfExpiry: values.DateOfExpiry ? `${values.DateOfExpiry}T00:00:00` : null,
      uploadedDocument: values.UploadedDocument ?? null,
      isOriginalSeen: values.IsOriginalSeen ?? null,
    })),
    familyIdentityValidations: [
      { code: 'PASSPORT', fieldValidation: 'Min(8),Max(8),alphanumeric' },
      { code: 'AADHAAR', fieldValidation: 'Min(12),Max(12),numeric' },
      { code: 'PAN', fieldValidation: 'Max(10),regex[A-Z]{5}\\d{4}[A-Z]' },
    ],
  }),

  saveFamilyIdentityDetails({ company, person, body, decrypt }) {
    checkApproverType(person, identities, body.approverTypeID)
    const read = readKeyValue(company, person, sent, body.keyValue)
    // The id was read as text, so the member's numeric id is turned into a string for the
    // comparison. The search covers the person's own family, which keeps a record from being tied
    // to somebody else's relative.
    const member =
      membersOf(company, person).find(({ id }) => String(id) === read.FamilyID) ??
      refuse('This person is not in your family.')
    // The spread has to come first: FamilyID arrives as an id and is replaced by the name, and the
    // enciphered Number by its plain form.
    const values = {
      ...read,
      MemberId: String(member.id),
      FamilyID: member.name,
      Number: decrypt(String(read.Number), deployment.keys.aesKey),
    }
    const waits = requestChange(company, person, identities, { id: body.id, values })
    return good(null, { message: waits ? 'Details sent for approval' : 'Details successfully updated' })
  },
}
