/*
 * Holds the travel form's calls to the server: loading its fields, suggesting places and people,
 * storing a document, and saving, submitting and announcing a request. Each call hands
 * askTravelServer a method name, a body, a reader that shapes the reply and mostly a rule for what
 * counts as a refusal. The readers are built from small pieces, and the exported types are derived
 * from them, so a changed reader changes its type too. The two saving calls share their rules for
 * confirming a request and for finding it again in the travel history.
 */
import { writeDay } from '#base/days'
import { getCompanyCode } from '#base/identity'
import { user } from '#base/user'
import { formWith } from '#server/formWith'
import {
  asIs,
  both,
  count,
  first,
  inside,
  list,
  map,
  named,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { addsTo, harmless } from '#server/servers'
import { askTravelServer, travelSender } from '#server/travel'
import { amount } from '#ui/money'
import { getTravelHistory, messages, travelReading, travelRefusal } from '../travel.server'
import type { RequestBody } from './dataSets'

const fieldRow = record({
  FIELDNAME: text,
  ALIASFIELDNAME: text,
  Lables: text,
  ControlType: text,
  ISMANDATORY: yes,
  ISVIEW: yes,
  IsEdit: yes,
  /** Joined by commas, each with its id: "INR~1". */
  ddlOptions: text,
})
export type TravelFieldRow = Read<typeof fieldRow>

const options = rowsWith(
  'value',
  record({ value: named('DropdownOptionID', text), label: named('DropdownValue', text) }),
)

/**
 * Applied by person to a single object merged from all rows. Where two rows have the same key the
 * later one wins, and an empty list is read like an empty object.
 */
const particulars = record({
  FirstName: text,
  MiddleName: text,
  LastName: text,
  OfficialEmailID: text,
  PhoneMobileNumber: text,
  Grade: text,
  Designation: text,
  WBSProjectName: text,
  ProfitCenter: text,
  EntityCode: text,
  BusinessArea: text,
  CostCenter: text,
})

/** A person's particulars come spread over two rows. */
const person = map(list(asIs), rows => particulars(Object.assign({}, ...rows)))

/**
 * employeeDetails is read twice, once merged into the user's particulars and once for the advance
 * allowance. Of the lists of fields only advanceDetails may be absent.
 */
const parts = {
  createReqData: record({
    sponsorTrip: list(record({ SponsorTripFlag: count, SponsorTripFreezeTravelDesk: text })),
  }),
  personalData: record({
    self: named('employeeDetails', person),
    allowance: named(
      'employeeDetails',
      first(record({ dtAdvanceAllowance: first(record({ AdvanceEligibility: amount })) })),
    ),
    travellerDetails: list(fieldRow),
    intTravellerDetails: list(fieldRow),
    advanceDetails: optional(list(fieldRow)),
  }),
  itineraryData: record({
    itineraryDetails: list(fieldRow),
    stayDetailsList: list(fieldRow),
    carDetails: list(fieldRow),
    /** The cars that travellers book themselves. */
    international: options,
    commonConfig: first(record({ PolicyDocLimit: number, IsAdvanceValidationRequired: text })),
  }),
}

const formData = record(parts)
export type FormParts = Read<typeof formData>

const isMissing = (value: unknown) => value === null || value === undefined
/**
 * Looks one level deep, at the keys that the part has: { stayDetailsList: null } is a gap, while
 * an empty list or an absent key is not.
 */
const hasGap = (part: unknown) => isMissing(part) || Object.values(part as object).some(isMissing)
/**
 * Leaves the three parts unread, so that a null in the reply can be found whatever formData's
 * readers turn it into.
 */
const rawParts = record({ createReqData: asIs, personalData: asIs, itineraryData: asIs })

/**
 * Both readers get the same reply. One gap in any part gives undefined for the whole form,
 * otherwise hasGaps is taken off again and the parts alone are passed on.
 */
const unlessGaps = map(
  both(formData, reply => ({ hasGaps: Object.values(rawParts(reply)).some(hasGap) })),
  ({ hasGaps, ...parts }) => (hasGaps ? undefined : parts),
)

/** What the form is drawn from; nothing where a part of it is missing. */
export const getFormData = () =>
  askTravelServer(
    'getTravelFormData',
    { body: { ...travelSender(), CountryID: '47' } },
    unlessGaps,
    travelReading,
  )

export interface Wanted {
  RequestFor: 'TravelMode' | 'EMPLOYEE' | 'SPONSOR'
  /** "1" airports, "2" stations. */
  RequestId?: '1' | '2'
  /**
   * When left out, the search is sent as domestic. RequestId likewise falls back to '1', even in
   * searches for people.
   */
  isAbroad?: boolean
}

/**
 * For an employee the value is the code that getTravellerDetails is asked with and that bodyOf
 * later sends as TravellerCode.
 */
const suggestion = record({ value: named('ID', text), label: named('Desc', text) })
export type Suggestion = Read<typeof suggestion>

export const getAutoCompleteSpecificData = (
  SearchText: string,
  { RequestFor, RequestId = '1', isAbroad }: Wanted,
) =>
  askTravelServer(
    'getAutoCompleteSpecificData',
    {
      headers: { 'Content-Type': 'application/json' },
      body: {
        SearchText,
        RequestId,
        DomesticInternational: isAbroad ? 'radioInternational' : 'radioDomestic',
        RequestFor,
        SignUpID: user?.signUpID ?? '',
        SubscriptionName: user?.company_name?.toLowerCase() ?? '',
        CountryID: '47',
      },
    },
    inside('DataList', rowsWith('label', suggestion)),
    travelReading,
  )

export function getRoomTypeOptions(SelectedHotelId: string) {
  // Only these four are taken from the sender, unlike in the calls that spread all of it into the
  // body.
  const { EmployeeCode, SignUpID, SubscriptionName, AuthToken } = travelSender()
  return askTravelServer(
    'getAccomodationsAvailable',
    { body: { countryID: '47', EmployeeCode, SignUpID, SubscriptionName, SelectedHotelId, AuthToken } },
    map(record({ lstAccomodations: first(record({ FIELDNAME: text })) }), ({ lstAccomodations: row }) =>
      row?.FIELDNAME ? row.FIELDNAME.split(',') : [],
    ),
    { refusal: travelRefusal },
  )
}

/**
 * A reply in which every particular is blank counts as nobody found and gives undefined, on which
 * the traveller's step warns instead of filling in empty fields.
 */
export const getTravellerDetails = (TravellerCode: string) =>
  askTravelServer(
    'getTravellerDetails',
    { body: { ...travelSender(), TravellerCode } },
    map(record({ employeeDetails: person }), ({ employeeDetails: found }) =>
      Object.values(found).some(Boolean) ? found : undefined,
    ),
    { refusal: travelRefusal },
  )

/**
 * Used twice by the upload: to read the result, and to refuse a reply that has no name in it.
 */
const storedName = inside('FileName', text)

/** Gives the name under which the file is stored. */
export function uploadBulkFiles(file: File) {
  // The employee code comes from the user and falls back to the sender's only when it is null or
  // undefined, not when it is empty.
  const body = formWith({
    file,
    SubscriptionName: getCompanyCode(),
    TokenValue: getCompanyCode(),
    SignUpId: user?.signUpID ?? '',
    EmpCode: user?.EmpCode ?? travelSender().EmployeeCode,
  })
  // A reason found by travelRefusal comes first. Without one, a reply lacking the stored name is
  // still refused, with an empty reason, since the request could not refer to the document.
  return askTravelServer('uploadBulkFiles', { body, timeout: 60_000 }, storedName, {
    refusal: reply => travelRefusal(reply) ?? (storedName(reply) ? undefined : ''),
    fallback: 'The document could not be uploaded.',
    ...harmless,
  })
}

/** A reply that says nothing confirms nothing. */
const unlessConfirmed = { refusal: (reply: unknown) => (messages(reply).length ? travelRefusal(reply) : '') }

/**
 * The function listed builds this same shape from an entry of the travel history, so the two have
 * to change together. The id is passed on unconverted.
 */
const saved = record({ Message: list(text), TravelRequestID: asIs })

/**
 * The request is spread last, so its keys win over the sender's where both have one.
 */
const sending = (request: object) => ({ body: { ...travelSender(), ...request } })

/** Among the user's own requests it is known by its purpose and its first day. */
const listed = ({ xmlTextItenary, ...body }: RequestBody & { Purpose?: string }) =>
  addsTo(
    getTravelHistory,
    one =>
      one.Purpose === (body.Purpose ?? '') &&
      xmlTextItenary.includes(`'${writeDay(one.FromDate, 'DD-MM-YYYY')}'`),
    ({ TravelRequestID }) => ({ TravelRequestID, Message: ['Your travel request has been sent.'] }),
  )

/**
 * The history entry that matches has the same Purpose and a first day that occurs in the itinerary
 * text. For 5 March 2024 the text is searched for '05-03-2024' with its quotes, in any leg and not
 * just the first.
 */
export const saveCreateTravelRequestData = (request: RequestBody) =>
  askTravelServer('saveCreateTravelRequestData', sending(request), saved, {
    ...unlessConfirmed,
    ...listed(request),
  })

/** The caller tells of a refusal that has a reason. */
export const submitRequest = (request: object) =>
  askTravelServer('submitTravelRequest', sending(request), messages, {
    // Any message lets the reply through, even one that tells of a refusal, so the caller must
    // read the messages. Only a reply without messages is refused here.
    refusal: reply => (messages(reply).length ? undefined : ''),
    ...harmless,
  })

/**
 * Confirmed and found again just like a first save. SubmitID is added after the request's own
 * keys.
 */
export const callSaveApi = (request: RequestBody, SubmitID: string) =>
  askTravelServer('saveSubmittedTravelRequest', sending({ ...request, SubmitID }), saved, {
    ...unlessConfirmed,
    ...listed(request),
  })

/**
 * Here a reply without messages is no refusal by itself, unlike with the saving calls: only what
 * travelRefusal finds counts.
 */
export const sendMailforSendforApproval = (TravelID: unknown) =>
  askTravelServer('sendMailforSendforApproval', sending({ TravelID }), messages, {
    quiet: true,
    refusal: travelRefusal,
  })
