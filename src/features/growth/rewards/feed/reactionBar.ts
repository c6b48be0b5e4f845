/*
 * Shows below a badge who reacted and lets the user pick a reaction. A tap places and fills the
 * picker, a pick is posted, and the badge's reactions are then read back into the given record,
 * from which each drawing sums its counts anew. That record belongs to the caller, so what is
 * written here outlasts this element. The names and icons of the kinds load apart from it; until
 * they are there, general words and a default icon stand in. With a top layer the browser opens
 * and closes the picker, without one isOpenInCard does.
 */
import { createRef, ref } from 'lit/directives/ref.js'
import { showPopup, showSecondPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { ajaxErrorCall, needNetwork, RequestError } from '#server/errors'
import { type Id, isSameId } from '#server/read'
import { Fetched, failedLine } from '#ui/states'
import { givenBadgeName } from '../givenBadge'
import type { GivenBadge, RewardReaction } from '../rewards.server'
import { getAllReactions, getReaction, postReaction, type RewardReactionKind } from './feed.server'
import { badgeReactionIcon } from './reactionIcon'
import { reactionSummary } from './reactionSummary'

interface Options {
  given: GivenBadge
  /** Those who reacted then show over that popup. */
  isInPopup?: boolean
}

/** The picker opens downwards where so many pixels are free below its button. */
const roomBelow = 181

/**
 * The button finds its picker by id, so each bar on a page needs one of its own; the count makes
 * reactionPicker1, reactionPicker2 and so on.
 */
let pickers = 0

/** Older web views have no top layer: there the picker opens within the card. */
const hasTopLayer = () => 'showPopover' in HTMLElement.prototype

class ReactionBar extends View<Options> {
  @state() private isOpenInCard = false
  /** A list has a picker in each card, and few are ever opened. */
  @state() private hasPicker = false
  /**
   * Disables the button while a reaction is on its way, and its change back redraws the bar with
   * the new reactions.
   */
  @state() private isSending = false
  private kinds = new Fetched(this, getAllReactions)
  private picker = createRef<HTMLElement>()
  private readonly pickerId = `reactionPicker${++pickers}`

  /**
   * Undefined while the kinds load or when none matches, so callers have a word or an icon to fall
   * back on.
   */
  private kindOf = (id?: Id) => this.kinds.value?.find(({ reactionId }) => isSameId(reactionId, id))

  /** In the top layer neither a card nor the carousel cuts the picker off, and it closes every other one. */
  private placePicker(event: Event) {
    // Set on the first tap and never taken back: the choices stay drawn for the next time.
    this.hasPicker = true
    if (!hasTopLayer()) {
      this.isOpenInCard = !this.isOpenInCard
      return
    }
    // Click listeners run before the browser acts on popovertarget, so the picker has its place
    // before it shows.
    const { top, bottom, right } = (event.currentTarget as HTMLElement).getBoundingClientRect()
    // In a window 800 high, a button that ends at 650 leaves 150 free, less than 181, so the
    // picker opens above it; one that ends at 600 leaves 200, and it opens below. scrollY turns
    // the place in the window into one on the page, and the shift by -100% lines up the right
    // edges.
    const isAbove = innerHeight - bottom < roomBelow
    Object.assign(this.picker.value!.style, {
      top: `${scrollY + (isAbove ? top : bottom)}px`,
      left: `min(${right}px, 100%)`,
      translate: isAbove ? '-100% -100%' : '-100% 0',
    })
  }

  /**
   * Closes the picker at once, sends the pick, and then takes the counts from the server instead
   * of working them out here.
   */
  private async react({ reactionId }: RewardReactionKind) {
    const { given } = this.options
    if (hasTopLayer()) this.picker.value!.hidePopover()
    this.isOpenInCard = false
    // Waits before isSending is set and outside the try, so a failure here cannot leave the button
    // disabled.
    await needNetwork()
    this.isSending = true
    try {
      // The post has to be done before the reactions are read, or the answer could lack the new
      // one.
      await postReaction(reactionId, given.id)
      // The list keeps the record, and may draw it again.
      given.reactions = await getReaction(given.id)
    } catch (error) {
      // Only a failed request is told to the user; other errors are passed on, and isSending is
      // reset in both cases.
      if (!(error instanceof RequestError)) throw error
      toastAlert(t('Error while adding reaction'))
      return ajaxErrorCall(error, false)
    } finally {
      this.isSending = false
    }
  }

  private showWhoReacted() {
    const { given, isInPopup } = this.options
    return (isInPopup ? showSecondPopup : showPopup)('rnrAllReactions', { allocatedBadgeId: given.id })
  }

  /** How often each was given; the count of the only kind is that of all. */
  private counts(kinds: RewardReaction[]) {
    return kinds.map(
      ({ reactionId, count }) => html`<span class="d-inline-flex align-items-center gap-1" aria-hidden="true">
        ${badgeReactionIcon(this.kindOf(reactionId)?.svgIcon)}${kinds.length > 1 ? count : nothing}
      </span>`,
    )
  }

  /**
   * The icons with their counts are hidden from screen readers, and this gives them in words, such
   * as "Love 5", or "Reaction 5" while the kind is unknown. As an arrow function it keeps this
   * when handed to map.
   */
  private inWords = ({ reactionId, count }: RewardReaction) =>
    `${t(this.kindOf(reactionId)?.reactionName || 'Reaction')} ${count}`

  override render() {
    const { given } = this.options
    // Without reactions there is no total and no button to see who reacted, only the one to react.
    const { kinds, totalCount, own } = reactionSummary(given.reactions)
    const ownKind = this.kindOf(own)
    const total = `${totalCount} ${t(totalCount === 1 ? 'reaction' : 'reactions')}`
    const word = t(own ? 'You reacted' : 'React')
    return html`
      ${
        totalCount
          ? html`<button
              class="btn btn-link btn-sm px-0 gap-2"
              type="button"
              aria-description=${kinds.map(this.inWords).join(', ')}
              @click=${this.showWhoReacted}
            >
              ${this.counts(kinds)} ${total}<span class="visually-hidden">, ${givenBadgeName(given)}</span>
            </button>`
          : nothing
      }
      <button
        class="btn btn-link btn-sm px-0 ms-auto"
        type="button"
        aria-label="${word}: ${givenBadgeName(given)}"
        popovertarget=${this.pickerId}
        ?disabled=${this.isSending}
        @click=${this.placePicker}
      >
        ${own ? badgeReactionIcon(ownKind?.svgIcon) : html`<i class="bi bi-emoji-smile"></i>`}${word}
      </button>
      <div
        class="rnr-picker"
        id=${this.pickerId}
        popover=${hasTopLayer() ? 'auto' : nothing}
        ?hidden=${!hasTopLayer() && !this.isOpenInCard}
        role="group"
        aria-label=${t('Your reaction')}
        ${ref(this.picker)}
      >
        ${this.hasPicker ? this.choices(ownKind) : nothing}
      </div>`
  }

  /**
   * Tells three states apart: a failure has its line, a loaded but empty list says so, and while
   * loading there is nothing. The pressed choice is found by identity, which works because ownKind
   * comes from this same list.
   */
  private choices(ownKind?: RewardReactionKind) {
    return html`
      ${failedLine(this.kinds, t('The reactions did not load'))}
      ${this.kinds.value?.length === 0 ? html`<small class="p-2">${t('There are no reactions to choose from.')}</small>` : nothing}
      ${this.kinds.value?.map(
        kind => html`<button
          class="btn flex-column gap-1 p-2"
          type="button"
          aria-pressed=${kind === ownKind}
          @click=${() => this.react(kind)}
        >
          ${badgeReactionIcon(kind.svgIcon)}<small>${t(kind.reactionName || 'React')}</small>
        </button>`,
      )}`
  }
}

customElements.define('hr-reaction-bar', ReactionBar)

/** A badge's reactions, and the user's own to choose. */
export const reactionBar = (options: Options): TemplateResult =>
  html`<hr-reaction-bar class="d-flex flex-wrap px-3" .options=${options}></hr-reaction-bar>`
