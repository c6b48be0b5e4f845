import { holding } from '#base/plainText'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { longList } from '#ui/longList'
import { emptyState, Fetched } from '#ui/states'
import { getTravelHistory, type PastRequest } from './travel.server'

/** The requests whose places, purpose or id hold the text. */
export default class TravelRequests extends View<{ text: string }> {
  private requests = new Fetched(this, getTravelHistory)
  /** The ids of those that were cancelled or closed here. */
  @state() private ended: string[] = []

  private isFound = ({ id, Source, Destination, Purpose }: PastRequest) =>
    holding(this.options.text)(`${id} ${Source} ${Destination} ${Purpose}`)

  private isEnded = ({ id }: PastRequest) => this.ended.includes(id)

  /** One that has ended leaves its place empty, and the others keep theirs with what was downloaded there. */
  private entry = (request: PastRequest) =>
    this.isEnded(request)
      ? html``
      : view('travelHistoryItemView', {
          request,
          onEnd: () => {
            this.ended = [...this.ended, request.id]
          },
          onFailure: this.requests.load,
        })

  override render() {
    return this.requests.show(all => {
      const found = all.filter(this.isFound)
      if (!found.every(this.isEnded))
        return longList(found, this.entry, { keyOf: ({ id }) => id, className: 'stack' })
      return emptyState({
        icon: icon('airplane'),
        title: t('No travel requests'),
        text: this.options.text
          ? t('Try another place, purpose or id.')
          : t('Trips that you request appear here.'),
      })
    })
  }
}
