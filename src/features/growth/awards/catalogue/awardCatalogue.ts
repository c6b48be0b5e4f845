/*
 * Draws a searchable page of award cards that subclasses share and tell apart by one flag. The
 * chosen frequency, the search text and the date range are read together as one query, and the
 * list asks the server with that query and a page number. The flag picks both the server call and
 * whether the date filter wraps the search box; without the wrapper the dates stay empty. A tap on
 * a card hands its award to the details page.
 */
import { inOneLine } from '#base/lines'
import { rewardsPaging } from '#features/growth/rewards/rewards.server'
import { html, nothing, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { FollowingList } from '#ui/followingList'
import { avatar } from '#ui/person'
import { Fetched, failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { awardIcon, awardName } from '../rows'
import { type AwardCard, getAllAwards, getAllWinners, getFrequencyMaster } from './catalogue.server'
import { navigateToAwardDetails } from './chosen'
import { DateFilter } from './dateFilter'

function card(award: AwardCard) {
  // The first winner gives the avatar, the first two give the names and the others are only
  // counted, so five winners end in +3. Without winners the award icon stands in and the name line
  // is left out.
  const [first, second, ...others] = award.winners
  return html`<button class="tile" @click=${() => navigateToAwardDetails(award)}>
    ${first ? avatar(first.name, first.photo, 'lg') : awardIcon}
    ${first ? html`<b>${inOneLine(first.name, second?.name)}${others.length ? ` +${others.length}` : ''}</b>` : nothing}
    <span>${awardName(award)}</span>
    <small>${award.frequencyDescription}</small>
  </button>`
}

/** The company's awards as cards. The wall of fame shows their winners, and adds dates. */
export abstract class AwardCatalogue extends View {
  protected abstract readonly isWall: boolean
  @state() private selectedFilterId?: Id

  private frequencies = new Fetched(this, getFrequencyMaster)
  private searchText = new TypedSearch(this, () => this.requestUpdate())
  private dates = new DateFilter(this)
  /**
   * The flag is read when a page is asked for, not at construction, because a subclass sets its
   * fields only after those of this class are initialised.
   */
  private awards = new FollowingList(
    this,
    () => ({
      FrequencyId: this.selectedFilterId,
      FilterText: this.searchText.text,
      ...this.dates.range,
    }),
    (query, page) => (this.isWall ? getAllWinners : getAllAwards)(page, query),
    rewardsPaging,
  )

  private onRNRFilterSelect = (id?: Id) => {
    // A second tap on the chosen chip clears the filter, just as All does by passing undefined.
    this.selectedFilterId = id === this.selectedFilterId ? undefined : id
  }

  private frequencyChips() {
    const all = this.frequencies.value ?? []
    // While the frequencies load, the row stands with All alone; if none have come by the end, it
    // goes.
    if (!all.length && !this.frequencies.isLoading) return nothing
    return chips<Id | undefined>({
      label: t('Frequency'),
      value: this.selectedFilterId,
      choices: [
        { value: undefined, label: t('All') },
        ...all.map(one => ({
          value: one.frequencyId,
          label: one.frequencyDescription || String(one.frequencyId),
        })),
      ],
      onChange: this.onRNRFilterSelect,
    })
  }

  override render() {
    const searchBox = this.searchText.show(t('Search awards'))
    return html`<main class="app-main">
      ${this.isWall ? this.dates.show(searchBox) : searchBox} ${this.frequencyChips()}
      <div class="stack">
        ${failedLine(this.frequencies, t('The frequencies did not load'))}
        ${this.awards.show(card, {
          className: 'stack award-cards',
          empty: { title: t(this.isWall ? 'No winners found' : 'No awards found') },
        })}
      </div>
    </main>`
  }
}
