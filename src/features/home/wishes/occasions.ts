import { formatDate, readDate } from '#base/dates'
import { addDays, today } from '#base/days'
import { inOneLine } from '#base/lines'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { track, whoAndWhen } from '#device/analytics'
import { type AnyView, html, t } from '#frame/view'
import { FollowingList } from '#ui/followingList'
import { avatar, faceOf } from '#ui/person'
import { chips } from '#ui/tabs'
import { knownKind, sendBestWishes } from './sendBestWishes'
import { getWishesData, greetingsPageSize, type Wish } from './wishes.server'

declare global {
  interface SessionVars {
    /** The tab of the wishes, at home and on the greetings page; "currentMonth" is the whole month. */
    activePage: string
    /** Whom the user has wished something, as far as this login knows. */
    wished: Set<string>
  }
}

export const hasWishes = () =>
  !settings.isSelvaneCustomer || sessionVars.pageNavigationObject?.EmployeeConnect === 'Y'

/** To be called when home leads to the greetings page. */
export function showAllWishes() {
  track('wishes', 'wishes_all_click', `Wishes view all on home page clicked by ${whoAndWhen('-')}`)
}

const tabs = [
  { name: 'yesterday', label: 'Yesterday', days: -1 },
  { name: 'today', label: 'Today', days: 0 },
  { name: 'tomorrow', label: 'Tomorrow', days: 1 },
  { name: 'currentMonth', label: 'This month', days: 0 },
]

const activeTab = () => tabs.find(({ name }) => name === sessionVars.activePage) ?? tabs[1]!

const isMonth = () => activeTab().name === 'currentMonth'

export const isToday = () => activeTab().name === 'today'

/** Those who celebrate in the time of the chosen tab. */
export const occasionsFor = (host: AnyView) =>
  new FollowingList(
    host,
    activeTab,
    ({ days }, page) => getWishesData(addDays(today(), days), page, isMonth()),
    {
      size: greetingsPageSize,
      first: 1,
    },
  )

export const timeline = (host: AnyView) =>
  chips({
    label: t('Day'),
    value: activeTab().name,
    choices: tabs.map(({ name, label }) => ({ value: name, label: t(label) })),
    onChange: name => {
      sessionVars.activePage = name
      host.requestUpdate()
    },
  })

function reason({ WishType, Years }: Wish) {
  const kind = knownKind(WishType)
  if (kind !== 'Work Anniversary' || !Years) return t(kind ?? WishType)
  return Years === 1 ? t('1 year here') : `${Years} ${t('years here')}`
}

const dayOf = ({ EventDate }: Wish) => formatDate(readDate(EventDate), { day: 'numeric', month: 'short' })

/** Who celebrates what, as the content of a row. */
export const occasion = (wish: Wish) => html`
  ${avatar(wish.EmpName, faceOf(wish.EmpCode, wish.EmployeePhoto))}
  <span><b>${wish.EmpName}</b><small>${inOneLine(reason(wish), isMonth() && dayOf(wish))}</small></span>`

/** The day is yet to come; the month's list has those of other days, too. */
const isAhead = ({ EventDate = '' }: Wish) =>
  isMonth() ? EventDate.slice(8) > today().slice(8) : activeTab().days > 0

const nameOf = ({ EmpCode, WishType }: Wish) => `${EmpCode} ${WishType}`

export const isWished = (wish: Wish) => !!sessionVars.wished?.has(nameOf(wish))

export async function greet(host: AnyView, wish: Wish) {
  const { EmpCode, EmpName, Email, WishType } = wish
  const receiver = { code: EmpCode, name: EmpName, email: Email }
  if (!(await sendBestWishes(receiver, WishType, isAhead(wish) ? dayOf(wish) : ''))) return
  sessionVars.wished = new Set(sessionVars.wished).add(nameOf(wish))
  host.requestUpdate()
}
