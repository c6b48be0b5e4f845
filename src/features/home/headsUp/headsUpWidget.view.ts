/*
 * Shows on the home page how many heads-ups there are today and the latest of them. A tap on the
 * row opens the full list, and the link in the heading opens the popup for sending. Count and
 * latest notice are fetched together as one value, which is loaded again after something was sent.
 */
import { dayOf, today } from '#base/days'
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { section } from '#ui/section'
import { Fetched, soon } from '#ui/states'
import { getMyHeadsUpCount, getMySentReceivedHeadsup } from './headsUp.server'

/** Short notices among colleagues: how many there are today, and the way to send one. */
export default class HeadsUpWidget extends View {
  private today = new Fetched(this, async () => {
    const { headsupCount: count } = await getMyHeadsUpCount()
    // A count of 0 spares the second request. The list is an extra: where it gives nothing, the
    // count is still shown.
    const received = count ? await soon(getMySentReceivedHeadsup('received')) : undefined
    return {
      count,
      latest: received?.find(({ createdDate }) => createdDate && dayOf(createdDate) === today()),
    }
  })

  private apply = async () => {
    // The popup closes with true when a notice was saved. Leaving it without sending loads
    // nothing.
    if (await showPopup('headsUpApplyPopup')) this.today.load()
  }

  /**
   * With a count of 2 and a notice from today, the row reads "2 today" above its reason, name and
   * time. Without such a notice, "Received and sent" stands there instead.
   */
  override render() {
    return section(
      { title: t('Heads-up'), all: { label: t('Tell colleagues'), onClick: this.apply } },
      this.today.show(
        ({ count, latest }) => html`
          <div class="list-group">
            <button class="list-group-item list-group-item-action" @click=${() => showPopup('headsUpList')}>
              <span class="icon"><i class="bi bi-broadcast"></i></span>
              <span
                ><b>${count ? `${count} ${t('today')}` : t('None today')}</b
                ><small
                  >${latest ? dotted(latest.reason, latest.employeeName, momentName(latest.createdDate)) : t('Received and sent')}</small
                ></span
              >
              <i class="bi bi-chevron-right"></i>
            </button>
          </div>`,
      ),
    )
  }
}
