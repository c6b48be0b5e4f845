/*
 * Serves the records of new employees who wait for approval, tab by tab, to the people who have to
 * approve them. The requests made here enter the company's common list, and each carries the id of
 * its record in its details. Every answer goes through asked, which follows that id back from the
 * query to the request and the record, and stops anybody who is not an approver. The tabs then
 * decide which part of the record is shown and how its fields are laid out.
 */
import { dayOf } from '#base/days'
import { type Company, personOf } from '#suite/company'
import { type NewRequest, requestsOf } from '#suite/requests'
import { type Answers, type Asking, HttpError } from '#suite/suite'

/**
 * Keys in `values` must match the field keys in the tabs, which pick them out by name.
 */
interface Staging {
  values: Record<string, unknown>
  attributes: Record<string, string | null>
  /** A month's amounts, in whole rupees. */
  salary?: Record<string, number>
}

/**
 * The values keep the mixed forms the reader has to cope with: dates of birth have the month
 * first, as 11/23/2004 shows, dates of joining are ISO, and an empty field is either null or an
 * empty text.
 */
const stagings: Record<string, Staging> = {
  5101: {
    values: {
      FirstName: 'Tanvi',
      MiddleName: null,
      LastName: 'Kapoor',
      DateOfBirth: '03/04/1998 12:00:00 AM',
      DateOfMarriage: null,
      PersonalEmail: 'tanvi.kapoor@mail.example',
      DateOfJoining: '2027-01-11T00:00:00',
      NoticeDays: 0,
      IsOnProbation: true,
      IsRehire: false,
      Password: 'Welcome1',
      HasSalary: true,
    },
    attributes: {
      Department: 'Quality',
      Designation: 'Quality Analyst',
      'Cost Centre': 'Weaving',
      'Sub Unit': null,
    },
    salary: {
      Basic: 28_000,
      'House rent allowance': 11_200,
      'Special allowance': 6800,
      'Gross salary': 46_000,
      'Provident fund': 3360,
    },
  },
  5102: {
    values: {
      FirstName: 'Omkar',
      MiddleName: 'D',
      LastName: 'Sawant',
      DateOfBirth: '11/23/2004 12:00:00 AM',
      DateOfMarriage: '',
      PersonalEmail: '',
      DateOfJoining: '2027-01-04T00:00:00',
      NoticeDays: 15,
      IsOnProbation: false,
      IsRehire: false,
      Password: null,
      HasSalary: false,
    },
    attributes: {
      Department: 'Production',
      Designation: 'Apprentice',
      'Cost Centre': null,
      'Sub Unit': null,
    },
  },
}

type Field = [key: string, name: string, control?: string]

/**
 * The place in this list is the tab's id, counted from 1, so a new tab in the middle shifts those
 * after it. A tab without fields shows the record's attributes.
 */
const tabs: [code: string, name: string, fields?: Field[]][] = [
  [
    'Personal',
    'Personal',
    [
      ['FirstName', 'First name'],
      ['MiddleName', 'Middle name'],
      ['LastName', 'Last name'],
      ['DateOfBirth', 'Date of birth', 'Date'],
      ['DateOfMarriage', 'Date of marriage', 'Date'],
      ['PersonalEmail', 'Personal e-mail'],
    ],
  ],
  [
    'Official',
    'Employment',
    [
      ['DateOfJoining', 'Date of joining', 'Date'],
      ['NoticeDays', 'Days of notice'],
      ['IsOnProbation', 'On probation', 'CheckBox'],
      ['IsRehire', 'Hired again', 'CheckBox'],
      ['Password', 'First password', 'Password'],
    ],
  ],
  ['Attributes', 'Attributes'],
  ['Salary', 'Salary', [['HasSalary', 'Salary is set', 'Radio']]],
]

/**
 * Object.entries gives the ids as texts, which is what the query is compared with in asked.
 */
export const requests = (company: Company): NewRequest[] =>
  Object.entries(stagings).map(([requestId, { values }], index) => {
    // The first record was applied for nine days ago, the second ten.
    const applied = company.now() - (9 + index) * 86_400_000
    return {
      employee: 'H1001',
      approvers: ['M1001'],
      module: 'EC',
      subModule: 'EmployeeCreation',
      applied,
      from: dayOf(applied),
      to: dayOf(applied),
      details: { requestId, description: `New employee: ${values.FirstName} ${values.LastName}` },
    }
  })

/** Only its approvers read a record: the cookie says who asks, not the query. */
function asked({ company, person, query }: Asking) {
  const request = requestsOf(company).find(
    ({ module, details }) => module === 'EC' && details.requestId === query.ECStagingId,
  )
  const staging = stagings[query.ECStagingId]
  // An unknown id and somebody else's request get the same answer.
  if (!staging || !request?.approvers.includes(person.code)) throw new HttpError(403, 'Not your request')
  return { ...staging, approvers: request.approvers }
}

/**
 * A field that names no control is shown as 'Text'.
 */
const configuration = (fields: Field[]) =>
  fields.map(([FieldKey, FieldName, ControlType = 'Text']) => ({ FieldKey, FieldName, ControlType }))

export const portal: Answers['portal'] = {
  'employeeCreation/StagingTabsMobile': asking => ({
    Table: tabs.map(([TabCode, TabName], index) => ({ TabID: index + 1, TabCode, TabName })),
    Table1: asked(asking).approvers.map(code => {
      // An empty photo is sent as null.
      const { firstName, lastName, photo } = personOf(asking.company, code)
      return { FirstName: firstName, LastName: lastName, EmployeePhoto: photo || null, ApproverEmpcode: code }
    }),
  }),

  'employeeCreation/FieldDetailsMobile'(asking) {
    // Comes before the check of the tab, so a stranger gets the 403 whatever tab is named.
    const { values, attributes } = asked(asking)
    const { Role, TabID, TabCode } = asking.query
    // TabID 2 is 'Official' and has to come with that TabCode; with 'Personal' it is refused.
    const [code, , fields] = tabs[Number(TabID) - 1] ?? []
    if (Role !== 'Setup Role' || code !== TabCode) throw new HttpError(400, 'No such tab for this role')
    // One row holds all values of the tab, keyed by field.
    if (fields)
      return {
        Table: configuration(fields),
        Table1: [Object.fromEntries(fields.map(([key]) => [key, values[key]]))],
      }
    // Attributes come as one row each instead. 'Cost Centre' gets the key CostCentre and keeps its
    // spaces in the name and in the row's description.
    return {
      Table: configuration(Object.keys(attributes).map(name => [name.replaceAll(' ', ''), name])),
      Table1: Object.entries(attributes).map(([name, unit]) => ({
        AttributeTypeDescription: name,
        AttributeTypeUnitDescription: unit,
      })),
    }
  },

  'employeeCreation/ShowSalaryBreakup': asking => ({
    Table: Object.entries(asked(asking).salary ?? {}).map(([Component, month]) => ({
      Component,
      Monthly: `${month}.00`,
      Yearly: `${month * 12}.00`,
    })),
  }),
}
