import { type Day, daysBetween, isDay, today, writeDay } from '#base/days'
import { t } from '#base/translate'
import { dayName } from '#ui/dayName'
import type { Faults } from '#ui/form'
import type { Circle, Patient } from './masters.server'

/** What a medical claim tells beside its vouchers, under the names that its save has. */
export const noTreatment = {
  FamilyID: '',
  SpouseAmount: '',
  NatureOfIllness: '',
  AwardStaffId: '',
  TreatmentFromDate: '',
  TreatmentToDate: '',
  NameOfDoctor: '',
  QualificationOfDoctor: '',
  NameOfHospital: '',
  AddressOfHospital: '',
  WhetherHospitalIsEmpanelled: '',
  FromDate: '',
  ToDate: '',
  TotalAdvanceAmount: '',
}
export type Treatment = typeof noTreatment

interface SubTypeRules {
  /** The nature of illness, which can't be changed. */
  illness?: string
  hasCircles?: boolean
  /** The next voucher starts with the date and the expense of the one before. */
  repeatsBill?: boolean
}

const subTypeRules: Record<string, SubTypeRules | undefined> = {
  99: { illness: '79', repeatsBill: true },
  100: { illness: '80', hasCircles: true },
}

export const treatmentRules = (subTypeId: string) => subTypeRules[subTypeId] ?? {}

export const spouseLabel = 'If Spouse Is Working,Annual Reimbursible Amount From His / Her Employer'

export const isSpouse = (patient?: Patient) => /^(spouse|wife|husband)$/i.test(patient?.relationship ?? '')

/** The days in hospital are those of the treatment until others are entered. */
export const daysOfStay = ({ FromDate, ToDate, TreatmentFromDate, TreatmentToDate }: Treatment) => ({
  FromDate: FromDate || TreatmentFromDate,
  ToDate: ToDate || TreatmentToDate,
})

/** Both days count; nothing until both are given, in their order. */
export function daysInHospital(from: Day = '', to: Day = '') {
  const days = daysBetween(from, to) + 1
  return days > 0 ? days : undefined
}

export interface DayBounds {
  startdate: Day | undefined
  enddate: Day | undefined
}

/** The days that may be picked. The last circle that has an earliest one decides. */
export function treatmentBounds(circles: Circle[]): DayBounds {
  const startdate = circles.findLast(({ MinDate }) => MinDate)?.MinDate
  return { startdate, enddate: startdate && today() }
}

/** What the vouchers are entered for: they don't hold for another circle, or other days. */
export const scopeOf = ({ AwardStaffId, TreatmentFromDate, TreatmentToDate }: Treatment) => ({
  AwardStaffId,
  TreatmentFromDate,
  TreatmentToDate,
})

type Scope = ReturnType<typeof scopeOf>

/** A value that was missing says nothing about the vouchers: returned claims come without the days. */
export const isOtherScope = (scope: Scope, before: Scope) =>
  (Object.keys(before) as (keyof Scope)[]).some(name => before[name] && scope[name] !== before[name])

interface TreatmentSetting {
  hasCircles?: boolean
  hasHospital: boolean
  bounds: DayBounds
  /** What can't be chosen, since its list is empty, is not asked for. */
  unlisted: (keyof Treatment)[]
}

function dateFault(date: Day, { startdate, enddate }: Partial<DayBounds>, from: Day = '') {
  if (!isDay(date)) return 'Please select a date.'
  if (startdate && date < startdate) return `${t('The earliest date is')} ${dayName(startdate)}.`
  if (enddate && date > enddate) return 'The date cannot be in the future.'
  return date < from && 'To date cannot be before from date.'
}

export function treatmentFaults(
  values: Treatment,
  { hasCircles, hasHospital, bounds, unlisted }: TreatmentSetting,
): Faults<Treatment> {
  const { FromDate, ToDate } = daysOfStay(values)
  const missing = (name: keyof Treatment, fault: string) =>
    !values[name].trim() && !unlisted.includes(name) && fault
  return {
    FamilyID: missing('FamilyID', 'Please select who took the treatment.'),
    NatureOfIllness: missing('NatureOfIllness', 'Please select the nature of illness.'),
    AwardStaffId: hasCircles && missing('AwardStaffId', 'Please select the circle.'),
    TreatmentFromDate: dateFault(values.TreatmentFromDate, bounds),
    TreatmentToDate: dateFault(values.TreatmentToDate, bounds, values.TreatmentFromDate),
    NameOfDoctor: missing('NameOfDoctor', "Please enter the doctor's name."),
    QualificationOfDoctor: missing('QualificationOfDoctor', "Please enter the doctor's qualification."),
    ...(hasHospital && {
      NameOfHospital: missing('NameOfHospital', "Please enter the hospital's name."),
      AddressOfHospital: missing('AddressOfHospital', "Please enter the hospital's address."),
      WhetherHospitalIsEmpanelled: missing('WhetherHospitalIsEmpanelled', 'Please select an answer.'),
      FromDate: dateFault(FromDate, {}),
      ToDate: dateFault(ToDate, {}, FromDate),
    }),
  }
}

/** The same as a save carries it. */
export function treatmentBody(values: Treatment, patient: Patient | undefined) {
  const written = Object.entries(values).map(([name, value]) => [
    name,
    name.endsWith('Date') ? writeDay(value, 'MM/DD/YYYY') : value.trim(),
  ])
  return {
    ...Object.fromEntries(written),
    ...(patient && !isSpouse(patient) && { SpouseAmount: '' }),
    TotalDaysOfHospitalization: daysInHospital(values.FromDate, values.ToDate) ?? 0,
  }
}
