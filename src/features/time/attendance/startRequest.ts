/*
 * Takes the chosen days through the checks of a request and opens its form. requestButtons offers
 * what the company allows, and each button's start receives the days. Kinds for a single day go
 * through onlyDay and isOpenOn, then load what their form needs; outdoor duty, work from home and
 * leave go through takesStretch instead, unless single days are allowed in one application. A
 * check that refuses has already told the user or asked them, so its caller just stops. The days
 * must be in ascending order, since the first and last are taken as the ends.
 */
import { type Day, eachDay } from '#base/days'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { deviceAndUser, track } from '#device/analytics'
import { aurLeaveTypeChange } from '#features/time/leave/leave.server'
import { navigate } from '#frame/pages'
import { alert, confirm, showPopup, tell } from '#frame/popups'
import { needNetwork } from '#server/errors'
import { daySpan } from '#ui/dayName'
import { icon } from '#ui/icon'
import {
  getParallelRegularizationExecution,
  getWeeklyOffDetails,
  type RequestKind,
  regularizationInfo,
  shiftChangeInfo,
} from './attendance.server'
import { applicability, attendanceMonth, dayOff } from './store'

const { messageTitle, messageSubject } = textMessages

/**
 * Callers don't await this, so collecting the device and user details doesn't hold up the request.
 * It is called before the checks, so refused attempts are logged too.
 */
async function logAnalytics(action: string) {
  track('attendance', action, await deviceAndUser())
}

/** The one chosen day; with none or several, says what is missing. */
function onlyDay(
  days: string[],
  none: keyof typeof messageSubject,
  several: keyof typeof messageSubject,
  severalTitle: keyof typeof messageTitle = 'errorTitle',
) {
  // In the other cases the result is undefined once the message is on its way, and callers need
  // only test for a missing day.
  if (days.length === 1) return days[0]
  if (days.length) {
    // One of them may stand in another month, out of sight.
    const message = `${t(messageSubject[several])} ${t('Tap Clear, then choose the day again.')}`
    alert({ title: t(messageTitle[severalTitle]), message })
  } else tell(messageSubject[none], messageTitle.errorTitle)
}

/** Whether the company takes this kind of request for the day; says when it would, where it doesn't. */
async function isOpenOn(day: string, kind: RequestKind, onlyBetween: string) {
  // The dates in the reply fill the placeholders of onlyBetween, as in “between 1 Feb 2026 and 17
  // Mar 2026”. The texts passed in must therefore keep {fromDate} and {toDate}.
  const { flag, fromDate, toDate } = await applicability(kind, day)
  if (flag) return true
  alert({
    title: t(messageTitle.ohSnapTitle),
    message: t(onlyBetween, { fromDate, toDate }),
  })
  return false
}

/** All that the correction of a day starts with; says why where the day can't be corrected. */
export async function regularizationOf(day: string) {
  if (!(await isOpenOn(day, 'REG', 'Regularize can only be applied between {fromDate} and {toDate}'))) return
  const data = await (settings.isSelvaneCustomer ? regularizationInfo : getParallelRegularizationExecution)(
    day,
  )
  // A day without swipe details has nothing to correct. The result is then undefined, as it is for
  // a day outside the allowed dates, and the user has been told in both cases.
  if (data.swipeDetails.length) return data
  tell(messageSubject.regularizeNotAllowed, messageTitle.sorry)
}

async function regularize(days: string[]) {
  logAnalytics('apply_regularize')
  const day = onlyDay(days, 'chooseOneRegularizeDate', 'regularizeOnlyOne')
  const data = day && (await regularizationOf(day))
  if (data) showPopup('regularization', data)
}

async function extraTime(days: string[]) {
  logAnalytics('apply_extra_time')
  // Unlike the other single-day kinds, extra time may start without a day; its form then opens
  // with no date set. So onlyDay below never meets an empty list, and its text for that case is
  // never shown.
  if (!days.length) return showPopup('applyExtraTime', {})
  const day = onlyDay(days, 'extraTimeOnlyOne', 'extraTimeOnlyOne')
  if (day && (await isOpenOn(day, 'ET', 'Extra Time can only be applied between {fromDate} and {toDate}')))
    showPopup('applyExtraTime', { selectedDate: day })
}

async function applyShiftChange(days: string[]) {
  logAnalytics('apply_shift_change')
  const day = onlyDay(days, 'chooseOneShiftChangeDate', 'shiftChangeOnlyOne')
  if (
    !day ||
    !(await isOpenOn(day, 'SC', 'Shift change can only be applied between {fromDate} and {toDate}'))
  )
    return
  // The popup opens only once the shift data has arrived, as the argument is awaited first.
  showPopup('applyShiftChangePopup', { date: day, data: await shiftChangeInfo(day) })
}

async function swapWeeklyOFF(days: string[]) {
  logAnalytics('swap_weekly_off')
  const day = onlyDay(days, 'chooseOneSwapDate', 'swapWeeklyOffOnlyOne', 'sorry')
  if (!day || !(await isOpenOn(day, 'WO', 'WeekOff can only be swapped between {fromDate} and {toDate}')))
    return
  // Months count from 1 here: '2026-03-22' asks for attendanceMonth(2026, 3). The day itself stays
  // a string, as it is the key in the map of days.
  const [year, month] = day.split('-')
  const record = (await attendanceMonth(Number(year), Number(month))).days.get(day)?.record
  // A day without a record is refused as well. This comes after the date check, so a day outside
  // the allowed range hears about the range instead.
  if (record?.result !== 'WO') return tell('Please select any cell with WO status.')
  const { Table2, Table4 } = await getWeeklyOffDetails()
  showPopup('weeklyoff', {
    shiftDetails: Table2,
    dateRange: Table4,
    selectedDate: day,
  })
}

/** Some requests take all days from the first to the last. Whoever has left out a working day between them is asked. */
async function takesStretch(days: Day[]) {
  const [from, to] = [days[0], days.at(-1)]
  // With 18 and 20 chosen, the 19th decides: a working day leads to the question, a day off
  // doesn't. An empty choice or a single day passes without one.
  if (!from || !to || eachDay(from, to).every(day => days.includes(day) || dayOff(day))) return true
  return confirm({
    title: t('All days, {days}?', { days: daySpan(from, to) }),
    message: t('One request takes them all. Single days need a request each.'),
    btnText: t('Continue'),
  })
}

/** Whether one application may hold single days, each with its own remark. */
const hasSingleDays = (canApplyFor: string[]) => canApplyFor.includes('MultipleDaysInSingleOdApp')

async function openAway(name: 'applyOutDoor' | 'applyWorkFromHome', dates: string[], canApplyFor: string[]) {
  const isSeveral = hasSingleDays(canApplyFor)
  // Where single days are allowed, gaps between them are meant to stay, so the question is skipped
  // and the form gets the dates as chosen.
  if (isSeveral || (await takesStretch(dates))) showPopup(name, { dates, isSeveral })
}

export function openOutdoor(days: string[], canApplyFor: string[]) {
  track(sessionVars.currentPage ?? '', 'Outdoor', 'ShowOutDoorPopup')
  return openAway('applyOutDoor', days, canApplyFor)
}

/** Opens the leave form for the chosen days; some companies want to hear of the leave type before. */
export async function applyForLeave(days: string[], type?: string) {
  if (!(await takesStretch(days))) return
  if (type && sessionVars.aus) {
    // Stands outside the catch below: if this rejects, the form doesn't open, whereas a failed
    // call about the leave type is ignored.
    await needNetwork()
    await aurLeaveTypeChange(type).catch(() => {})
  }
  // Without chosen days both dates are undefined and the form opens without them.
  showPopup('applyLeave', { type, fromDate: days[0], toDate: days.at(-1) })
}

export interface RequestButton {
  isForLeave?: boolean
  label: string
  icon: ReturnType<typeof icon>
  /** Begins the request for the chosen days, which stand in order. */
  start: (days: string[]) => unknown
}

const outdoorNames = ['outdoor', 'outdoor / wfh', 'outdoor/offsite']

/** The kind of outdoor duty that the company allows, as it names it. */
export const outdoorName = (canApplyFor: string[]) =>
  settings.isSelvaneCustomer
    ? canApplyFor.some(name => name.includes('Outdoor')) && 'Outdoor'
    : canApplyFor.findLast(name => outdoorNames.includes(name.toLowerCase()))

/** The requests that the company allows. */
export function requestButtons(canApplyFor: string[]): RequestButton[] {
  // Compares the whole name regardless of case, so the kinds passed in must be in lower case.
  const allows = (kind: string) => canApplyFor.some(name => name.toLowerCase() === kind)
  const outdoor = outdoorName(canApplyFor)
  // The conditions are judged when requestButtons runs; a later change to the settings or session
  // shows only after another call.
  const buttons: (RequestButton & { isAllowed: boolean })[] = [
    {
      isForLeave: true,
      isAllowed: sessionVars.pageNavigationObject?.LMS === 'Y',
      label: t('Leave'),
      icon: icon('sun'),
      // Passes no type, so the call about the leave type is never made from this button.
      start: days => applyForLeave(days),
    },
    {
      isAllowed: !!outdoor,
      label: t(outdoor || ''),
      icon: icon('briefcase'),
      start: days => openOutdoor(days, canApplyFor),
    },
    {
      isAllowed: !settings.isSelvaneCustomer && allows('work from home'),
      label: t('Work from home'),
      icon: icon('laptop'),
      start: days => openAway('applyWorkFromHome', days, canApplyFor),
    },
    {
      isAllowed: allows('regularize'),
      label: t('Regularize'),
      icon: icon('clock-history'),
      start: regularize,
    },
    {
      isAllowed: allows('shiftchange'),
      label: t('Shift change'),
      icon: icon('arrow-left-right'),
      start: applyShiftChange,
    },
    {
      isAllowed: allows('woff swap'),
      label: t('Swap weekly off'),
      icon: icon('calendar2-minus'),
      start: swapWeeklyOFF,
    },
    {
      isAllowed: !settings.isSelvaneCustomer && allows('extra time'),
      label: t('Extra time'),
      icon: icon('hourglass-split'),
      start: extraTime,
    },
    {
      isAllowed: sessionVars.pageNavigationObject?.LMS === 'Y',
      label: t('Return to duty'),
      icon: icon('door-open'),
      start: () => navigate('dutyResumption'),
    },
  ]
  return buttons.filter(({ isAllowed }) => isAllowed)
}
