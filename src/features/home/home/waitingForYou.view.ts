import { unbroken } from '#base/days'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { html, nothing, t, View } from '#frame/view'
import { number } from '#server/read'
import { type PendingAction, updateNotificationCount } from '#session/pendingActions'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { coming, Fetched, loadingRows } from '#ui/states'

const key = () => `waiting_${getCompanyCode()}_${getEmployeeCode()}`

/** How many waited on the last visit; before the first one whoever has a team may have some. */
const waited = () => sessionVars.pendingActions?.count ?? readStored(key(), number) ?? user?.TeamCount

export const waitedLastTime = () => waited() !== 0

/** The newest requests that the user has to decide on. */
export default class WaitingForYou extends View {
  /** Where rows have stood for those on their way, an answer without any says so and doesn't just vanish. */
  private expected = waited() ?? 0
  private pending = new Fetched(this, async () => {
    const pending = await updateNotificationCount()
    writeStored(key(), pending.count)
    return pending
  })

  constructor() {
    super()
    // On the way back to the home page it stands there at once.
    this.pending.value = sessionVars.pendingActions
  }

  override render() {
    const { value, error, isLoading } = this.pending
    if (!value?.count && !error && !this.expected) return isLoading ? coming : nothing
    const isMore = value && value.count > value.latest.length
    return section(
      {
        title: t('Waiting for you'),
        all: value?.count
          ? {
              label: isMore ? `${t('All')} ${value.count}` : undefined,
              route: 'approvals',
              onClick: () => {
                sessionVars.quickFilterNotification = 'allnote'
              },
            }
          : undefined,
      },
      this.pending.show(
        ({ latest, count }) => html`<div class="list-group">${count ? latest.map(row) : none()}</div>`,
        {
          loading: () => loadingRows(Math.min(this.expected, 3)),
        },
      ),
    )
  }
}

const none = () => html`<div class="list-group-item">${t('Nothing to decide')}</div>`

const row = ({ requestId, employeeName, employeePhoto, requestDescription }: PendingAction) => html`
  <a class="list-group-item list-group-item-action" href="#approvals/${encodeURIComponent(requestId)}">
    ${avatar(employeeName, employeePhoto)}
    <span><b>${employeeName || t('Request')}</b><small>${unbroken(requestDescription)}</small></span>
    <i class="bi bi-chevron-right"></i>
  </a>`
