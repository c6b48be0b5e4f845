/*
 * Describes the travel request form as data: which fields each section has, what they are called,
 * and what their lists offer. The sections are written as compact text, one field a line, and rows
 * turns them into the objects that getTravelFormData sends. The other answers fill in what depends
 * on a choice, such as room types, places, or another traveller's details. List ids are positions
 * counted from 1, so the order of the arrays matters.
 */
import { nameOf, type Person, personOf } from '#suite/company'
import { type Answers, refuse } from '#suite/suite'

/** "Name|Label|flags|options"; the flags: m mandatory, l locked, h hidden, d a list. "Name=Alias" gives an alias. */
const rows = (lines: string) =>
  lines
    .trim()
    .split('\n')
    .map(line => {
      // Missing parts fall back to defaults, and without a fourth part the options are null.
      // "ddlRoomType|Room type|dm" becomes a mandatory list that is visible, editable and has no
      // options of its own.
      const [names = '', Lables, flags = '', ddlOptions = null] = line.trim().split('|')
      // Without "=" the label serves as the alias. "txtHost=Staying with|&nbsp" has the alias
      // "Staying with" and the label "&nbsp".
      const [FIELDNAME, ALIASFIELDNAME = Lables] = names.split('=')
      return {
        FIELDNAME,
        ALIASFIELDNAME,
        Lables,
        ControlType: flags.includes('d') ? 'ddl' : 'txt',
        ISMANDATORY: flags.includes('m'),
        ISVIEW: !flags.includes('h'),
        IsEdit: !flags.includes('l'),
        ddlOptions,
      }
    })

const options = (...names: string[]) =>
  names.map((DropdownValue, index) => ({ DropdownValue, DropdownOptionID: index + 1 }))

/**
 * The position is the hotel's id, both in the stay section's list and in
 * getAccomodationsAvailable; reordering has to suit both. The room types are already joined, as
 * the answer passes them on in one string.
 */
export const hotels = [
  ['The Residency', 'Standard,Deluxe'],
  ['Company guest house', 'Single,Twin,Family suite'],
] as const

/** "INR~1,GBP~2" */
const listed = (...names: string[]) => names.map((name, index) => `${name}~${index + 1}`).join()

export const currencies = ['INR', 'GBP', 'EUR']
/** By who books them. */
export const cars = { Company: ['Sedan', 'SUV'], Self: ['Own car', 'Taxi'] }
/**
 * Gives INR~1,GBP~2,EUR~3. A currency put in the middle would change the ids of those after it.
 */
const currencyOptions = listed(...currencies)
const payers = listed('Company', 'Self')

/**
 * Starts with a line break, as the sections that are appended to others do, so that its first
 * field doesn't run into the last line before it. The trim in rows removes the break where a
 * section stands first.
 */
const ticket = `
  TicketTravelMode|Travel Mode|dm
  TicketAirline|Preferred Airlines|d|${listed('Deccan Air', 'Monsoon Airways')}
  TicketAmount|Amount|m
  TicketTax|Tax
  TicketCurrencyType|Currency Type|dm|${currencyOptions}
  TicketPaidBy|Paid By|dm|${payers}`

const stay = `
  ddlHotel|Hotel / Guest House|dm|${listed(...hotels.map(([name]) => name))}
  ddlRoomType|Room type|dm
  txtAddress|Address|m
  txtHost=Staying with|&nbsp
  txtCheckIn|Check In(Date)|m
  txtCheckInTime|Check In(Time)
  txtCheckOut|Check Out(Date)|m
  txtCheckOutTime|Check Out(Time)
  txtDays|Days|l
  txtNights|Nights|l
  txtStayAmount|Amount|m
  txtStayTax|Tax
  txtStayTotal|Total Amount|l
  ddlStayCurrency|Currency Type|dm|${currencyOptions}
  ddlStayPaidBy|Paid By|dm|${payers}
  txtStayRemarks|Remarks
  txtStayDeviation|Deviation`

const deviations = `
  txtCarDeviationMessage|Deviation message
  txtCarDeviationFlag|Deviation flag`

const cab = `
  ddlCarType|Car Type|dm|${listed(...cars.Company)}
  txtPickupLocation|Pick-up location|m
  txtPickupDate|Pick-up date|m
  txtPickupTime|Pick-up time|m
  txtDropOffLocation|Drop location|m
  txtDropOffDate|Drop date|m
  txtDropOffTime|Drop time|m
  txtRate|Rate
  txtKms|Kms
  txtAmount|Amount|l
  ddlCarCurrency|Currency Type|d|${currencyOptions}
  ddlCarPaidBy|Paid By|dm|${payers}${deviations}`

/**
 * Each field name here is also a key in the records of detailsOf, so a renamed field has to change
 * in both.
 */
const traveller = `
  FirstName|First name|m
  MiddleName|Middle name|h
  LastName|Last name|m
  OfficialEmailID|E-mail|m
  PhoneMobileNumber|Mobile number|m
  Designation|Designation
  Grade|Grade|lm
  WBSProjectName|Project
  CostCenter|Cost centre`

const advance = `
  txtUDAdvanceAllowance|Advance amount
  txtTotalBalance|Left of the limit|l`

const thirdPartyAdvance = `
  txtUDThirdPartyAllowance|Advance for a third party
  txtUDThirdPartyEligibility|Limit for the third party
  txtTotalThirdParty|Left for the third party|l`

const usualLeg = `
  ddlTravelMode|Travel mode|dm|Air,Rail~2,Road~3
  txtSource|Source|m
  &nbsp=txtDestination|Destination|m
  txtStartDate|Start date|m
  txtEndDate|End date|m
  txtPurpose|Purpose|m`

/** Line staff go overland, and plan less. */
const plainLeg = `
  ddlTravelMode|Going by|dm|Rail~2,Bus~7
  txtSource|Boarding point|m
  txtDestination|Going to|m
  txtStartDate|Leaving on|m
  txtEndDate|Back on
  txtPurpose|Reason`

/**
 * Two records that together describe one traveller. The form and getTravellerDetails both send
 * them, so the shape is the same for oneself and for somebody else. Grade, cost centre and the
 * advance limit are the same for everybody.
 */
const detailsOf = ({ firstName, lastName, email, mobile, designation, department }: Person) => [
  {
    FirstName: firstName,
    MiddleName: null,
    LastName: lastName,
    OfficialEmailID: email,
    PhoneMobileNumber: mobile,
    dtAdvanceAllowance: [{ AdvanceEligibility: 10_000 }],
  },
  {
    Grade: 'G4',
    Designation: designation,
    WBSProjectName: department,
    ProfitCenter: 'P200',
    EntityCode: 1000,
    CostCenter: 'C21',
  },
]

/**
 * The key is RequestId, a space and DomesticInternational, just as the request sends them.
 */
const places: Record<string, string[]> = {
  '1 radioDomestic': ['Pune (PNQ)', 'Mumbai (BOM)', 'Coimbatore (CJB)', 'New Delhi (DEL)', 'Surat (STV)'],
  '1 radioInternational': [
    'Mumbai (BOM)',
    'New Delhi (DEL)',
    'London Heathrow (LHR)',
    'Milan Malpensa (MXP)',
  ],
  '2 radioDomestic': ['Pune Junction', 'Mumbai Central', 'Surat', 'Nashik Road'],
  '2 radioInternational': ['London Euston', 'Manchester Piccadilly', 'Milano Centrale'],
}

const sponsors = ['Spinwell Machines', 'Textile Export Council', 'Dyeworks Europe']

export const travel: Answers['travel'] = {
  getTravelFormData({ company, person }) {
    // One employee gets the short form: no sponsor, overland travel only, an optional end date, no
    // advance validation, and just the two deviation fields in place of the car section.
    const isPlain = person.code === 'E1006'
    return {
      createReqData: {
        sponsorTrip: [{ SponsorTripFlag: isPlain ? '0' : '1', SponsorTripFreezeTravelDesk: '1|0|1' }],
      },
      personalData: {
        employeeDetails: detailsOf(person),
        travellerDetails: rows(traveller),
        intTravellerDetails: rows(
          `${traveller}\nForexCurrencyType|Forex Currency Type|dm|${currencyOptions}`,
        ),
        advanceDetails: rows(company.code === 'NEXT' ? advance + thirdPartyAdvance : advance),
      },
      itineraryData: {
        itineraryDetails: rows((isPlain ? plainLeg : usualLeg) + ticket),
        stayDetailsList: rows(stay),
        carDetails: rows(isPlain ? deviations : cab),
        international: options(...cars.Self),
        commonConfig: [{ PolicyDocLimit: '2', IsAdvanceValidationRequired: isPlain ? '0' : '1' }],
        deviationMessage: [{ Type: 'Car', Message: 'This car class lies above your grade.' }],
      },
    }
  },

  getAutoCompleteSpecificData({ company, body }) {
    const names =
      body.RequestFor === 'SPONSOR' ? sponsors : places[`${body.RequestId} ${body.DomesticInternational}`]
    // Ids are given before the search narrows the list, so an entry keeps its id whatever was
    // typed: "sur" among the places of "2 radioDomestic" finds Surat with id 3. People have their
    // code as id. An unknown key gives an empty list, not an error.
    const all =
      body.RequestFor === 'EMPLOYEE'
        ? company.people.map(person => ({ ID: person.code, Desc: `${nameOf(person)} (${person.code})` }))
        : (names ?? []).map((Desc, index) => ({ ID: index + 1, Desc }))
    return { DataList: all.filter(({ Desc }) => Desc.toLowerCase().includes(body.SearchText.toLowerCase())) }
  },

  getAccomodationsAvailable({ body }) {
    // Hotel "2" reads index 1 and gives "Single,Twin,Family suite". An id of 0, one beyond the
    // list or one that isn't a number finds nothing and is refused.
    const [, roomTypes] = hotels[Number(body.SelectedHotelId) - 1] ?? refuse('This hotel is not known.')
    return { lstAccomodations: [{ FIELDNAME: roomTypes }] }
  },

  getTravellerDetails: ({ company, body }) => ({
    employeeDetails: detailsOf(personOf(company, body.TravellerCode)),
  }),
}
