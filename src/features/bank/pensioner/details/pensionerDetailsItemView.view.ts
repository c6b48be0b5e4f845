/*
 * Shows one profile section as a card that unfolds, or as a button to a popup where its kind has a
 * `view`. `isOpen` steers the reading: the first functions of `records` and `changes` give false
 * while the card is folded. What `sectionKind` returns decides how the records are read and headed
 * and which buttons they get. Each change runs through `edit`, which asks first if an earlier one
 * is pending and, after a save, loads records and changes again so that the notice above them
 * keeps up.
 */
import { confirm, showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { loadingRows } from '#ui/states'
import { staying } from '#ui/staying'
import {
  getSectionDetails,
  getTransactions,
  type PensionerPart,
  type PensionerTransaction,
} from './details.server'
import { type PensionerField, pensionerFacts, pensionerValue } from './fields'
import { sectionKind } from './sections'

/**
 * `about` tells apart buttons that bear the same word: a screen reader gets 'Edit: Identity', for
 * instance.
 */
const button = (word: string, about: string, onClick: () => unknown) =>
  html`<button class="btn btn-light flex-fill" aria-label=${`${word}: ${about}`} @click=${onClick}>${word}</button>`

/** Whether a bank's server takes a second change before the first one is decided isn't known. */
const isAnotherMeant = () =>
  confirm({
    title: t('Your last change still waits for its decision'),
    message: t('Until then another one may be refused.'),
    btnText: t('Edit anyway'),
  })

/** What became of the last change, where that isn't on record now. */
function changeNotice(last: PensionerTransaction | undefined) {
  if (!last) return nothing
  // Shown for a pending change only; a rejected or returned one shows its remark instead.
  const hint = t('Please wait for the decision before you change more.')
  return html`<div class="box d-block py-2">
    <p class="d-flex flex-wrap justify-content-between gap-2 mb-0">
      ${t('Your change of {day}', { day: dayText(last.requestedOn) })} ${decisionBadge(last.status)}
    </p>
    <small class="text-break">${last.status === 'Pending' ? hint : last.remark}</small>
  </div>`
}

/** One section of the profile, which is read when it is opened and after each change. */
export default class PensionerSection extends View<{ section: PensionerPart }> {
  @staying @state() private isOpen = false

  /**
   * A kind without its own `read` falls back to `getSectionDetails`. An empty list doesn't cause
   * that, since `??` looks at the promise and not at what it brings.
   */
  private records = new Following(
    this,
    () => this.isOpen && this.options.section,
    section => this.kind.read?.() ?? getSectionDetails(section),
  )

  private changes = new Following(this, () => this.isOpen && this.kind.history, getTransactions)

  private get kind() {
    return sectionKind(this.options.section)
  }

  private get name() {
    return t(this.options.section.sectionName)
  }

  /**
   * With a `view`, `isOpen` isn't touched: the popup does the reading, not this card.
   */
  private open = () => {
    if (this.kind.view) this.kind.view(this.options.section)
    else this.isOpen = !this.isOpen
  }

  /** The last change, where it isn't on record now. */
  private get openChange() {
    const dayOf = ({ requestedOn = '' }: PensionerTransaction) => requestedOn
    // Newest first, on a copy. The days are compared as text, which follows the calendar where
    // they are written with the year in front. One that is missing counts as '' and goes to the
    // end.
    const [last] = (this.changes.value ?? []).toSorted((one, other) => dayOf(other).localeCompare(dayOf(one)))
    // Only the newest change matters: one with another status hides a rejection before it. The
    // words are found in either case and anywhere in the status.
    return /pending|rejected|returned/i.test(last?.status ?? '') ? last : undefined
  }

  /**
   * `open` shows the popup of the section's kind. It is given the last change only if that was
   * rejected or returned, to be put right; a pending one leads to the question instead. Unless the
   * popup gives true, nothing is loaded again.
   */
  private async edit(open: (refused?: PensionerTransaction) => Promise<boolean | undefined>) {
    const { openChange } = this
    const isWaiting = openChange?.status === 'Pending'
    if (isWaiting && !(await isAnotherMeant())) return
    if (await open(isWaiting ? undefined : openChange))
      await Promise.all([this.records.load(), this.changes.load()])
  }

  private record(fields: PensionerField[]) {
    const { heading, editRecord } = this.kind
    // Where the record has no value for its heading, there is no title and the button is named
    // after the section.
    const title = heading && t(pensionerValue(fields, heading))
    return html`<div class="d-flex flex-column gap-2 border-top pt-3">
      ${title ? html`<h3 class="h2 text-primary">${title}</h3>` : nothing}
      ${facts(pensionerFacts(fields, heading))}
      ${editRecord ? button(t('Edit'), title || this.name, () => this.edit(refused => editRecord(fields, refused))) : nothing}
    </div>`
  }

  private content() {
    // All of it comes together, or its buttons would move away under the finger.
    const isComing = [this.records, this.changes].some(({ isLoading, value }) => isLoading && !value)
    // A load that still has an earlier value doesn't count, so the records on screen needn't give
    // way to placeholders after a change.
    if (isComing) return html`<div class="card-body pt-0">${loadingRows(1)}</div>`
    // `editSection` gets its button in the same row as the history, so a kind that has it needs
    // `history` as well.
    const { editSection, history } = this.kind
    return html`<div class="card-body stack gap-3 pt-0">
      ${changeNotice(this.openChange)}
      ${this.records.show(records =>
        records.length
          ? html`${records.map(fields => this.record(fields))}`
          : html`<p class="box">${t('Nothing is on record here.')}</p>`,
      )}
      ${
        history
          ? html`<div class="d-flex gap-2 border-top pt-3">
              ${editSection ? button(t('Edit'), this.name, () => this.edit(editSection)) : nothing}
              ${button(t('History'), this.name, () => showPopup('transactionHistoryView', { url: history }))}
            </div>`
          : nothing
      }
    </div>`
  }

  override render() {
    // A card that leads to a popup has nothing to unfold, so `nothing` takes `aria-expanded` off
    // its button.
    const isFolded = !this.kind.view
    return html`
      <section class="card" aria-label=${this.name}>
        <h2>
          <button class="btn item w-100 flex-wrap justify-content-between text-start" aria-expanded=${isFolded ? this.isOpen : nothing} @click=${this.open}>
            ${this.name}
            <span class="text-primary">${isFolded ? t(this.isOpen ? 'Hide' : 'Show') : t('View')}</span>
          </button>
        </h2>
        ${this.isOpen ? this.content() : nothing}
      </section>`
  }
}
