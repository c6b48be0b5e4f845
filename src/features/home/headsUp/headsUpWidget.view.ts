import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { getMyHeadsUpCount } from './headsUp.server'

/** Short notices among colleagues: how many there are today, and the way to send one. */
export default class HeadsUpWidget extends View {
  private count = new Fetched(this, async () => (await getMyHeadsUpCount()).headsupCount)

  private apply = async () => {
    if (await showPopup('headsUpApplyPopup')) this.count.load()
  }

  override render() {
    return section(
      { title: t('Heads-up'), all: { label: t('Tell colleagues'), onClick: this.apply } },
      this.count.show(
        count => html`
          <div class="list-group">
            <button class="list-group-item list-group-item-action" @click=${() => showPopup('headsUpList')}>
              <span class="icon"><i class="bi bi-broadcast"></i></span>
              <span
                ><b>${count ? `${count} ${t('today')}` : t('None today')}</b
                ><small>${t('Received and sent')}</small></span
              >
              <i class="bi bi-chevron-right"></i>
            </button>
          </div>`,
      ),
    )
  }
}
