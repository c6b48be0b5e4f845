/*
 * Shows the user's gems for a period, narrowed by direction, filters and a search, in one of three
 * views. The form, the filters and the session's variables hold the choices, and getters derive
 * the year, the range and the period from them. The summary and the list both follow that period,
 * so a changed choice leads to a new request without a call from its handler. The years come
 * first: until they are there, no period exists and neither of the two is asked for.
 */
import { today } from '#base/days'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { faultText, field } from '#ui/field'
import { filterButton, searchRow } from '#ui/filterButton'
import { Following } from '#ui/following'
import { FollowingList } from '#ui/followingList'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { Fetched, failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { companyWord } from '../configuration'
import { gemGiven } from '../giving/gemGiven'
import { getRNRCustomAwardGiverDetails, rewardsPaging } from '../rewards.server'
import { getMyActivities, getMyDashboardDetails, type RewardPeriod } from './dashboard.server'
import { gemEntries, opensMonth } from './gemEntries'
import {
  counter,
  dateRange,
  type GemFilters,
  gemQuery,
  noChoices,
  withBadgeSelected,
  withChoices,
} from './gemFilters'
import { loadingBadges, receivedBadges } from './receivedBadges'

const views = [
  ['timeline', 'Timeline', icon('clock-history')],
  ['list', 'List', icon('list-ul')],
  ['certificate', 'Certificate', icon('patch-check')],
] as const

/** The gems that the user has given and received, with their certificates. */
export default class MyGems extends View {
  /**
   * Replaced as a whole on a change, because a change inside the object would not redraw the view.
   */
  @state() private filters: GemFilters = noChoices
  @state() private hasDates = false
  private form = new Form(this, { year: '', from: '', to: '' }, undefined, { isSearch: true })
  private search = new TypedSearch(this, () => this.requestUpdate(), { leastLength: 3 })
  private giver = new Fetched(this, getRNRCustomAwardGiverDetails)
  private summary = new Following(
    this,
    () => this.period,
    period => getMyDashboardDetails(period),
  )
  /**
   * The query is undefined as long as the period is, and then nothing is asked for. The view is
   * not part of the query, so a switch of view keeps the rows.
   */
  private activities = new FollowingList(
    this,
    () =>
      this.period && {
        ...this.period,
        ...gemQuery(this.filters),
        givenOrReceived: this.direction,
        searchText: this.search.text,
      },
    getMyActivities,
    rewardsPaging,
  )

  override init() {
    // The new gem is dated today, so dates or an older year could hide it. Both are cleared before
    // the list loads. The direction and the filters stay as they are.
    gemGiven.listen(() => {
      this.showDates(false)
      this.form.set({ year: '' })
      // It may be the first one of a year.
      this.giver.renew()
      // Asked for outright, because the query may be the same as before and then would not cause a
      // request.
      this.activities.load()
    }, this.signal)
  }

  private get direction() {
    // Received, unless the session holds another choice.
    return sessionVars.gemsReceivedGivenFilterValue ?? '2'
  }

  private get activityView() {
    return sessionVars.rnrGemActivityView ?? 'certificate'
  }

  private get years() {
    // Empty while the years load and also when they fail, which disables the field and makes 'All'
    // the year.
    return this.giver.value?.calendarData.map(({ year }) => year) ?? []
  }

  /** The latest one, until the user chooses. */
  private get year() {
    // An empty string means that nothing was chosen, hence `||`. 'All' is a choice of its own and
    // must not fall back to the latest year. With 2026-2027 and 2025-2026 on offer, '' gives
    // 2026-2027.
    return this.form.values.year || (this.years[0] ?? 'All')
  }

  private get range() {
    // With 2026-12-01 as the first day, no last day and 2026-12-26 as today, the range is
    // 2026-12-01 to 2026-12-26.
    return dateRange(this.form.values.from, this.form.values.to, today())
  }

  /** None until the years have come, and while the dates are the wrong way round. */
  private get period(): RewardPeriod | undefined {
    const { isReversed, ...dates } = this.range
    // This asks whether the years are loading, not whether they came. If they fail, the gems still
    // show, without a bound by year.
    if (isReversed || this.giver.isLoading) return undefined
    // The server takes an empty year for no bound, so 'All' stays within this view.
    return { year: this.year === 'All' ? '' : this.year, ...dates }
  }

  private keep(choice: Partial<SessionVars>) {
    // The session's variables are plain values that outlast the view. A change to them redraws
    // nothing by itself, so the update is requested by hand.
    Object.assign(sessionVars, choice)
    this.requestUpdate()
  }

  private showDates(hasDates: boolean) {
    this.hasDates = hasDates
    // The days are cleared on hiding as well as on showing, so a range that is out of sight can't
    // narrow the list.
    this.form.set({ from: '', to: '' })
  }

  private changeFilter = async () => {
    const choices = await showPopup('rnrGemFilterPopup', this.filters)
    // A popup that closes without an answer leaves the filters alone.
    if (choices) this.filters = withChoices(this.filters, choices)
  }

  override render() {
    // Looked up once for all rows. The row at index 0 has none before it, and so opens its month
    // in the timeline.
    const entry = gemEntries[this.activityView]
    return html`
      ${this.periodFields()}
      ${
        this.giver.isLoading
          ? loadingBadges()
          : receivedBadges(this.summary, this.filters.badgeSelected, badgeId => {
              this.filters = withBadgeSelected(this.filters, badgeId)
            })
      }
      ${searchRow(this.search.show(t('Search activities')), filterButton(counter(this.filters), this.changeFilter))}
      ${this.switches()}
      ${
        this.range.isReversed
          ? nothing
          : this.activities.show(
              (given, index) =>
                entry(given, { before: this.activities.rows[index - 1], isReceived: this.direction === '2' }),
              {
                className: 'stack',
                isHeaded: this.activityView === 'timeline' ? opensMonth : undefined,
                empty: {
                  icon: icon('gem'),
                  title: t('No gems found'),
                  text: t('Try another year or fewer filters.'),
                },
              },
            )
      }`
  }

  private periodFields() {
    // The last day that is filled in shows in its field while the form's own value stays empty. It
    // therefore moves along with today until the user types one.
    const { toDate, isReversed } = this.range
    const date = { type: 'date', max: today() } as const
    return html`<div class="form mb-3">
      <div class="d-flex align-items-center gap-1">
        <div class="flex-fill">
          ${select({
            ...this.form.bind('year'),
            label: t('Financial year'),
            value: this.year,
            choices: [
              { value: 'All', label: t('All') },
              ...this.years.map(year => ({ value: year, label: year })),
            ],
            isDisabled: !this.years.length,
          })}
        </div>
        <button
          class="btn btn-icon ${this.hasDates ? 'btn-light' : ''}"
          type="button"
          aria-label=${t('Date range')}
          aria-pressed=${this.hasDates}
          @click=${() => this.showDates(!this.hasDates)}
        >
          <i class="bi bi-calendar-range"></i>
        </button>
      </div>
      ${failedLine(this.giver, t('The financial years did not load'))}
      ${
        this.hasDates
          ? html`<div class="row">
              <div class="col-6">${field({ label: t('From'), ...date, ...this.form.bind('from') })}</div>
              <div class="col-6">${field({ label: t('To'), ...date, ...this.form.bind('to'), value: this.form.values.to || toDate })}</div>
            </div>`
          : nothing
      }
      ${faultText(isReversed ? t('From date cannot be after to date.') : undefined)}
    </div>`
  }

  private switches() {
    return html`<div class="d-flex flex-wrap justify-content-between">
      ${chips({
        label: t('Direction'),
        value: this.direction,
        choices: [
          { value: '2', label: companyWord('Received') },
          { value: '1', label: companyWord('Given') },
          { value: '3', label: t('All') },
        ],
        onChange: direction => this.keep({ gemsReceivedGivenFilterValue: direction }),
      })}
      <div class="d-flex mb-2" role="group" aria-label=${t('View')}>
        ${views.map(
          ([name, label, picture]) => html`<button
            class="btn btn-icon ${name === this.activityView ? 'btn-light' : ''}"
            type="button"
            aria-label=${t(label)}
            aria-pressed=${name === this.activityView}
            @click=${() => this.keep({ rnrGemActivityView: name })}
          >
            ${picture}
          </button>`,
        )}
      </div>
    </div>`
  }
}
