/*
 * Answers the app's travel calls for the demo company, and builds its sample trips. A sent form
 * goes through read, which turns its XML rows into legs, texts and costs, or refuses it; save then
 * stores the result. Submitting takes two calls: submitTravelRequest checks the form and hands out
 * an id, and saveSubmittedTravelRequest takes that id back and has the form checked again before
 * it is stored. Calls about one stored trip go through own, which keeps them to the asker's trips.
 * What travel adds to a request sits in its details, read through detailsOf.
 */
import { addDays, daysBetween, writeDay } from '#base/days'
import type { RequestBody } from '#features/travel/form/dataSets'
import type { StoredLeg } from '#features/travel/travel.server'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import { readDataSet } from '#suite/claims/dataSet'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import { addRequest, decide, findRequest, type NewRequest, type Request, requestsOf } from '#suite/requests'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { currencyNamed, money, sum } from '#ui/money'
import { cars, currencies, hotels } from './form'

/** What the travel service keeps beside a request. */
interface Details {
  description: string
  itinerary: StoredLeg[]
  info: {
    purpose?: string | null
    project?: string
    advance?: string
    stay?: string
    cab?: string
    sponsor?: string
  }
  /** A colleague's code, or the name of somebody outside; missing where the employee travels. */
  traveller?: string
  travellerName?: string
  /**
   * Set by closeTRF. The status stays Approved, so isListed has to look here as well.
   */
  isClosed?: boolean
  hasNoDocument?: boolean
}

/**
 * A cast without a check, so it may be given travel requests alone; tripsOf and own see to that.
 */
const detailsOf = ({ details }: Request) => details as unknown as Details

const tripsOf = (company: Company) => requestsOf(company).filter(({ module }) => module === 'travel')

/**
 * The dates are asserted, not checked: the itinerary needs a leg, with a date on the first and, if
 * `to` is left out, on the last.
 */
const trip = (
  employee: string,
  applied: number,
  details: Details,
  to = details.itinerary.at(-1)!.date!,
): NewRequest => ({
  employee,
  module: 'travel',
  subModule: 'Travel',
  applied,
  from: details.itinerary[0]!.date!,
  to,
  details: { ...details },
})

export function requests(company: Company): NewRequest[] {
  const sample = (
    to: string,
    inDays: number,
    purpose: string | null,
    status: Request['status'],
    more = {},
  ) => {
    const start = addDays(todayOf(company), inDays)
    const itinerary = [
      { from: 'Pune', to, date: start, mode: 'Air' },
      { from: to, to: 'Pune', date: addDays(start, 2), mode: 'Air' },
    ]
    // Applied six days before the start of a past trip, or six days before now for a coming one:
    // -30 gives 36 days ago, 60 gives 6 days ago.
    const applied = company.now() + (Math.min(inDays, 0) - 6) * 86_400_000
    const details = { description: `Trip to ${to}`, itinerary, info: { purpose }, ...more }
    const decisionRemark = status === 'Rejected' ? 'The visit can wait until April.' : undefined
    return {
      ...trip('E1001', applied, details),
      status,
      approvals: status === 'Approved' ? 1 : 0,
      decisionRemark,
    }
  }
  return [
    sample('Ahmedabad', -30, 'Audit of the dye supplier', 'Approved'),
    sample('Kolkata', -12, null, 'Rejected'),
    sample('Chennai', 60, 'Textile machinery fair', 'Approved', { hasNoDocument: true }),
    sample('Indore', 75, 'Trial run of the new looms', 'Pending'),
  ]
}

const dayIn = (text?: string) => day('DD/MM/YYYY')(text)

type Row = Record<string, string>

/**
 * Choices count from 1, so "2" takes the second currency. A missing or unknown choice finds
 * nothing in the list and falls back to the first.
 */
const currencyIn = (choice?: string) => currencies[Number(choice) - 1] ?? currencies[0]!

/** An amount with its tax, in the currency that was chosen for it. */
const costOf = (row: Row, of: 'Ticket' | 'ReturnTicket' | 'Stay') => ({
  currency: currencyIn(row[`${of}CurrencyType`]),
  total: sum([row[`${of}Amount`], row[`${of}Tax`]]),
})

const cabCost = ({ CurrencyType, Amount }: Row) => ({
  currency: currencyIn(CurrencyType),
  total: sum([Amount]),
})

type Cost = ReturnType<typeof costOf>

/**
 * Empty for a zero total, so that the callers' filter(Boolean) drops it instead of writing a zero
 * amount.
 */
const costText = ({ currency, total }: Cost) => (total.gt(0) ? money(total, currencyNamed(currency)) : '')

/** What tickets, stays and cabs come to, in each of their currencies. */
function wholeCost(rows: Row[], cabs: Row[]) {
  const costs = [
    ...rows.flatMap(row => (['Ticket', 'ReturnTicket', 'Stay'] as const).map(of => costOf(row, of))),
    ...cabs.map(cabCost),
  ]
  // Different currencies are never added together: a ticket of 5000 with 250 tax in one and a cab
  // of 40 in another give 5250 and 40, joined by a plus.
  const totalIn = (currency: string) =>
    costText({
      currency,
      total: sum(costs.filter(cost => cost.currency === currency).map(cost => cost.total)),
    })
  return [...new Set(costs.map(({ currency }) => currency))].map(totalIn).filter(Boolean).join(' + ')
}

function stayText(row: Row) {
  const nights = daysBetween(dayIn(row.CheckInDateStay) ?? '', dayIn(row.CheckOutDateStay) ?? '')
  // The hotel counts from 1, but the room type indexes the comma-separated list from 0: "1" and
  // "1" give the first hotel and the second entry of its rooms.
  const [hotel, rooms = ''] = hotels[Number(row.StayHotelGuestHouse) - 1] ?? []
  const room = rooms.split(',')[Number(row.StayRoomtype)]
  const place = row.selectedStayType === '1' ? [hotel, room] : ['own arrangement']
  return [`${nights} ${nights === 1 ? 'night' : 'nights'}`, ...place, costText(costOf(row, 'Stay'))]
    .filter(Boolean)
    .join(', ')
}

function cabText(row: Row) {
  const car = cars[row.BookedBy as keyof typeof cars]?.[Number(row.CarType) - 1]
  return [car, row.Kms && `${row.Kms} km`, costText(cabCost(row))].filter(Boolean).join(', ')
}

/** Reads a request as it is sent, and refuses what can't be booked. */
function read({ company, person, body }: Asking): NewRequest {
  const sent = body as RequestBody & { Purpose?: string }
  const rows = readDataSet(sent.xmlTextItenary, { root: 'NewDataSet', name: 'Itinerary' })
  const cabs = sent.xmlTextCar ? readDataSet(sent.xmlTextCar, { root: 'NewDataSet', name: 'Car' }) : []
  if (!rows.length || rows.some(row => !dayIn(row.DepartureDate))) refuse('Each journey needs its day.')
  // With cabs every row must be ticked, without them none may be. Two rows with one tick are
  // refused either way.
  if (rows.some(row => (row.AddCarChecked === '1') !== cabs.length > 0))
    refuse('The cabs do not fit the itinerary.')

  const last = rows.at(-1)!
  const stays = rows.filter(({ AddHotelChecked }) => AddHotelChecked === '1')
  const legOf = (row: Record<string, string>, of: 'Ticket' | 'ReturnTicket' = 'Ticket') => ({
    from: row.Source!,
    to: row.Destination!,
    date: dayIn(row.DepartureDate),
    mode: [row.TravelMode, costText(costOf(row, of))].filter(Boolean).join(', '),
  })
  const end = dayIn(last.ReturndateDate)
  // The way back is the last row reversed, priced by its ReturnTicket fields. A round trip without
  // a readable return day gets no such leg.
  const back =
    sent.tripType === 'roundtrip' && end
      ? [{ ...legOf(last, 'ReturnTicket'), from: last.Destination!, to: last.Source!, date: end }]
      : []
  // "Pune Junction", "Pune (PNQ)" and "Swargate, Pune"
  const townOf = (place = '') => place.split(/[ ,]/)[0]
  const places = [...new Set(rows.map(({ Destination }) => Destination))]
  // Leaves the home town out of the title. From "Swargate, Pune" to "Mumbai" and on to "Pune
  // (PNQ)", the last place shortens to "Pune", which the first source contains, so Mumbai alone
  // remains.
  const away = places.filter(place => !rows[0]!.Source?.includes(townOf(place)!))
  const name = `${sent.travellerInfo.First_Name} ${sent.travellerInfo.Last_Name}`
  const isOwn = sent.travellerType === '0'
  const advance = sum(sent.Advances.map(({ AdvanceAllowance }) => AdvanceAllowance))
  const details: Details = {
    description: [
      `Trip to ${away.join(' and ')}${isOwn ? '' : ` for ${name}`}`,
      wholeCost(rows, cabs),
      advance.gt(0) && `advance ${money(advance)}`,
    ]
      .filter(Boolean)
      .join(', '),
    itinerary: [...rows.map(row => legOf(row)), ...back],
    info: {
      purpose: sent.Purpose,
      project: sent.travellerInfo.WBS_Code,
      advance: advance.gt(0) ? advance.toFixed() : undefined,
      stay: stays.map(stayText).join('; '),
      cab: cabs.map(cabText).join('; '),
      sponsor: sent.sponsorName,
    },
    ...(isOwn
      ? {}
      : {
          traveller: sent.travellerType === '1' ? personOf(company, sent.TravellerCode).code : name,
          travellerName: name,
        }),
  }
  // An undefined end makes trip use its default, the date of the last leg.
  const request = trip(person.code, company.now(), details, end)

  // Compares who travels, not who asked, so a trip booked for a colleague clashes with that
  // colleague's own. Both ends count: the 10th to the 12th overlaps the 12th to the 14th. Rejected
  // and cancelled trips leave their days free.
  const clashes = (other: Request) =>
    ['Pending', 'Approved'].includes(other.status) &&
    (detailsOf(other).traveller ?? other.employee) === (details.traveller ?? person.code) &&
    other.from <= request.to &&
    request.from <= other.to
  const clash = tripsOf(company).find(clashes)
  if (clash) refuse(`These days overlap the travel request ${clash.id}.`)
  return request
}

function save(asking: Asking) {
  const { id } = addRequest(asking.company, read(asking))
  return { Message: [`Travel request ${id} has been sent for approval.`], TravelRequestID: Number(id) }
}

/** The submissions that wait for their save. */
const submitted = kept(() => new Set<string>())

/**
 * An unknown id, another module's request and somebody else's trip all get the same refusal.
 */
function own({ company, person, body }: Asking) {
  const request = findRequest(company, body.TravelID)
  return request?.module === 'travel' && request.employee === person.code
    ? request
    : refuse('This is not your travel request.')
}

const isListed = (request: Request) => request.status !== 'Cancelled' && !detailsOf(request).isClosed

export const travel: Answers['travel'] = {
  saveCreateTravelRequestData: save,

  submitTravelRequest(asking) {
    // Run for its refusals; the request it builds is dropped, and nothing is stored but the id.
    read(asking)
    const id = crypto.randomUUID()
    submitted(asking.company).add(id)
    return { Message: [id] }
  },

  // delete is true just once per id, so repeating the call can't store the trip twice. The id is
  // used up before save reads the form, even if that then refuses.
  saveSubmittedTravelRequest: asking =>
    submitted(asking.company).delete(asking.body.SubmitID)
      ? save(asking)
      : refuse('This request has not been submitted.'),

  sendMailforSendforApproval: asking => ({ Message: [`The approver of ${own(asking).id} has been mailed.`] }),

  uploadBulkFiles: ({ suite, body }) =>
    body.file instanceof File ? { FileName: keepFile(suite, body.file) } : refuse('There is no file.'),

  getTravelHistory: ({ company, person }) => ({
    DataList: tripsOf(company)
      .filter(request => request.employee === person.code && isListed(request))
      .toReversed()
      .map(request => {
        const { itinerary, info, travellerName = null } = detailsOf(request)
        // The destination is the last stop other than the starting place: Pune to Indore and back
        // gives Indore. If there is none, the first leg's end is used.
        const [start] = itinerary
        return {
          TravelRequestID: Number(request.id),
          Source: start!.from,
          Destination: itinerary.findLast(({ to }) => to !== start!.from)?.to ?? start!.to,
          Purpose: info.purpose ?? null,
          TravellerName: travellerName,
          Status: request.status,
          FromDate: writeDay(request.from, 'DD-MM-YYYY'),
          ToDate: writeDay(request.to, 'DD-MM-YYYY'),
          ApproverRemarks: request.decisionRemark ?? null,
        }
      }),
  }),

  getTravelApprovers(asking) {
    const { company, person, body } = asking
    // Without a usable TravelID this answers for a request still being written: the asker's
    // manager, if there is one, and no status.
    const request = Number(body.TravelID) ? own(asking) : undefined
    // Levels count from 0 here. With three approvers, one approval and the status Pending, they
    // read Approved, Pending and null.
    const statusAt = (level: number) =>
      request &&
      (level < request.approvals ? 'Approved' : level === request.approvals ? request.status : null)
    return {
      DataList: (request?.approvers ?? [person.manager].filter(Boolean)).map((code, level) => ({
        ApproverCode: code,
        ApproverName: nameOf(personOf(company, code)),
        ApproverPhoto: personOf(company, code).photo || null,
        Level: level + 1,
        Status: statusAt(level),
      })),
    }
  },

  cancelTravelRequest(asking) {
    const { company, person, body } = asking
    decide(company, own(asking).id, { status: 'Cancelled', by: person.code, remark: body.Remarks })
    return { Message: ['Cancelled'] }
  },

  closeTRF(asking) {
    const request = own(asking)
    // isListed is false once isClosed is set, so a second closing is refused too.
    if (request.status !== 'Approved' || !isListed(request)) refuse('Only an approved request can be closed.')
    Object.assign(request.details, { isClosed: true, closingRemark: asking.body.Remark })
    return { Message: ['Closed'] }
  },

  downloadTravelPDF(asking) {
    const request = own(asking)
    const { itinerary, hasNoDocument } = detailsOf(request)
    if (hasNoDocument) return { Message: null }
    const lines = itinerary.map(
      ({ from, to, date, mode }) => `${writeDay(date, 'D MMM YYYY')}: ${from} to ${to}, ${mode}`,
    )
    const document = new File([pdf(`Travel request ${request.id}`, lines)], 'travel.pdf', {
      type: 'application/pdf',
    })
    return { Message: addressOf(keepFile(asking.suite, document)) }
  },
}
