import { ref } from 'lit/directives/ref.js'
import { readDate } from '#frame/dates'
import { addDays, today } from '#frame/days'
import { html, nothing, state, t, View } from '#frame/view'
import { track, trackView, whoAndWhen } from '#session/analytics'
import { settings } from '#session/settings'
import { sessionVars } from '#session/vars'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { failedState, Paged } from '#ui/states'
import { chips } from '#ui/tabs'
import { knownKind, sendBestWishes } from './sendBestWishes'
import { getWishesData, greetingsPageSize, type Wish } from './wishes.server'

declare global {
  interface Views {
    employeeConnect: EmployeeConnect
  }
  interface SessionVars {
    /** The tab of the wishes on show; "currentMonth" is the whole month. */
    activePage: string
    /** Whence the greetings page was opened. */
    viewAllSource: string
  }
}

const tabs = [
  { name: 'yesterday', label: 'Yesterday', days: -1 },
  { name: 'today', label: 'Today', days: 0 },
  { name: 'tomorrow', label: 'Tomorrow', days: 1 },
  { name: 'currentMonth', label: 'This month', days: 0 },
]

function reason({ WishType, Years }: Wish) {
  const kind = knownKind(WishType)
  if (kind !== 'Work Anniversary' || !Years) return t(kind ?? WishType)
  return Years === 1 ? t('1 year here') : `${Years} ${t('years here')}`
}

const dayOf = ({ EventDate }: Wish) =>
  EventDate && readDate(EventDate).toLocaleDateString('en-GB', { day: 'numeric', month: 'long' })

/** Colleagues who celebrate, and a tap to wish them. */
export default class EmployeeConnect extends View {
  @state() private tab = tabs[1]!

  private wishes = new Paged(
    this,
    page => getWishesData(addDays(today(), this.tab.days), page, this.isMonth),
    {
      size: greetingsPageSize,
      first: 1,
    },
  )

  private get isMonth() {
    return this.tab.name === 'currentMonth'
  }

  override init() {
    trackView('home_employee_connect')
  }

  private choose(tab: (typeof tabs)[number]) {
    this.tab = tab
    sessionVars.activePage = tab.name
    this.wishes.load()
  }

  override render() {
    if (settings.isSelvaneCustomer && sessionVars.pageNavigationObject?.EmployeeConnect !== 'Y')
      return nothing
    return section(
      {
        title: t('Wishes'),
        hasArrows: this.wishes.rows.length > 3,
        all: {
          route: 'wishes',
          onClick: () => {
            sessionVars.viewAllSource = 'home'
            track('wishes', 'wishes_all_click', `Wishes view all on home page clicked by ${whoAndWhen('-')}`)
          },
        },
      },
      html`
        ${chips({
          label: t('Day'),
          value: this.tab,
          choices: tabs.map(tab => ({ value: tab, label: t(tab.label) })),
          onChange: tab => this.choose(tab),
        })}
        ${this.people()}`,
    )
  }

  private people() {
    const { error, hasMore } = this.wishes
    const rows = this.wishes.rows.filter(({ EmpName }) => EmpName)
    if (error && !rows.length) return failedState(error, this.wishes.load)
    if (!rows.length && !hasMore) return html`<p class="box small">${t('Nobody to congratulate')}</p>`
    return html`
      <div class="strip cards_h">
        ${rows.map(
          wish => html`<button
            class="item border-0 text-start"
            @click=${() => sendBestWishes({ code: wish.EmpCode, name: wish.EmpName, email: wish.Email }, wish.WishType)}
          >
            ${avatar(wish.EmpName, wish.EmployeePhoto)}
            <span
              ><b>${wish.EmpName}</b><small>${[reason(wish), this.isMonth && dayOf(wish)].filter(Boolean).join(', ')}</small></span
            >
          </button>`,
        )}
        ${
          hasMore
            ? html`<div class="item placeholder-glow" role="status" aria-label=${t('Loading')} ${ref(this.wishes.spinner)}>
                <span class="avatar placeholder"></span>
                <span><b class="placeholder">${t('Birthday today')}</b><small class="placeholder">${t('Birthday')}</small></span>
              </div>`
            : nothing
        }
      </div>`
  }
}
