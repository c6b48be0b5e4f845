import { addDays, type Day, isDay } from '#base/days'
import { t } from '#base/translate'
import { somethingWrong } from '#server/errors'
import { dayText } from '#ui/dayName'
import type { SeparationType } from '../separation.server'
import { keys, type SeparationValues } from './fields'
import type { SeparationConfiguration, SeparationVerdict } from './forms.server'

/** A whole number in a text; 0 where there is none. */
export const leadingNumber = (value: unknown) => Number.parseInt(String(value), 10) || 0

/** The company's rules for dates, in days, and its disclaimer. */
export function settingsOf(list: SeparationConfiguration['intendedLWDConfigs']) {
  const values = new Map(list.map(({ keyName, keyValue }) => [keyName.toLowerCase(), keyValue]))
  return {
    maxlwd: leadingNumber(values.get('maxlwd')),
    maxdor: leadingNumber(values.get('maxdor')),
    totalDaysBackDaysAllw: leadingNumber(values.get('lwddayspriortodor_quenta')),
    maxBackRelievingDate: leadingNumber(values.get('isallowlwdpriortodor_quenta')),
    DORBackDatedOnEmp: leadingNumber(values.get('dorbackdatedonemp')),
    DORBackDatedOnMgHr: leadingNumber(values.get('dorbackdatedonmghr')),
    disclaimerMsg: values.get('esepdisclaimer') ?? '',
  }
}

export const checkIfAbsconding = (type?: SeparationType) => /abscond/i.test(type?.name ?? '')

export interface DateRules {
  settings: ReturnType<typeof settingsOf>
  /** How far the date of resignation may lie back. */
  daysBack: number
  type?: SeparationType
  today: Day
}

interface Limits {
  min?: Day
  max?: Day
}

const lastDays: string[] = [keys.lastDay, keys.actualLastDay, keys.intendedLastDay]

export function limitsOf(key: string, resigned: Day, { settings, daysBack, type, today }: DateRules): Limits {
  const ahead = (from: Day, days: number) => (days > 0 && addDays(from, days)) || undefined
  if (key === keys.resigned) return { min: addDays(today, -daysBack), max: ahead(today, settings.maxdor) }
  if (!lastDays.includes(key)) return {}
  const mayLieBefore = settings.maxBackRelievingDate > 0 || type?.isAllowLwd
  const isAbsconding = checkIfAbsconding(type)
  const isPast = type?.isNotAllowFutureLwd || isAbsconding
  const [max] = [ahead(resigned, settings.maxlwd), isPast ? today : undefined].sort()
  // Who stays away may have left long before anybody gave notice of it.
  const [from] = [resigned, isAbsconding ? addDays(today, -daysBack) : resigned].sort()
  return { min: addDays(from!, mayLieBefore ? -settings.totalDaysBackDaysAllw : 0) || undefined, max }
}

export function limitFault(label: string, day: Day, { min, max }: Limits) {
  if (!day) return
  if (!isDay(day)) return t('Please enter a valid date for {label}.', { label: t(label) })
  if (min && day < min) return t('{label} cannot be before {min}.', { label: t(label), min: dayText(min) })
  if (max && day > max) return t('{label} cannot be after {max}.', { label: t(label), max: dayText(max) })
}

/** The date of resignation is the first day of notice. */
export const endOfNotice = (resigned: Day, period: number) => addDays(resigned, Math.max(period - 1, 0))

/** The field that says when the employee is relieved. */
export const relievingKey = (values: SeparationValues) =>
  keys.lastDay in values ? keys.lastDay : keys.actualLastDay

const leadIns: Record<string, string> = {
  [keys.actualLastDay]: 'The actual last working',
  [keys.resigned]: 'The date of resignation',
  [keys.lastDay]: 'The last working',
  [keys.intendedLastDay]: 'The intended last working',
}

/** The server's refusal of a picked date, said of the field that it was picked for. */
export function refusalText(key: string, { message, nextValidDate }: Omit<SeparationVerdict, 'isValid'>) {
  const at = message.search(/\bday\b/)
  const leadIn = key in leadIns ? `${t(leadIns[key]!)} ` : ''
  const said = at < 0 ? message : leadIn + message.slice(at)
  const offer = nextValidDate ? `${t('The next valid date set is')} ${dayText(nextValidDate)}` : ''
  return said + offer || t(somethingWrong)
}
