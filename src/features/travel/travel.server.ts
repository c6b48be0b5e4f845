/*
 * Asks the travel server for past requests, approvers, trip details and documents, and tells it to
 * cancel or close a trip. Functions here build a body from the sender's fields, and a reader turns
 * the reply into typed data. Refusals come inside an ordinary reply, so the calls pass a reader
 * that finds them. Cancelling and closing also pass a check against the history, which can settle
 * whether the change took effect.
 */
import { getEmployeeCode } from '#base/identity'
import {
  asIs,
  inside,
  list,
  map,
  named,
  number,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
} from '#server/read'
import { day } from '#server/readDates'
import { reasonIn } from '#server/reason'
import { goneFrom, type Request, seenBy } from '#server/servers'
import { askTravelServer, travelSender } from '#server/travel'
import { amount } from '#ui/money'
import { variant } from './variant'

/** The travel service tells in a list of texts; "0" and a reason are a refusal. */
export const messages = inside('Message', list(text))

/**
 * A lone “0” gives an empty reason, which is still a refusal because it isn't undefined. An empty
 * list, or another first text, gives undefined.
 */
export const travelRefusal: Reader<string | undefined> = map(messages, ([first, reason = '']) =>
  first === '0' ? reason : undefined,
)

/** For what is only read: a server that has nothing refuses nothing. */
export const travelReading = {
  quiet: true,
  refusal: map(travelRefusal, reason => reason && (reasonIn(reason) || undefined)),
}

const date = day('DD/MM/YYYY')

/**
 * The id is kept twice: TravelRequestID as it came, to be sent back unchanged, and id as text, for
 * finding and comparing rows.
 */
const pastRequest = map(
  record({
    TravelRequestID: asIs,
    Source: text,
    Destination: text,
    Purpose: text,
    TravellerName: text,
    Status: text,
    FromDate: date,
    ToDate: date,
    ApproverRemarks: text,
  }),
  row => ({ ...row, id: text(row.TravelRequestID) }),
)
export type PastRequest = Read<typeof pastRequest>

export const getTravelHistory = () =>
  askTravelServer(
    'getTravelHistory',
    { body: travelSender() },
    inside('DataList', rowsWith('id', pastRequest)),
    travelReading,
  )

const approver = record({
  ApproverCode: text,
  ApproverPhoto: text,
  ApproverName: named(['ApproverName', 'ApproverCode'], text),
  Level: number,
  Status: text,
})

/** 0 asks who would decide on a new request. */
export const getTravelApprovers = (TravelID: unknown = 0) =>
  askTravelServer(
    'getTravelApprovers',
    { body: { ...travelSender(), TravelID } },
    inside('DataList', rowsWith('ApproverName', approver)),
    { refusal: travelRefusal },
  )

/** Once it has ended the list may leave it out. Another status may come from its approver. */
const ends = ({ id, Status }: PastRequest) =>
  seenBy(async () => {
    const requests = await getTravelHistory()
    const listed = requests.find(one => one.id === id)
    // A missing request isn't proof by itself, so the whole list is handed over to judge by.
    if (!listed) return goneFrom(requests)
    // True for a status that begins with cancel or close. Otherwise an unchanged status gives
    // false, and a changed one undefined: asked while “Pending”, a trip still “Pending” has not
    // ended, but one now “Approved” leaves the question open.
    return /^(cancel|close)/i.test(listed.Status) || (listed.Status === Status ? false : undefined)
  })

export function cancelTravelRequest(request: PastRequest, Remarks: string) {
  // Taken out of the sender so that it can be placed after TravelID; an object keeps its keys in
  // the order they were added.
  const { EmployeeCode, ...sender } = travelSender()
  const amounts = { CancellationAmountCar: '', CancellationAmountHotel: '', CancellationAmountTicket: '' }
  const body = {
    ...sender,
    TravelID: request.TravelRequestID,
    EmployeeCode,
    ...amounts,
    Remarks,
    SavingFlag: '0',
  }
  // The check from ends goes along with the call, so that a cancellation whose answer got lost can
  // be looked up in the history.
  return askTravelServer('cancelTravelRequest', { body }, messages, {
    refusal: travelRefusal,
    ...ends(request),
  })
}

export function closeTRF(request: PastRequest, Remark: string) {
  const { SubscriptionName, EmployeeCode, SignUpID, AuthToken } = travelSender()
  // The variant decides how the trip is named in the body and which fields go with it.
  const closing = variant().closing(request.TravelRequestID)
  const body = { SubscriptionName, EmployeeCode, SignUpID, Remark, ...closing, CountryID: '47', AuthToken }
  return askTravelServer('closeTRF', { body }, messages, { refusal: travelRefusal, ...ends(request) })
}

export const documentName = (id: unknown) => `file${id}_${getEmployeeCode()}.pdf`

/** The address of the request's document; empty where there is none. */
export function downloadTravelPDF({ TravelRequestID: TravelID }: Pick<PastRequest, 'TravelRequestID'>) {
  // This body takes just these three of the sender's fields, and no employee code.
  const { AuthToken, SignUpID, SubscriptionName } = travelSender()
  return askTravelServer(
    'downloadTravelPDF',
    { body: { AuthToken, SignUpID, TravelID, SubscriptionName } },
    inside('Message', text),
    { refusal: travelRefusal },
  )
}

const leg = record({ from: text, to: text, date, mode: text })
export type StoredLeg = Read<typeof leg>

/** A request, in a list of them all or of trips alone. */
type Trip = { id: unknown }

/**
 * Shared by the two questions about one trip, which differ in their key and reader alone; both are
 * asked quietly.
 */
const askAboutTrip: Request<Trip> = (key, { id: TravelID }, reader) =>
  askTravelServer(key, { body: { ...travelSender(), TravelID } }, reader, travelReading)

export const getItineraryDataForTravelDesk = (trip: Trip) =>
  askAboutTrip('getItineraryDataForTravelDesk', trip, list(leg))

const travelInfo = record({
  purpose: text,
  project: text,
  advance: amount,
  stay: text,
  cab: text,
  /** Who pays, where that isn't the company. */
  sponsor: text,
})
export type TravelInfo = Read<typeof travelInfo>

export const getGeneralTravelInfo = (trip: Trip) => askAboutTrip('getGeneralTravelInfo', trip, travelInfo)
