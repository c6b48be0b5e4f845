/*
 * Shows a manager one day of their team: the figures of a shift as a pie, and below it the people
 * with their hours. The day selected drives two separate requests, one for the counts and one for
 * the list. Shift, status and search text are kept in the page and send no request: the shift
 * changes the figures, the other two narrow the list. A tap on a person opens their timecard for
 * the same day.
 */
import { type Day, today } from '#base/days'
import { holding } from '#base/plainText'
import { trackView } from '#device/analytics'
import { askZone, companyDay } from '#features/time/attendance/companyClock'
import { attendanceNavigationView } from '#features/time/attendance/navigation'
import { isFieldShown } from '#features/time/attendance/store'
import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { pieChart } from '#ui/chart'
import { select } from '#ui/choices'
import { toldTime } from '#ui/dayName'
import { dayStepper } from '#ui/dayStepper'
import { Following } from '#ui/following'
import { FollowingList } from '#ui/followingList'
import { found } from '#ui/found'
import { avatar, faceOf, nameAndCode } from '#ui/person'
import { searchBox } from '#ui/searchBox'
import { emptyState, Fetched, failedLine, loadingRows } from '#ui/states'
import { chips } from '#ui/tabs'
import { usually } from '#ui/usually'
import { countWithStatus, sharesOf, type TeamStatus, teamStatuses } from './figures'
import {
  type AttendingMember,
  allShifts,
  getMyTeamData,
  getShiftDetail,
  type TeamDay,
  teamPageSize,
} from './teamAttendance.server'

/**
 * A missing time is dropped along with the dash, so somebody who has not left yet shows only when
 * they came. With neither time the result is empty, which `figures` uses to leave the line out.
 */
const hoursOf = ({ inTime, outTime }: Pick<AttendingMember, 'inTime' | 'outTime'>) =>
  [inTime, outTime].flatMap(clock => (clock ? toldTime(clock) : [])).join(' – ')

const nameOf = ({ employeeName, employeeCode }: AttendingMember) => employeeName || employeeCode

/** The manager's own day, which begins later or earlier than the company's where they are elsewhere. */
const ownDay = () => [today(), companyDay()].sort()[0]!

/** Who of a manager's team is in on a day. */
export default class TeamAttendance extends View {
  @found @usually(ownDay) private selectedDate!: Day
  @state() private selectedShiftId = allShifts
  @found @state() private selectedFilter: TeamStatus | 'All' = 'All'
  @state() private searchText = ''

  private hasShiftChoice = new Fetched(this, () => isFieldShown('Shift'))
  /** The company's day may begin while the page is open, and at another time than the phone's. */
  private day = new Following(this, () => this.selectedDate, getShiftDetail)
  /**
   * Only the day decides what is fetched. The status and the search text are applied by `isListed`
   * to the rows that have come, so they must not be part of the question here. Pages count from 1.
   */
  private members = new FollowingList(
    this,
    () => this.selectedDate,
    (date, page) => getMyTeamData(date, page, this.signal),
    { size: teamPageSize, first: 1 },
  )

  override async init() {
    trackView('teamAttendance')
    // A failure is swallowed on purpose, as the page can also work without the answer. The update
    // afterwards is asked for by hand because `companyDay` is read while rendering and is no state
    // of the view.
    await askZone().catch(() => {})
    this.requestUpdate()
  }

  private openTimecard(member: AttendingMember) {
    // Encoded so that a code with a slash or a space stays one part of the address.
    navigate(`timecard/${encodeURIComponent(member.employeeCode)}/${this.selectedDate}`)
  }

  /**
   * Another day may have other shifts, so the choice goes back to all of them, and with it the
   * status filter.
   */
  private showDay = (date: Day) => {
    this.selectedDate = date
    this.changeShift(allShifts)
  }

  /** Changes the figures only: the list stays that of all shifts. */
  private changeShift = (shiftId: string) => {
    this.selectedShiftId = shiftId
    this.selectedFilter = 'All'
  }

  /**
   * The code is searched along with the name, so either finds a person. Where the name is missing,
   * `nameOf` already gives the code, which then merely stands there twice.
   */
  private isListed = (member: AttendingMember) =>
    (this.selectedFilter === 'All' || member.attStatus === this.selectedFilter) &&
    holding(this.searchText)(`${nameOf(member)} ${member.employeeCode}`)

  override render() {
    const { value: day } = this.day
    // The figures wait for both answers: without knowing whether shifts may be chosen, the choice
    // would pop in above the pie later.
    const isLoading = this.day.isLoading || this.hasShiftChoice.isLoading
    return html`<main class="app-main">
      ${attendanceNavigationView()}
      <section class="card mb-2">
        <div class="card-body px-2">
          ${dayStepper({
            date: this.selectedDate,
            limits: { first: '1900-01-01', last: companyDay() },
            latest: companyDay(),
            refusal: t('Please choose today or an earlier day.'),
            onDate: this.showDay,
          })}
          ${isLoading ? loadingRows(5) : day && this.figures(day)}
          ${failedLine(this.day, t('The counts did not load'))}
        </div>
      </section>
      ${this.filters(day)}
      ${searchBox({
        label: t('Name or code'),
        text: this.searchText,
        onInput: text => {
          this.searchText = text
        },
      })}
      ${this.list()}
    </main>`
  }

  private figures(day: TeamDay) {
    // Stays undefined where all shifts are selected and none bears that id, so no hours are shown
    // then.
    const shift = day.shifts.find(({ shiftID }) => shiftID === this.selectedShiftId)
    const shares = sharesOf(day, this.selectedShiftId)
    const sum = shares.reduce((all, { count }) => all + count, 0)
    // The choice of shift has to stay even when the selected one has nobody to count, or there
    // would be no way back to another shift.
    if (!shares.length && !this.hasShiftChoice.value) return nothing
    return html`<div class="form px-2">
      ${
        this.hasShiftChoice.value
          ? select({
              id: 'taSelectShift',
              label: t('Shift'),
              value: this.selectedShiftId,
              choices: [
                { value: allShifts, label: t('All shifts') },
                ...day.shifts.map(({ shiftID, shiftName }) => ({ value: shiftID, label: shiftName })),
              ],
              onChange: this.changeShift,
            })
          : nothing
      }
      ${shift && hoursOf(shift) ? html`<p class="box"><i class="bi bi-clock"></i>${hoursOf(shift).toUpperCase()}</p>` : nothing}
      ${
        shares.length
          ? pieChart({
              label: t('Percentage'),
              slices: shares.map(slice => ({ ...slice, label: t(slice.label) })),
              format: share => `${share.toFixed(1)}%`,
            })
          : nothing
      }
      ${
        shares.length && this.selectedDate === companyDay()
          ? html`<small class="text-center">${t('People counted so far: {count}', { count: sum })}</small>`
          : nothing
      }
    </div>`
  }

  private filters(day?: TeamDay) {
    // The counts follow the selected shift. Until the day has loaded they are undefined, not 0, so
    // the filters can be shown without claiming that nobody is there.
    const counted = (Object.keys(teamStatuses) as TeamStatus[]).map(value => ({
      value,
      label: t(teamStatuses[value].label),
      count: day && countWithStatus(day, this.selectedShiftId, value),
    }))
    return chips<TeamStatus | 'All'>({
      label: t('Attendance status'),
      value: this.selectedFilter,
      choices: [{ value: 'All', label: t('All') }, ...counted],
      onChange: filter => {
        this.selectedFilter = filter
      },
    })
  }

  private list() {
    const { rows, hasMore, error } = this.members
    // "Nobody found" is said only when the list has come to its end without an error, since a page
    // still to come may hold a match. A list with no rows at all falls through to the other
    // message, about an empty team.
    if (rows.length && !hasMore && !error && !rows.some(this.isListed))
      return emptyState({ title: t('Nobody found') })
    // A row that doesn't match becomes an empty template, so `members` still goes through all its
    // rows and the filter stays a matter of display.
    return this.members.show(member => (this.isListed(member) ? this.row(member) : html``), {
      empty: { title: t('Nobody in your team on this day') },
    })
  }

  private row(member: AttendingMember) {
    const { shiftName, attStatus } = member
    // Without a code there is no timecard to open, so the row is shown but can't be tapped. A
    // member without a status gets no badge.
    return html`<button
      class="list-group-item list-group-item-action"
      ?disabled=${!member.employeeCode}
      @click=${() => this.openTimecard(member)}
    >
      ${avatar(nameOf(member), faceOf(member.employeeCode, member.employeePhoto))}
      <span>
        ${nameAndCode(nameOf(member), member.employeeCode)}
        <small>${shiftName}</small>
        <small>${hoursOf(member)}</small>
      </span>
      ${attStatus ? badge(teamStatuses[attStatus].tone, teamStatuses[attStatus].label) : nothing}
      <i class="bi bi-chevron-right"></i>
    </button>`
  }
}
