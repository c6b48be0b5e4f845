/*
 * Shows objectives by quarter in three tabs, with their average score, and the user's activities
 * in a fourth. The open tab and the chosen quarter decide what is loaded, and the list whose tab
 * is closed has nothing to ask for. The quarter lives in the shared OKR state and not in the page,
 * so it outlasts a visit to another page. The full lists are handed over through the same state,
 * which has to be set before navigating.
 */
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { navigate, type QuickAction } from '#frame/pages'
import { alert, tell } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { tabs } from '#ui/tabs'
import { type Activity, getMyOKRListAndDetails, type ListKind, myActivities, type Okr } from '../okr.server'
import { activityList, noOkrs, okrCards } from '../parts'
import { averageOf, currentQuarter, quarters } from '../rules'
import { okrState, openEditor, shownQuarter, showObjectiveDetails } from '../state'
import { listNames } from './kinds'

const { messageSubject } = textMessages

/**
 * How many rows a tab shows, of objectives and activities alike, before View more.
 */
const shownAtFirst = 5

/**
 * The next page reads the kind as it is made, so it must be in place before the navigation starts.
 */
function showFullList(kind: ListKind) {
  okrState().listed = kind
  navigate('okrCard')
}

/**
 * Hands over the rows already loaded, which spares the next page a request.
 */
function showActivities(activities: Activity[]) {
  okrState().activities = activities
  navigate('okrActivities')
}

const knowMorePopUp = () =>
  alert({ message: t('Average score is calculated by averaging progress of all OKRs') })

const viewMore = (open: () => void) =>
  html`<button class="btn btn-light w-100 mt-2" @click=${open}>${t('View more')}</button>`

const averageCard = (okrs: Okr[]) => html`<section class="card mt-2" aria-label=${t('Average score')}>
  <div class="item py-3">
    <span><small>${t('Average score')}</small><span class="big">${averageOf(okrs)}%</span></span>
    <button class="btn btn-icon" aria-label=${t('About the average score')} @click=${knowMorePopUp}>
      <i class="bi bi-info-circle"></i>
    </button>
  </div>
</section>`

/** The objectives of one kind and quarter, and the user's activities. */
export default class OkrDashboard extends View {
  @found @state() private tab: ListKind | 'activity' = 'myokr'

  /**
   * The second argument tells what is wanted now, and is false on the activities tab, where no
   * objectives are shown. It calls shownQuarter each time instead of keeping the result, so a
   * changed quarter is noticed.
   */
  private okrs = new Following(
    this,
    () => this.tab !== 'activity' && { kind: this.tab, period: shownQuarter() },
    ({ kind, period }) => getMyOKRListAndDetails(kind, period),
  )

  private activities = new Following(
    this,
    () => this.tab === 'activity',
    () => myActivities(quiet),
  )

  override init() {
    trackView('OKR_dashboard')
    // A kind left in created opens its own tab. It is cleared at once, so that a later visit
    // starts at the usual tab again.
    this.tab = okrState().created ?? this.tab
    okrState().created = undefined
  }

  quickActions(): QuickAction[] {
    const { fromDate } = shownQuarter()
    return [
      {
        label: t('Create objective'),
        icon: icon('plus-circle'),
        // Passes on the quarter on show, which need not be the current one.
        run: () => openEditor({ mode: 'objective', fromDate }),
      },
      { label: t('My Teams'), icon: icon('people'), run: () => navigate('okrMyTeamsLayout') },
      { label: t('View more'), icon: icon('list-ul'), run: () => showFullList('myokr') },
      { label: t('Activities'), icon: icon('clock-history'), run: this.showMyActivities },
    ]
  }

  /**
   * Asks for the activities itself, since the tab's list is loaded only while that tab is open.
   * The page's signal goes along with the request. An empty answer is told here, so this way never
   * leads to an empty page.
   */
  private showMyActivities = async () => {
    const activities = await myActivities({ anyCode: true, signal: this.signal })
    if (activities.length) showActivities(activities)
    else await tell(messageSubject.noActivitiesFound)
  }

  /**
   * The current quarter is stored as undefined and not as itself, so that the dashboard can move
   * on when a new one begins. On 31 December 2026, choosing 2026-10-01 stores undefined, and the
   * next day the period is 2027-01-01; choosing 2026-07-01 stores that quarter, and it stays.
   */
  private changePeriod = (fromDate: string) => {
    const isCurrent = fromDate === currentQuarter().fromDate
    okrState().selectedQuater = isCurrent
      ? undefined
      : quarters().find(period => period.fromDate === fromDate)
    // The quarter is kept outside the page, so Lit doesn't notice the change by itself.
    this.requestUpdate()
  }

  private okrTab(kind: ListKind) {
    const showAll = () => showFullList(kind)
    // Only the cards are cut. The average and the count use the whole list: with 8 objectives the
    // heading says 8, the average covers all 8, and 5 cards follow.
    const list = (okrs: Okr[]) => html`${averageCard(okrs)}
    ${section(
      { title: t(listNames[kind]), all: { label: `${okrs.length} ${t('in all')}`, onClick: showAll } },
      html`${okrCards(okrs.slice(0, shownAtFirst), showObjectiveDetails)} ${viewMore(showAll)}`,
    )}`
    // The period stands outside what show draws, so the user can still leave a quarter that is
    // empty or did not load. Its first day serves as a quarter's value, from which changePeriod
    // finds the quarter again.
    return html`${select({
      id: 'okrPeriod',
      label: t('Period'),
      value: shownQuarter().fromDate,
      choices: quarters().map(({ fromDate, label }) => ({ value: fromDate, label })),
      onChange: this.changePeriod,
    })}
    <div class="mt-2">${this.okrs.show(list, { empty: noOkrs(kind) })}</div>`
  }

  private activityTab() {
    // The button gets the uncut list, so the page it opens has the activities that are left out
    // here.
    return this.activities.show(
      all => html`${activityList(all.slice(0, shownAtFirst))} ${viewMore(() => showActivities(all))}`,
      { empty: { icon: icon('clock-history'), title: t(messageSubject.noActivitiesFound) } },
    )
  }

  override render() {
    const { tab } = this
    return html`<main class="app-main">
      ${tabs({
        label: t('OKRs'),
        value: tab,
        choices: [
          { value: 'myokr', label: t('Mine') },
          { value: 'teamokr', label: t('Team') },
          { value: 'orgokr', label: t('Organization') },
          { value: 'activity', label: t('Activities') },
        ],
        onChange: chosen => {
          this.tab = chosen
        },
      })}
      ${tab === 'activity' ? this.activityTab() : this.okrTab(tab)}
    </main>`
  }
}
