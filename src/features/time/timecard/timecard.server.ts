/*
 * Fetches the time card of one person for a range of days, and finds the people whose cards may be
 * read. The card's columns arrive under spaced capital names, which the reader maps to the fields
 * that the views use.
 */
import { type Day, writeDay } from '#base/days'
import { getCompanyCode, loginFields } from '#base/identity'
import { first, list, map, named, type Read, type Reader, record, rowsWith, text, yes } from '#server/read'
import { day, timeOfDay } from '#server/readDates'
import { microService, orNone, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'

const cardDays = rowsWith(
  'date',
  record({
    date: named('DATE', day('DD/MM/YYYY')),
    shift: named('SHIFT NAME', shiftName),
    firstIn: named('FIRST IN', timeOfDay),
    lastOut: named('LAST OUT', timeOfDay),
    status: named('ATTENDANCE STATUS', text),
    deficit: named('DEFICIT', text),
    extraHours: named('EXTRA HOURS', text),
    OverTimeDuration: text,
    OverTimeStatus: text,
    reason: named('REASON', text),
    swipes: named('SWIPE DETAILS', text),
  }),
)
export type CardDay = Read<typeof cardDays>[number]

export const getTimeCard = (EmployeeCode: string, from: Day, to: Day, signal: AbortSignal) =>
  microService.get(
    'getTimeCard',
    { startDate: writeDay(from, 'YYYY/MM/DD'), endDate: writeDay(to, 'YYYY/MM/DD'), EmployeeCode },
    cardDays,
    { ...orNone, signal },
  )

/**
 * Both uses of `dropDownStatus` send this: 'load' asks whether there is a search at all, 'search'
 * looks for the typed text. SubscriptionName comes after the login fields, so it wins over one of
 * the same name there.
 */
const question = (TransType: 'load' | 'search', SearchText = '') => ({
  SearchText,
  TransType,
  ...loginFields(),
  SubscriptionName: getCompanyCode(),
})

/**
 * An answer without rows has no first record, and reads as false.
 */
const status: Reader<boolean> = map(first(record({ dropdownStatus: yes })), row => !!row?.dropdownStatus)

/** Whether the user may look up other people's cards. */
export const dropDownStatus = () => microService.post('dropDownStatus', question('load'), status, quiet)

const people = list(record({ name: named('value', text), code: named('employeeCode', text) }))

export const findCardHolders = (typed: string) =>
  microService.post('dropDownStatus', question('search', typed), people, orNone)
