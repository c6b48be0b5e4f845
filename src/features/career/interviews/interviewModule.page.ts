/*
 * Lists the interviews of one day, or those of all days that fit a search, and opens the feedback
 * form for one of them. The schedule getter turns the page's state into the request, so a change
 * of day or search text has to be set before the list is loaded. Picking a day in the calendar
 * ends a search. When the form closes, the list is refreshed or moves to the day of that
 * interview.
 */
import { type Day, today } from '#base/days'
import { dotted } from '#base/lines'
import { trackView } from '#device/analytics'
import { header } from '#frame/header'
import { showPopup } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { dayName, dayText } from '#ui/dayName'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { staying } from '#ui/staying'
import { usually } from '#ui/usually'
import {
  getInterviewDays,
  getScheduleList,
  type Interview,
  interviewsPageSize,
  type Schedule,
} from './interviews.server'
import { outcomeBadge } from './outcomes'

/** The interviewer's desk. */
export default class InterviewModule extends View {
  /**
   * Follows the current day until the user picks one.
   */
  @staying @usually(today) private selectedDate!: Day
  /** A search goes through all days, also one for nothing. */
  @state() private searchText?: string

  /**
   * The server counts its pages from 1. The size is the same constant that the request sends.
   */
  private scheduleList = new Paged(this, index => getScheduleList(this.schedule, index), {
    size: interviewsPageSize,
    first: 1,
  })

  /** The days with interviews, by the months that the calendar has shown. */
  private months = new Map<string, Day[]>()

  /**
   * Gives the day or the text, not both. The test is for undefined because an empty text is also a
   * search, one that finds all days.
   */
  private get schedule(): Schedule {
    const { selectedDate, searchText } = this
    return searchText === undefined ? { selectedDate } : { searchText }
  }

  override init() {
    trackView('interview_assessment')
  }

  search(searchText: string) {
    this.searchText = searchText
    this.scheduleList.load()
  }

  /**
   * Closing the search leaves the list on all days; it does not return to the chosen day.
   */
  cancelSearch() {
    this.search('')
  }

  private showDay(selectedDate: Day) {
    header.set({ isSearching: false })
    this.searchText = undefined
    this.selectedDate = selectedDate
    this.scheduleList.load()
  }

  /**
   * An arrow function, as the popup calls it detached from this page. A month without interviews
   * is kept too, since an empty list passes the ??. A failed read throws before it is stored, so
   * that month is asked for again.
   */
  private daysOf = async (month: string) => {
    const days = this.months.get(month) ?? (await getInterviewDays(month))
    this.months.set(month, days)
    return days
  }

  private async addDateTime() {
    const day = await showPopup('interviewCalendar', {
      chosen: this.schedule.selectedDate,
      daysOf: this.daysOf,
    })
    if (day) this.showDay(day)
  }

  private async openFeedback(interview: Interview) {
    await showPopup('interviewFeedback', { interview })
    // The page may have been left while the form was open.
    if (this.signal.aborted) return
    const day = interview.InterviewDate ?? this.selectedDate
    // During a search the schedule has no day, so this never matches and the list goes to the
    // interview's day: a hit on 28 December leads to the list of 28 December.
    if (day === this.schedule.selectedDate) this.scheduleList.refresh()
    else this.showDay(day)
  }

  override render() {
    const { selectedDate, searchText } = this.schedule
    return html`<main class="app-main stack">
      <div class="list-group">
        <button class="list-group-item list-group-item-action" aria-haspopup="dialog" @click=${this.addDateTime}>
          <span class="icon"><i class="bi bi-calendar3"></i></span>
          <span><small>${t('Date')}</small><b>${dayName(selectedDate) || t('All days')}</b></span>
          <i class="bi bi-chevron-down"></i>
        </button>
      </div>
      ${this.scheduleList.show(interview => this.row(interview), {
        empty: {
          icon: icon('person-video2'),
          title: t(searchText ? 'Nobody found' : 'No interviews'),
          text: selectedDate && t('The calendar marks the days that have some.'),
        },
      })}
    </main>`
  }

  private row(interview: Interview) {
    const { CandidateName, CandidatePhoto, Position, InterviewDate, InterviewTime, outcome } = interview
    // The date is given just in a search, where rows of several days stand together.
    const day = !this.schedule.selectedDate && dayText(InterviewDate)
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.openFeedback(interview)}>
      ${avatar(CandidateName, CandidatePhoto)}
      <span>
        <b>${CandidateName || t('Candidate')}</b>
        <small>${dotted(day, InterviewTime, Position)}</small>
      </span>
      ${outcome ? outcomeBadge(outcome) : html`<i class="bi bi-chevron-right"></i>`}
    </button>`
  }
}
