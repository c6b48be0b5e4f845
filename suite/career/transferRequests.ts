/*
 * Lets a manager ask for the transfer of an employee and carries it out once approved. The form is
 * filled from attributeRows, periodOf and the tables of actions and initiators;
 * saveTransferRequest checks against the same sources, so what is offered and what is accepted
 * agree. The request keeps everything under details.transfer, where the handler in decided finds
 * it again. On approval that handler sends the letter and writes the new units into the employee's
 * position.
 */
import { addDays, isDay, writeDay } from '#base/days'
import type { getTransferRequest } from '#features/career/transferRequests/approval/approval.server'
import type {
  TransferRequest,
  TransferRequestQuestion,
} from '#features/career/transferRequests/transferRequests.server'
import { type Id, isSameId } from '#server/read'
import { dashed, dayInWords, todayOf } from '#suite/calendar'
import {
  type Company,
  findPerson,
  nameOf,
  type Person,
  personInCare,
  personOf,
  reportsOf,
} from '#suite/company'
import { keepFile } from '#suite/files'
import { sendLetter } from '#suite/profile/documents'
import { addRequest, type Request, requestsOf } from '#suite/requests'
import { type Answers, type Asking, refuse } from '#suite/suite'
import type { SentFor } from '#suite/wanted'
import { changeFrom, holderUnitsOf, positionHeldBy, updateHolder } from './positions/store'
import {
  changedUnits,
  type TypeName,
  typeIds,
  typeNames,
  type Units,
  unitId,
  unitsOfType,
} from './positions/units'

/** What each action may change. */
const actions: Record<string, { name: string; types: TypeName[]; hasNoApprover?: boolean }> = {
  1: { name: 'Change of place', types: ['Location', 'State', 'Circle', 'Branch'] },
  2: { name: 'Change of role', types: ['Department', 'Designation', 'Grade'] },
  3: { name: 'Secondment', types: ['Department', 'Location', 'State'], hasNoApprover: true },
}

/** Only a bank has circles and branches. */
const isKnown = ({ code }: Company, type: TypeName) => code === 'AMBRA' || !/^(Circle|Branch)$/.test(type)

/**
 * The keys are the ids that the form sends back; askedAbout refuses others.
 */
const initiators: Record<string, string> = { 1: 'Management', 2: 'Employee' }

/**
 * LetterPath is what a request for the letter is matched by, and LetterId picks the letter on
 * approval, so both must stay unique.
 */
export const letters = [
  { LetterId: 2, LetterName: 'Transfer order', LetterPath: 'Transfer order.pdf' },
  { LetterId: 3, LetterName: 'Transfer order with relocation', LetterPath: 'Relocation order.pdf' },
]

const dayFirst = (day: string) => writeDay(day, 'DD/MM/YYYY')

/**
 * Both ends are allowed: on 30 June the effective date may lie between 15 June and 28 September.
 */
const periodOf = (company: Company) =>
  [addDays(todayOf(company), -15), addDays(todayOf(company), 90)] as const

export const personRow = (person: Person) => ({
  Employee: nameOf(person),
  employeeCode: person.code,
  Designation: person.designation,
  EmployeePhoto: person.photo || null,
})

/**
 * Someone without a position has no units, so their rows are empty and each current unit shows as
 * null.
 */
function unitsOf(company: Company, { code }: Person): Units {
  const position = positionHeldBy(company, code)
  return position ? holderUnitsOf(position) : {}
}

function attributeRows(company: Company, person: Person) {
  const units = unitsOf(company, person)
  return typeNames
    .filter(type => units[type] && isKnown(company, type))
    .map(type => ({ ATTRIBUTETYPE: type, ATTRIBUTEUNITTYPE: units[type] }))
}

/**
 * Only a pending transfer blocks a new one; a decided one doesn't.
 */
const isUnderWay = (company: Company, { code }: Person) =>
  requestsOf(company).some(
    ({ employee, module, status }) => employee === code && module === 'transfer' && status === 'Pending',
  )

/**
 * Turns the ids that were sent into an employee, an action and an initiator, or refuses. The
 * action is copied with its types narrowed to those the company knows, so the shared table stays
 * as it is.
 */
function askedAbout({ company, person, body }: Asking) {
  const { ActionId, EmpCode, InitiatedId }: TransferRequestQuestion = body
  const action = actions[ActionId] ?? refuse('This action does not exist.')
  return {
    employee: personInCare(company, person, EmpCode),
    action: { ...action, types: action.types.filter(type => isKnown(company, type)) },
    initiator: initiators[InitiatedId] ?? refuse('This initiator does not exist.'),
  }
}

/** The manager of whoever asks. */
function approverOf(asking: Asking) {
  // An action marked hasNoApprover gives false here and ends in the refusal, the same as an asker
  // whose manager isn't found. As saving needs an approver as well, a Secondment cannot be filed.
  const approver =
    !askedAbout(asking).action.hasNoApprover && findPerson(asking.company, asking.person.manager)
  return approver || refuse('No approver is set up for this action.')
}

function saveTransferRequest(asking: Asking) {
  const { company, person } = asking
  const sent: TransferRequest = asking.body
  const { employee, action, initiator } = askedAbout(asking)
  const [first, last] = periodOf(company)
  if (employee === person) refuse('You cannot ask for your own transfer.')
  if (isUnderWay(company, employee)) refuse('A transfer of this employee waits for its decision.')
  // isDay goes first because the limits are compared as text.
  if (!isDay(sent.EffectiveDate) || sent.EffectiveDate < first || sent.EffectiveDate > last)
    refuse('The effective date is not allowed.')
  const before = unitsOf(company, employee)
  const after = changedUnits(company, before, sent.Attributes)
  // Counts only the types that this action may change and whose unit really differs. Units sent
  // for other types are dropped, and sending just the current ones is refused as an empty form.
  const changed = action.types.filter(type => after[type] !== before[type])
  if (!changed.length || !sent.Reason) refuse('Please enter all mandatory fields.')
  const move = { EmployeeName: nameOf(employee), InitiatedBy: nameOf(person) }
  // Both names are copied into the rows as they are today. A letter id that is missing or not a
  // number becomes null, and decisionRemark stays null until the decision fills it in.
  const transfer: SentFor<typeof getTransferRequest> = {
    action: action.name,
    initiator,
    effectiveDate: dayFirst(sent.EffectiveDate),
    reason: sent.Reason,
    decisionRemark: null,
    applicableLetterId: Number(sent.LetterId) || null,
    attributes: changed.map(type => ({
      ...move,
      Attribute: type,
      CurrentAttribute: before[type] ?? null,
      RecommendedAttribute: after[type],
    })),
    letters,
    attachments: sent.Files,
    history: [{ ...move, CreatedDate: dayFirst(todayOf(company)), Remark: sent.Reason }],
  }
  // approverOf may still refuse at this point; it is worked out before addRequest is called, so
  // nothing is stored then. The transfer takes effect on one day, hence from and to are the same.
  addRequest(company, {
    employee: employee.code,
    askedBy: person.code,
    module: 'transfer',
    subModule: 'Transfer',
    applied: company.now(),
    from: sent.EffectiveDate,
    to: sent.EffectiveDate,
    approvers: [approverOf(asking).code],
    details: {
      description: `${action.name} to ${changed.map(type => after[type]).join(', ')}, from ${dayInWords(sent.EffectiveDate)}`,
      transfer,
    },
  })
  return { Message: 'The transfer request has been sent for approval.' }
}

export const core: Answers['core'] = {
  getTransferReportees: ({ company, person }) => ({
    TransferAccess: person.roles.includes('manager') ? 'True' : 'False',
    Table1: reportsOf(company, person).map(personRow),
  }),

  getDataViewType: ({ company, person, body }) => ({
    DO: { Response: [attributeRows(company, personInCare(company, person, body.EMPLOYEECODE))] },
  }),

  // InTrans is 1 while a transfer is pending and 0 otherwise, by the same test with which saving
  // refuses a second one.
  getEmployeeInfoAndAttrs({ company, person, body }) {
    const employee = personInCare(company, person, body.EmployeeCode)
    const [MinDate, MaxDate] = periodOf(company).map(dayFirst)
    return {
      MinDate,
      MaxDate,
      InTrans: Number(isUnderWay(company, employee)),
      Table1: attributeRows(company, employee),
      Table2: Object.entries(actions).map(([id, { name }]) => ({ ActionId: Number(id), ActionName: name })),
      Table3: Object.entries(initiators).map(([id, name]) => ({
        InitiatedId: Number(id),
        InitiatedBy: name,
      })),
    }
  },

  getSubEmployee({ company, person, body }) {
    const team = reportsOf(company, personInCare(company, person, body.EmployeeCode))
    return team.length ? { Table1: team.map(personRow) } : refuse('No data found')
  },

  getTransferApprover: asking => ({ Table1: [personRow(approverOf(asking))], Table2: letters }),

  // Table1 has the current unit for each type and Table2 the units to choose from; AttributeTypeId
  // ties the two together.
  getArrributeWithUnitType(asking) {
    const { company } = asking
    const { employee, action } = askedAbout(asking)
    const units = unitsOf(company, employee)
    return {
      Table1: action.types.map(type => ({
        AttributeTypeId: typeIds[type],
        AttributeType: type,
        CurrentUnitId: unitId(company, type, units[type]),
        CurrentUnit: units[type] ?? null,
      })),
      Table2: action.types.flatMap(type =>
        unitsOfType(company, type).map(({ id, name }) => ({
          AttributeTypeId: typeIds[type],
          UnitId: id,
          Unit: name,
        })),
      ),
    }
  },

  // Takes the files under whatever names they were sent and skips the text parts. FileName is the
  // employee's own name for the file, StoredName the one it is kept under.
  uploadTransferFiles: ({ suite, body }) => ({
    Table1: Object.values(body)
      .filter(part => part instanceof File)
      .map(file => ({ FileName: file.name, StoredName: keepFile(suite, file) })),
  }),

  saveTransferRequest,
}

/**
 * Both are optional because a row may lack a recommended unit, as the one for the reporting
 * manager does.
 */
interface Moved {
  attributes: Partial<Record<'Attribute' | 'RecommendedAttribute', string>>[]
}

/**
 * Words a letter line by line, for the preview and for the one that is sent, so that both read the
 * same. Attributes without a new unit are left out.
 */
export function transferInWords(
  company: Company,
  { employee, from, details }: Pick<Request, 'employee' | 'from' | 'details'>,
  { LetterId }: (typeof letters)[number],
) {
  const { attributes } = details.transfer as Moved
  return [
    `${nameOf(personOf(company, employee))}, employee ${employee}, is transferred from ${dashed(from)}.`,
    ...attributes.flatMap(({ Attribute, RecommendedAttribute: to }) => (to ? `${Attribute}: ${to}` : [])),
    LetterId === 3 ? 'The company pays for the move of the household.' : 'Pay and grade stay as they are.',
  ]
}

export const decided: Answers['decided'] = {
  'transfer/Transfer'(company, { status, employee, from, details, decisionRemark }) {
    const transfer = details.transfer as {
      attributes: Record<'Attribute' | 'RecommendedAttribute', string>[]
      applicableLetterId?: Id
      decisionRemark?: string
    }
    // Written before the status is looked at, so that a rejection keeps its remark too.
    transfer.decisionRemark = decisionRemark
    if (status !== 'Approved') return
    // The letter chosen with the decision outranks the one asked for. An id that is not in the
    // list, such as 1 for 'No letter', sends none.
    const chosen = (details.letterId ?? transfer.applicableLetterId) as Id
    const letter = letters.find(({ LetterId }) => isSameId(LetterId, chosen))
    if (letter)
      sendLetter(
        company,
        employee,
        letter.LetterName,
        transferInWords(company, { employee, from, details }, letter),
      )
    // The position is looked up inside the callback, so the change applies to the one held when it
    // runs, and to none if the employee has no position by then.
    changeFrom(company, from, day => {
      const position = positionHeldBy(company, employee)
      if (!position) return
      // Rows such as 'Reporting manager' are no unit types and must not end up among the
      // position's own units.
      for (const { Attribute, RecommendedAttribute } of transfer.attributes)
        if (Attribute in typeIds) position.own[Attribute as TypeName] = RecommendedAttribute
      updateHolder(company, position, day)
    })
  },
}
