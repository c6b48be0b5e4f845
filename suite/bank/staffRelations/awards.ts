/*
 * Lets administrators handle long-service awards: list them, ask for more time, and close one with
 * the items bought. Awards are made once for each company from the staff names and then changed in
 * place, from Initiated through Acknowledged to Closed. All lookups start from handledBy, which
 * gives other people an empty list. Acknowledging also serves calls for explanation, which are
 * looked up first.
 */
import { addDays, addMonths, startOfMonth } from '#base/days'
import { todayOf } from '#suite/calendar'
import { isAdmin, nameOf, personOf } from '#suite/company'
import { atMidnight } from '#suite/sent'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { amount } from '#ui/money'
import { callToAcknowledge } from './calls'
import {
  askForTime,
  type CaseFile,
  daysAgo,
  decideOnTime,
  decline,
  fileIn,
  isFound,
  mustBeAnswerable,
  nextRequestNo,
  noRecord,
  onePage,
  type Timed,
} from './cases'

/**
 * Ids count from 1 in list order, so the tablet computer is 4. A new item belongs at the end, or
 * stored ids change their meaning.
 */
const items = ['Wrist watch', 'Silver salver', 'Travel bag', 'Tablet computer'].map((itemName, at) => ({
  itemId: at + 1,
  itemName,
}))

const states = [
  { stateName: 'Maharashtra', gstin: '27AAAAA0000A1Z5' },
  { stateName: 'Karnataka', gstin: '29AAAAA0000A1Z1' },
  { stateName: 'Tamil Nadu', gstin: '33AAAAA0000A1Z9' },
]

/**
 * Percentages; a reply with any other value is declined.
 */
const slabs = [0, 3, 5, 12, 18, 28]

/**
 * The keys are the values that the listing compares with query.Month, and their order sets how
 * many months ahead the award days lie.
 */
const staff = {
  currentMonth: [
    'Vasant Apte',
    'Shobha Rane',
    'Mohan Pai',
    'Geeta Sathe',
    'Prakash Naik',
    'Leela Varma',
    'Ashok Bose',
    'Nirmala Das',
    'Harish Gill',
    'Padma Shenoy',
    'Dilip Sen',
    'Rekha Tambe',
  ],
  nextMonth: ['Kiran Wagh', 'Sudha Hegde', 'Yusuf Merchant'],
}

interface Award extends Timed {
  month: string
  code: string
  name: string
  /**
   * Null where no award day is known; the designation, branch and dates shown for the employee are
   * then null as well.
   */
  awardDay: string | null
  items: object[]
  reply?: string
  attachment?: CaseFile
}

/**
 * Codes and days come from the positions. Mohan Pai, third in the first list, gets J2003, and
 * Kiran Wagh, first in the second, J2101. Days lie two apart: the twelfth name falls 22 days after
 * the first of the month. The expiry date is ten days ahead.
 */
const awardsOf = kept(company =>
  Object.entries(staff).flatMap(([month, names], monthsLater) =>
    names.map(
      (name, at): Award => ({
        requestNo: nextRequestNo(company),
        month,
        code: `J${2001 + monthsLater * 100 + at}`,
        name,
        awardDay: name === 'Mohan Pai' ? null : addDays(startOfMonth(todayOf(company), monthsLater), at * 2),
        status: 'Initiated',
        createdDate: daysAgo(company, 5),
        expiryDate: daysAgo(company, -10),
        extensionRequests: [],
        items: [],
      }),
    ),
  ),
)

/**
 * The one check of rights for awards. For anyone but an administrator the empty list makes every
 * lookup fail as if the award did not exist.
 */
const handledBy = ({ company, person }: Asking) => (isAdmin(person) ? awardsOf(company) : [])

/**
 * The number comes from the body when it has one, otherwise from the query, so reading and
 * changing share this lookup.
 */
const findAward = (asking: Asking) =>
  handledBy(asking).find(
    ({ requestNo }) => requestNo === Number(asking.body?.requestNo ?? asking.query.RequestNo),
  )

const awardOf = (asking: Asking) => findAward(asking) ?? decline('This is not your request.')

/** The closed listing has other names for the same things. */
function rowOf({ requestNo, status, name, code, awardDay, extensionRequests }: Award) {
  // The latest extension counts; an award without one gives null.
  const extended = extensionRequests.at(-1)?.expairyDate ?? null
  const row = { requestNo, status, photo: null, awardDate: atMidnight(awardDay) }
  return status === 'Closed'
    ? { ...row, initiatorName: name, empId: code, extendedReqDate: extended }
    : { ...row, fullName: name, employeeCode: code, extendedDate: extended }
}

/**
 * The values arrive as texts. Item and state must be in the lists above, and the result carries
 * the listed entries rather than what was sent.
 */
function boughtItem({ itemId, gstin, gstSlab, price, gstAmount }: Record<string, string>) {
  const item = items.find(one => one.itemId === Number(itemId))
  const state = states.find(one => one.gstin === gstin)
  if (!item || !state || !slabs.includes(Number(gstSlab))) decline('An item, a state or a slab is unknown.')
  // The tax must match as text with two decimals: a price of 1000 at 18 gives '180.00', so '180'
  // is declined. The reckoning uses the amount type, not plain numbers, to avoid rounding errors.
  if (amount(price)?.times(gstSlab!).div(100).toFixed(2) !== gstAmount)
    decline('The GST does not fit the price.')
  return { ...item, ...state, gstSlab: Number(gstSlab), price: Number(price) }
}

export const microService: Answers['microService'] = {
  getItemListForSJAM: () => items,
  getStateAndGSTINList: () => states,
  getGSTSlabListForSJAM: () => slabs.map(gstSlab => ({ gstSlab })),

  getRequestListForSJAM(asking) {
    const { query } = asking
    // The type closedReq gives the closed awards, any other type those still open.
    const awards = handledBy(asking)
      .filter(
        ({ month, status }) =>
          month === query.Month && (status === 'Closed') === (query.Type === 'closedReq'),
      )
      .filter(({ name, code, requestNo }) => isFound(query.SearchFilter, name, code, requestNo))
    // Emptiness is judged before paging, so noRecord stands for no hits at all, not for a page
    // past the end.
    return awards.length ? { response: onePage(awards, query).map(rowOf) } : noRecord()
  },

  getEmployeeDetailsByEmpCodeForSJAM(asking) {
    // Found by employee code here, not by request number. The joining date is reckoned as 25 years
    // before the award day: 2025-03-01 gives 2000-03-01.
    const { name, code, awardDay } =
      handledBy(asking).find(one => one.code === asking.query.EmpCode) ?? noRecord()
    const approver = personOf(asking.company, 'M1001')
    return {
      getEmployeeDetailsByEmpCodeForSJAM: {
        photo: null,
        fullName: name,
        employeeCode: code,
        designation: awardDay && 'Senior Associate',
        branch: awardDay && 'Pune Main',
        awardDate: atMidnight(awardDay),
        eD_DOJ: atMidnight(awardDay && addMonths(awardDay, -25 * 12)),
      },
      getApproverDetailsForSJAM: {
        fullName: nameOf(approver),
        empCode: approver.code,
        photo: null,
        designation: approver.designation,
      },
    }
  },

  getRequestDetailsForSJAM: asking => findAward(asking) ?? noRecord(),

  /** Calls and awards read its words in different places. */
  updateAcknowledgeRequest(asking) {
    // Both kinds draw their numbers from nextRequestNo. A call is found if the asker is its
    // employee; otherwise the number is tried as an award.
    const request = callToAcknowledge(asking) ?? findAward(asking)
    const refusal = 'This request does not wait for your acknowledgement.'
    // A missing request has no status, so it is refused here together with one already
    // acknowledged.
    if (request?.status !== 'Initiated') return refuse(refusal, 0, { message: refusal })
    request.status = 'Acknowledged'
    const message = 'Request acknowledged'
    return good({ message }, { message })
  },

  submitExtensionRequestForSJAM(asking) {
    const award = awardOf(asking)
    // The request is entered and granted in one go, so nobody has to decide on it. The order
    // matters, as the decision concerns the request just entered.
    askForTime(award, asking.body)
    decideOnTime(award, 'Extension Request Approved')
    return { message: 'Extension granted' }
  },

  submitReplyForSJAM(asking) {
    const award = awardOf(asking)
    const { body } = asking
    mustBeAnswerable(award)
    if (!body.items.length) decline('The reply needs an item.')
    // The new values are worked out before any is assigned, so an item that boughtItem declines
    // leaves the award open and unchanged.
    Object.assign(award, {
      items: body.items.map(boughtItem),
      reply: body.reply,
      attachment: fileIn(asking),
      status: 'Closed',
    })
    return { message: 'The award is closed' }
  },
}
