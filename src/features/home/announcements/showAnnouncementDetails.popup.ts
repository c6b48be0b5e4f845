/*
 * Shows one announcement in a sheet: its title, day, formatted text with frames allowed, and a
 * button for each of its documents. Whoever opens it hands over the whole announcement as
 * requestModel, so nothing is fetched here. The sheet's own title comes separately from the
 * caller.
 */
import { trackView } from '#device/analytics'
import { richText } from '#frame/richText'
import { html, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { documentButton } from '#ui/documents'
import { sheet } from '#ui/sheet'
import type { Announcement } from './announcements.server'

export default class ShowAnnouncementDetails extends View<{ title: string; requestModel: Announcement }> {
  override init() {
    trackView('show_company_annoucement_popup', 'showAnnouncementDetails')
  }

  override render() {
    const { title, requestModel } = this.options
    return sheet(this, {
      title,
      body: html`
        <h2>${requestModel.title}</h2>
        <small>${dayName(requestModel.date)}</small>
        <div class="my-3">${richText(requestModel.description, { hasFrames: true })}</div>
        <div class="stack">${requestModel.documents.map(document => documentButton(document))}</div>`,
    })
  }
}
