/*
 * Changes the roster and the rates of a manager's people: single shifts, repeating patterns,
 * weekly days off and rate cards. The three roster actions first call planning, which settles days
 * and people and refuses what isn't allowed, then write through plan for each person and day, and
 * finally tell the people. Checks have to come before the first write, because nothing here takes
 * a plan back. Only the rate cards that were changed are stored in this module; the plan itself
 * lives elsewhere.
 */
import { weekdayOf } from '#base/days'
import { dayInWords, todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { plan, workerInCare } from './plant'
import { daysAsked, listed, teamsOf } from './roster'
import { isOff, shiftOn, shiftsOf, shiftWithTimes } from './workDays'

/**
 * Must be the id of the night shift in shiftsOf, since the ban for trainees compares with it.
 */
const night = '4'
const off = 'WO'

const patterns = [
  { RosterCode: 'Two shifts', cycle: ['2', '2', '3', '3', off] },
  { RosterCode: 'Three shifts', cycle: ['2', '3', night, off] },
]

const weeklyOffs = [
  { RosterCode: 'Weekend', Combination: 'Saturday and Sunday', weekdays: [6, 0] },
  { RosterCode: 'Midweek', Combination: 'Wednesday', weekdays: [3] },
]

const rateCards = [
  { payGroupID: 1, payGroupDescription: 'Standard rate', comboID: 101 },
  { payGroupID: 2, payGroupDescription: 'Skilled rate', comboID: 102 },
  { payGroupID: 3, payGroupDescription: 'Night rate', comboID: 103 },
]

const changedCards = kept(() => new Map<string, (typeof rateCards)[number]>())

/**
 * A changed card wins over the one derived from the designation: an 'Electrical Engineer' starts
 * at the skilled rate, others at the standard one.
 */
const cardOf = (company: Company, { code, designation }: Person) =>
  changedCards(company).get(code) ?? rateCards[designation.includes('Engineer') ? 1 : 0]!

/** The people whom a request names, by their codes or their teams. */
function peopleOf({ company, person, body }: Asking, joined: string) {
  const named = listed(joined)
  if (!named.length || !person.roles.includes('manager')) return refuse('Nobody in your team was chosen.')
  // Single codes are each checked by workerInCare. Team ids are looked up among the asker's own
  // teams, so an id outside them is refused.
  if (body.from !== 'team') return named.map(code => workerInCare(company, person, code))
  const teams = teamsOf(company, person)
  return named.flatMap(
    id => (teams.find(({ teamID }) => String(teamID) === id) ?? refuse('Unknown team.')).members,
  )
}

function planning(asking: Asking) {
  const days = daysAsked(asking.body)
  // The days come earliest first, so looking at the first one is enough; one past day refuses the
  // whole range.
  if (days[0]! < todayOf(asking.company)) refuse('Days before today cannot be changed.')
  return { people: peopleOf(asking, asking.body.EmployeeCodes), days }
}

/** Whoever is planned for hears of it. */
function tell({ company, person }: Asking, people: Person[], what: string, days = [todayOf(company)]) {
  const [first, last] = [days[0]!, days.at(-1)!].map(day => dayInWords(day))
  const when = first === last ? `On ${first}` : `From ${first} to ${last}`
  // Whoever plans their own days gets no message about it.
  for (const one of people)
    if (one !== person)
      notify(
        one,
        `Your roster has changed: ${what}`,
        `${when}. Open Attendance to see your days.`,
        company.now(),
      )
}

/**
 * Callers ignore the result and simply go on, so refuse has to end the call by itself.
 */
const needsAccess = ({ code }: Company) => code === 'NEXT' && refuse('You have no access to this.')

const isTrainee = ({ designation }: Person) => designation.startsWith('Trainee')

const noNights = (trainee: Person) => `${nameOf(trainee)} is a trainee and may not work nights.`

const saved = (SAVEFLAG: 0 | 1, Message: string) => ({ Table1: [{ SAVEFLAG, Message }] })

const patternsOf = ({ code }: Company) => (code === 'AMBRA' ? [] : patterns)

export const core: Answers['core'] = {
  applyRosterShift(asking) {
    const { company, body } = asking
    const { people, days } = planning(asking)
    const shift = shiftsOf().find(({ id }) => Number(id) === body.ShiftId) ?? refuse('Unknown shift.')
    // Trainees are only left out here while the others still get the night shift;
    // applyRosterPattern stops altogether instead.
    const barred = people.filter(person => shift.id === night && isTrainee(person))
    const isNew = (one: Person) => days.some(date => shiftOn(company, one, date).id !== shift.id)
    // Worked out before the loop below writes the plan. Afterwards everyone would already have the
    // new shift and nobody would count as moved.
    const moved = people.filter(one => !barred.includes(one) && isNew(one))
    for (const person of people.filter(one => !barred.includes(one))) {
      // Days off stay, unless nothing else was asked for, or these very days were tapped in the person's month. Whoever plans
      // for a week or more means none of them.
      const isTapped = body.from === 'specificUser' && days.length < 7
      // For Monday to Sunday with Sunday off, Sunday gets the shift but stays a day off. If the
      // only day chosen is that Sunday, every chosen day is off, so the person is called in and
      // isOff becomes false.
      const isCalledIn = isTapped || days.every(date => isOff(company, person, date))
      for (const date of days)
        plan(company, person, date, { shift: shift.id, ...(isCalledIn && { isOff: false }) })
    }
    tell(asking, moved, shiftWithTimes(shift), days)
    const reasons = barred.map(noNights)
    if (people.length > barred.length) reasons.push('All others have the new shift.')
    // The pass count includes those who already had this shift, although only the moved ones are
    // told. The reasons are sent only if somebody was barred.
    return {
      ShiftAssignPass: people.length - barred.length,
      shiftAssignFail: String(barred.length),
      ShiftAssignFailDetail: barred.length ? [{ ErrorMessage: reasons.join(' ') }] : null,
    }
  },
  // 'WO' is the id of no shift, so its name falls back to 'Weekly off'.
  getRosterPatterns: ({ company }) => ({
    Table1: {
      PatternsList: patternsOf(company).map(({ RosterCode, cycle }) => ({
        RosterCode,
        ShiftsList: cycle.map((ShiftIDWO, index) => ({
          ShiftIDWO,
          RosterCode,
          OrderNo: index + 1,
          ShiftName: shiftsOf().find(({ id }) => id === ShiftIDWO)?.name ?? 'Weekly off',
        })),
      })),
    },
  }),
  applyRosterPattern(asking) {
    const { company, body } = asking
    const { people, days } = planning(asking)
    const { cycle } =
      patternsOf(company).find(one => one.RosterCode === body.RosterCode) ?? refuse('Unknown pattern.')
    const start = Number(body.OrderNo) - 1
    // OrderNo counts from 1. Comparing the shift sent with the one at that place also catches a
    // number beyond the cycle.
    if (cycle[start] !== body.ShiftIDWO) return refuse('The pattern has no such shift.')
    // One trainee stops the pattern for everyone, and this is tested before any day is planned.
    const trainee = cycle.includes(night) && people.find(isTrainee)
    if (trainee) return saved(0, noNights(trainee))
    for (const [index, date] of days.entries()) {
      // The remainder wraps the cycle around: 'Three shifts' from OrderNo 3 has start 2, so the
      // days run '4', 'WO', '2', '3' and then '4' again.
      const shift = cycle[(start + index) % cycle.length]!
      for (const person of people)
        plan(company, person, date, shift === off ? { isOff: true } : { shift, isOff: false })
    }
    tell(asking, people, body.RosterCode, days)
    return saved(1, 'Pattern applied successfully.')
  },
  getRosterWoPatterns({ company }) {
    needsAccess(company)
    const offered = company.code === 'AMBRA' ? [] : weeklyOffs
    return {
      Table1: { WoPatternsList: offered.map(({ RosterCode, Combination }) => ({ RosterCode, Combination })) },
    }
  },
  applyRosterWoPattern(asking) {
    const { company, body } = asking
    needsAccess(company)
    const { people, days } = planning(asking)
    const { weekdays, Combination } =
      weeklyOffs.find(one => one.RosterCode === body.RosterCode) ?? refuse('Unknown pattern.')
    // A day changes if it becomes a day off or if somebody is off on it now. 'Midweek' over a
    // Thursday and Friday that everybody works changes nothing and is answered with flag 0.
    const changes = (date: string) =>
      weekdays.includes(weekdayOf(date)) || people.some(person => isOff(company, person, date))
    if (!days.some(changes))
      return saved(0, `Nothing was changed: none of these days is a day off (${Combination}).`)
    // Both kinds of day are written, so former days off within the range become workdays. No shift
    // is passed on.
    for (const person of people)
      for (const date of days) plan(company, person, date, { isOff: weekdays.includes(weekdayOf(date)) })
    tell(asking, people, `${Combination} off`, days)
    return saved(1, 'Weekly off pattern applied successfully.')
  },
}

export const microService: Answers['microService'] = {
  getRateCards(asking) {
    needsAccess(asking.company)
    // comboID stands after the spread so that null replaces the card's own.
    return {
      payGroupMaster: rateCards,
      employeePayGroup: peopleOf(asking, asking.body.employeeCodes).map(person => ({
        employeeCode: person.code,
        ...cardOf(asking.company, person),
        comboID: null,
      })),
    }
  },
  changeRateCard(asking) {
    const { company, body } = asking
    needsAccess(company)
    const card =
      rateCards.find(one => one.payGroupID === body.payGroupID && one.comboID === body.comboID) ??
      refuse('Unknown rate card.')
    // All people are resolved before the first card is set, so one refused name leaves every rate
    // as it was.
    const people = peopleOf(asking, body.employeeCodes)
    for (const { code } of people) changedCards(company).set(code, card)
    for (const one of people)
      notify(one, `Your rate has changed: ${card.payGroupDescription}`, 'It holds from today.', company.now())
  },
}
