/*
 * Shows the company's announcements on the home page as a short list. A Kept value reads them from
 * the server, and render cuts the list to its first few until the user asks for all. A tap on an
 * entry goes through one function, which opens either the details popup or, on iOS, the site
 * framed in the text. The list itself never changes here; the view's own state is just whether it
 * is drawn whole.
 */
import { unbroken } from '#base/days'
import { session } from '#base/vars'
import { trackView } from '#device/analytics'
import { openInApp } from '#device/browser'
import { showPopup } from '#frame/popups'
import { firstFrame } from '#frame/richText'
import { html, nothing, state, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { Kept } from '#ui/kept'
import { section } from '#ui/section'
import { type Announcement, getCompanyAnnounceMent } from './announcements.server'

const shownAtFirst = 3

function open(announcement: Announcement) {
  // iPhones don't play what another site shows within a text: that site opens in its place.
  const site = session.device.iOS && firstFrame(announcement.description)
  if (site) openInApp(site)
  else showPopup('showAnnouncementDetails', { title: t('Company Announcement'), requestModel: announcement })
}

export default class Announcements extends View {
  @state() private isWhole = false

  private announcements = new Kept(this, getCompanyAnnounceMent)

  override init() {
    trackView('home_main_view')
  }

  override render() {
    const { value, error } = this.announcements
    // Just an answer that came, is empty and has no error removes the section. While nothing has
    // come yet, or with an error, it goes on to show below.
    if (value && !value.length && !error) return nothing
    // With 3 announcements there is no link to the rest; with 4 there is one, and a click on it
    // draws the fourth and takes the link away.
    const hasMore = !this.isWhole && !!value && value.length > shownAtFirst
    return section(
      {
        title: t('Announcements'),
        all: hasMore
          ? {
              onClick: () => {
                this.isWhole = true
              },
            }
          : undefined,
      },
      this.announcements.show(
        all => html`
          <div class="list-group">
            ${(this.isWhole ? all : all.slice(0, shownAtFirst)).map(
              announcement => html`
                <button class="list-group-item list-group-item-action" @click=${() => open(announcement)}>
                  <span class="icon"><i class="bi bi-megaphone"></i></span>
                  <span><b>${unbroken(announcement.title) || t('Company Announcement')}</b><small>${dayName(announcement.date)}</small></span>
                </button>`,
            )}
          </div>`,
      ),
    )
  }
}
