/*
 * Defines the sections of a person's own details, from names and contact to bank, vehicle and
 * post, and registers them for a company. Each section is mostly data: its fields say what can be
 * entered, and its seed gives the records a person starts with. The dossier code calls the hooks:
 * `seed` on the first read, `follows` on each read, and `applied` once a change is approved.
 * `setUp` decides which sections a company gets and in which order.
 */
import { holderUnitsOf, positionHeldBy } from '#suite/career/positions/store'
import { bloodGroupOf, digitsOf, findPerson, nameOf, type Person } from '#suite/company'
import { samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import {
  field,
  isNewcomer,
  mandatory,
  marriageOf,
  type Section,
  sectionsOf,
  type Values,
} from './configuration'
import { fixedSections } from './fixedForms'
import { pictureSection } from './picture'

/**
 * Without `rowsBy` this is a single record, so one pending change locks the whole section.
 */
const personal: Section = {
  id: 114,
  tabId: 1,
  code: 'PersonalDetails',
  name: 'Personal details',
  fields: [
    mandatory(field.text('FirstName', 'First name', 'Min(2),Max(30),alpha')),
    field.text('MiddleName', 'Middle name', 'onlyalpha'),
    mandatory(field.text('LastName', 'Last name', 'Max(30),alpha')),
    field.date('ActualDateofBirth', 'Date of birth', { editFlag: false }),
    field.list('CountryofBirth', 'Country of birth'),
    field.list('StateofBirth', 'State of birth'),
    field.text('PlaceofBirth', 'Place of birth', 'Max(40),alphanumericwithspecialcharbracket'),
    field.list('BloodGroupID', 'Blood group'),
    mandatory(field.list('MaritalStatusID', 'Marital status')),
    mandatory(field.date('DateofMarriage', 'Date of marriage')),
    mandatory(field.date('DivorceDate', 'Date of divorce')),
    field.text('IdentificationMarks', 'Identification marks'),
    field.customList('ShirtSize', 'Size of uniform'),
    field.tick('IsBloodDonor', 'Blood donor'),
    field.text('BadgeSerial', 'Badge serial', { viewFlag: false }),
  ],
  // A newcomer starts with the four values above the spread only, as spreading `false` adds
  // nothing. For the others, marriageOf adds a wedding date only where it knows one.
  seed: person => [
    {
      FirstName: person.firstName,
      LastName: person.lastName,
      ActualDateofBirth: person.born,
      BadgeSerial: `B${person.code}`,
      ...(!isNewcomer(person) && {
        CountryofBirth: 'India',
        StateofBirth: 'Kerala',
        PlaceofBirth: 'Kochi',
        BloodGroupID: bloodGroupOf(person),
        ...marriageOf(person, 'MaritalStatusID'),
        ShirtSize: 'M',
        IsBloodDonor: true,
      }),
    },
  ],
  // Gets the merged record, not just the fields that were sent, so changing the last name alone
  // still passes the stored first name along.
  applied(person, { FirstName, LastName }) {
    Object.assign(person, { firstName: FirstName, lastName: LastName })
  },
}

const contact: Section = {
  id: 115,
  tabId: 1,
  code: 'ContactDetails',
  name: 'Contact details',
  fields: [
    field.text('OfficialEmail', 'Official e-mail', { editFlag: false }),
    field.text('PersonalEmail', 'Personal e-mail', 'Max(80),regex[^\\s@]+@[^\\s@]+\\.[a-zA-Z]{2,10}'),
    mandatory(field.text('MobileNo', 'Mobile number', 'length(10),numeric')),
    field.text('Extension', 'Extension', 'length(3|5),numeric'),
    field.text('WorkLocation', 'Place of work', { editFlag: false }),
  ],
  // The e-mail and the mobile number are copied once, when the record is first read.
  seed: ({ email, mobile }) => [{ OfficialEmail: email, MobileNo: mobile }],
  // Laid over the record at each read, so a new location shows without a request.
  follows: ({ location }) => ({ WorkLocation: location }),
  // Keeps the person's own number equal to the approved one. A blank number can't be sent, since
  // the field is mandatory; String() narrows the wider type of a record's values.
  applied(person, { MobileNo }) {
    person.mobile = String(MobileNo)
  },
}

/**
 * Shared by two sections. Each call builds a new object, so a change to the account in one section
 * leaves the other as it was.
 */
const salaryAccount = (person: Person): Values => ({
  PaymentMode: 'Bank transfer',
  BankID: 'Ambra Bank',
  BranchID: 'MG Road, Pune',
  AccountNo: person.code === 'E1003' ? '302144771180' : `30214477${digitsOf(person)}`,
  AccountPurpose: 'Salary',
})

/**
 * With `rowsBy`, each account is a record of its own, and a pending change locks that account
 * only.
 */
const bank: Section = {
  id: 116,
  tabId: 1,
  code: 'BankDetails',
  name: 'Bank details',
  rowsBy: 'BankID',
  approvers: 'manager and HR',
  fields: [
    mandatory(field.list('PaymentMode', 'Payment mode')),
    mandatory(field.list('BankID', 'Bank')),
    field.list('BranchID', 'Branch Name'),
    mandatory(field.text('AccountNo', 'Account number', 'Max(18),numeric')),
    mandatory(field.text('IFSCCode', 'IFSC', 'Max(11),regex^[A-Z]{4}0[A-Z0-9]{6}$')),
    field.customList('AccountPurpose', 'Purpose'),
    field.document('UploadedDocument', 'Proof of account', { viewFlag: false }),
  ],
  // The order counts: ids come from the position, so the salary account is "1" and the one for
  // claims "2".
  seed: person =>
    isNewcomer(person)
      ? []
      : [
          salaryAccount(person),
          {
            PaymentMode: 'Bank transfer',
            BankID: 'Konkan Coast Bank',
            BranchID: 'Kothrud, Pune',
            AccountNo: `5500120${digitsOf(person)}`,
            IFSCCode: 'KCBK0001204',
            AccountPurpose: 'Claims',
            UploadedDocument: 'Cancelled cheque.pdf',
          },
        ],
}

const vehicle: Section = {
  id: 117,
  tabId: 1,
  code: 'VehicleDetails',
  name: 'Vehicle',
  fields: [
    mandatory(field.list('VehicletypeId', 'Vehicle type')),
    field.text('RegistrationNumber', 'Registration number', 'Max(15),alphanumeric'),
    field.list('ReimbursementType', 'Reimbursement'),
    field.document('UploadedDocument', 'Registration certificate', { control: 'btn' }),
  ],
  seed: person =>
    isNewcomer(person)
      ? []
      : [{ VehicletypeId: 'Two-wheeler', RegistrationNumber: `MH12AB${digitsOf(person)}` }],
}

/**
 * Has neither fields nor a seed, so it holds no records and nothing in it can be requested; what
 * it shows comes from `attributes`.
 */
const organisation: Section = {
  id: 119,
  tabId: 1,
  code: 'OrgDetails',
  name: 'Organisation',
  fields: [],
  approvers: 'nobody',
  attributes({ code, department, designation, location, manager }, company) {
    // Someone without a position gets no branch, and someone whose manager isn't found gets null
    // for the manager.
    const position = positionHeldBy(company, code)
    const above = findPerson(company, manager)
    return {
      Company: company.name,
      Department: department,
      Designation: designation,
      Branch: (position && holderUnitsOf(position).Branch) ?? null,
      Location: location,
      'Reporting manager': above ? nameOf(above) : null,
      'Cost centre': null,
    }
  },
}

/**
 * Takes the fields, approvers, `rowsBy` and even the code from the bank section. Its own id is
 * what keeps the two apart, both in the stored records and in pending changes.
 */
const salary: Section = {
  ...bank,
  id: 120,
  tabId: 118,
  name: 'Salary account',
  seed: person => [salaryAccount(person)],
}

/**
 * Appends to the company's list, so a second call for the same company would show the sections
 * twice.
 */
export const setUp: Answers['setUp'] = company => {
  const own = company.code === 'NEXT' ? fixedSections : [personal, contact, bank, vehicle, organisation]
  // The tab of the salary section, 118, exists for AMBRA alone, hence the same condition here.
  sectionsOf(company).push(...own, pictureSection(company), ...(company.code === 'AMBRA' ? [salary] : []))
}

export const files = samples('Cancelled cheque.pdf')
