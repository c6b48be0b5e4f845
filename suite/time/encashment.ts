/*
 * Lets employees have earned leave paid out, and lets approvers decide on it. An encashment is
 * stored as an ordinary leave request with its own subModule, so the leave balances count its days
 * without a ledger of their own. The limit comes from the current balance and the amount from the
 * pay slip; both are worked out again when the form is submitted, and the amount is then fixed in
 * the details, from where the lists read it.
 */
import { ageOf, dayOf, startOfMonth } from '#base/days'
import type { EncashmentApplication } from '#features/time/leave/encashment/encashment.server'
import { todayOf } from '#suite/calendar'
import { type Company, type Person, personOf } from '#suite/company'
import { slipOf } from '#suite/pay/payroll'
import {
  addRequest,
  approversFor,
  decide,
  type NewRequest,
  type Request,
  requestsOf,
  waitsFor,
} from '#suite/requests'
import { type Answers, refuse } from '#suite/suite'
import { earnedLeave, leaveTypesOf } from './balances'

/**
 * The leave balances and the duty resumption compare with this same text, the first to count it as
 * earned leave, the second to skip it, so a change has to be made there too.
 */
const subModule = 'LeaveEncashment'

/**
 * The ids matter beyond this list: mostOf gives id 1 its lower limit, and any typeEncash other
 * than Y needs a sanction number.
 */
const kinds = [
  { encashTypeID: 1, typeEncash: 'Y', encashType: 'Yearly', message: null },
  {
    encashTypeID: 2,
    typeEncash: 'S',
    encashType: 'Superannuation',
    message: 'This is for leave that is left when you retire. Please keep your sanction letter at hand.',
  },
  {
    encashTypeID: 3,
    typeEncash: 'V',
    encashType: 'VRS',
    message: 'This is for those whose voluntary retirement has been sanctioned.',
  },
  {
    encashTypeID: 4,
    typeEncash: 'R',
    encashType: 'Resignation',
    message: 'This is for leave that is left when you resign. Please keep your relieving letter at hand.',
  },
]

const encashmentsOf = (company: Company) =>
  requestsOf(company).filter(request => request.subModule === subModule)

/**
 * The balance arrives as text with two decimals. Earned leave is open to everybody in leaveKinds,
 * which is why the find may be taken to succeed.
 */
const balanceOf = (company: Company, person: Person) =>
  Number(leaveTypesOf(company, person).find(({ applyFor }) => applyFor === earnedLeave)!.baLance)

/** Once a year half of the earned leave may go; at the end of a service all of it. */
const mostOf = (company: Company, person: Person, kind: string) => {
  // Half days are dropped and an overdrawn balance counts as 0. With 12.5 days left the yearly
  // kind allows 10 and the others 12.
  const balance = Math.max(0, Math.floor(balanceOf(company, person)))
  return kind === '1' ? Math.min(10, balance) : balance
}

/** As the pay slips have it: a day's leave is worth a thirtieth of the basic pay. */
function calculate(company: Company, person: Person, days: number) {
  // Takes the first line of this month's slip as the basic pay, so slipOf has to keep it in front.
  const [basic] = slipOf(person, startOfMonth(todayOf(company)))
  // Rounded once, at the end: a basic pay of 20,000 and 7 days give 4,666.67, so 4,667.
  const amount = Math.round((basic!.amount / 30) * days)
  return {
    salaries: [{ salaryDetails: basic!.name, ctcAmount: basic!.amount, amount }],
    encashmentAmount: amount,
  }
}

const monthFirst = (date: string) => `${date.slice(5, 7)}/${date.slice(8, 10)}/${date.slice(0, 4)}`

/**
 * The amount is the one stored when the request was made, so a later change of pay does not alter
 * it.
 */
const show = ({ id, applied, days = 0, status, details }: Request) => ({
  transactionID: id,
  appliedDate: monthFirst(dayOf(applied)),
  encashType: String(details.encashType),
  noOfDays: days,
  amount: Number(details.amount),
  status,
})

/**
 * Both dates are the day of application, which decides the year whose earned leave the days are
 * taken from.
 */
const encashment = (
  employee: string,
  kind: string,
  days: number,
  amount: number,
  applied: number,
): NewRequest => ({
  employee,
  module: 'LMS',
  subModule,
  applied,
  from: dayOf(applied),
  to: dayOf(applied),
  days,
  // It takes no day of the calendar.
  details: { name: 'Leave encashment', dates: [], encashType: kind, amount },
})

/**
 * Starts the store with one decided and one new request. Their dates move with the company's
 * clock, and the amounts use this month's pay even for the older one.
 */
export function requests(company: Company): NewRequest[] {
  const ago = (days: number) => company.now() - days * 86_400_000
  const yearly = (employee: string, days: number, applied: number) => {
    const { encashmentAmount } = calculate(company, personOf(company, employee), days)
    return encashment(employee, 'Yearly', days, encashmentAmount, applied)
  }
  return [
    {
      ...yearly('E1001', 6, ago(290)),
      status: 'Approved',
      approvals: 1,
      decidedBy: 'M1001',
    },
    yearly('E1004', 8, ago(2)),
  ]
}

export const microService: Answers['microService'] = {
  employeeDetails({ company, person }) {
    const yearsSince = (day: string) => `${ageOf(day, todayOf(company))} years`
    return { age: yearsSince(person.born), serviceLength: yearsSince(person.joined) }
  },
  // Turns the stored order round; map has made a new array by then, so the store itself keeps its
  // order.
  getLeaveEncashmentHistory: ({ company, person }) =>
    encashmentsOf(company)
      .filter(({ employee }) => employee === person.code)
      .map(show)
      .reverse(),
  getEncashmentTypes: () => kinds,
  getApproverDetails: ({ company, person }) =>
    company.people
      .filter(({ code }) => code === person.manager)
      .map(({ code, firstName, lastName, photo }) => ({
        approverCode: code,
        approverName: `${firstName} ${lastName}`,
        approverPhoto: photo || null,
      })),
  getLeaveBalanceDetails: ({ company, person }) => [
    { leaveType: 'Earned Leave', balance: balanceOf(company, person) },
  ],
  // The id comes from the query as text, which is why mostOf compares with '1'; getSubmit has a
  // number and converts it first.
  getMaxPLToEncash: ({ company, person, query }) => ({
    maxPLBalance: mostOf(company, person, query.encashTypeID!),
  }),
  // Shows the amount for a number of days without storing anything.
  getSalaryDetails: ({ company, person, body }) => calculate(company, person, body.noOfDays),
  getSubmit({ company, person, body }) {
    const { encashTypeID, noOfDays, sanctionNo, comment }: EncashmentApplication = body
    const kind = kinds.find(kind => kind.encashTypeID === encashTypeID)!
    if (kind.typeEncash !== 'Y' && !sanctionNo) return refuse('Please enter the number of your sanction.')
    // Checked against the balance of this moment, as it may have shrunk since the form asked for
    // its maximum.
    if (noOfDays > mostOf(company, person, `${encashTypeID}`))
      return refuse('You do not have as many days of earned leave.')
    const { encashmentAmount } = calculate(company, person, noOfDays)
    addRequest(company, {
      ...encashment(person.code, kind.encashType, noOfDays, encashmentAmount, company.now()),
      remark: comment,
      approvers: approversFor(company, person, {}),
    })
    return null
  },
  // Lists what waits for this person's decision, whoever applied, so each row needs the
  // applicant's name and photo.
  getEncashmentEmpList: ({ company, person }) =>
    encashmentsOf(company)
      .filter(request => waitsFor(request) === person.code)
      .map(request => {
        const employee = personOf(company, request.employee)
        return {
          ...show(request),
          employeeName: `${employee.firstName} ${employee.lastName}`,
          employeePhoto: employee.photo,
          isRemarkMandatory: true,
        }
      }),
  getApproveReject({ company, person, body }) {
    // Any value other than "approve" counts as a rejection.
    const status = body.approveReject === 'approve' ? 'Approved' : 'Rejected'
    decide(company, body.transactionID, { status, remark: body.remark, by: person.code })
    return null
  },
}
