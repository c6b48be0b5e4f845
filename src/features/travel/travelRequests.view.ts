import { repeat } from 'lit/directives/repeat.js'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState, Fetched } from '#ui/states'
import { getTravelHistory, type PastRequest } from './travel.server'

declare global {
  interface Views {
    travelRequests: TravelRequests
  }
}

/** The requests whose places, purpose or id hold the text. */
export default class TravelRequests extends View<{ text: string }> {
  private requests = new Fetched(this, getTravelHistory)
  /** The ids of those that were cancelled or closed here. */
  @state() private ended: string[] = []

  private isShown = ({ id, Source, Destination, Purpose }: PastRequest) =>
    !this.ended.includes(id) &&
    `${id} ${Source} ${Destination} ${Purpose}`.toLowerCase().includes(this.options.text.toLowerCase())

  private entry = (request: PastRequest) =>
    view('travelHistoryItemView', {
      request,
      onEnd: () => {
        this.ended = [...this.ended, request.id]
      },
      onFailure: this.requests.load,
    })

  override render() {
    return this.requests.show(all => {
      const shown = all.filter(this.isShown)
      if (shown.length) return html`<div class="stack">${repeat(shown, ({ id }) => id, this.entry)}</div>`
      return emptyState({
        icon: icon('airplane'),
        title: t('No travel requests'),
        text: this.options.text
          ? t('Try another place, purpose or id.')
          : t('The trips that you ask for appear here.'),
      })
    })
  }
}
