/*
 * Lets someone change a transfer order by choosing one of the letters that come with it. The
 * choice is held in the form as `letterId`, and the rest follows from it: the letter itself,
 * whether the relieving date can be edited, and the letter's id and name that `ownPart` gives. A
 * closed order shows a notice in place of the choice.
 */
import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { select } from '#ui/choices'
import { letterBounds } from './dates'
import { TransactionPopup } from './transactionPopup'

const dateChange = 'Directed relieving date change'

/** Changes an order by letter. */
export default class TransferOrderAdminPopup extends TransactionPopup {
  protected readonly heading = 'Change transfer order'
  protected readonly actions = { approve: 'Submit' }
  protected override readonly boundsOf = letterBounds

  protected override get isOpen() {
    // An explicit `false` closes the order; a missing or null flag leaves it open.
    return this.options.transaction.isAllowToChange !== false
  }

  private get letters() {
    return this.options.details.letters
  }

  private get letter() {
    return this.letters.find(({ letterId }) => isSameId(letterId, this.form.values.letterId))
  }

  private get changesRelievingDate() {
    return this.letter?.letterName === dateChange
  }

  private selectStatus = (letterId: string) => {
    // The id goes in first, because `letter` and `changesRelievingDate` look it up in the form. A
    // letter of another name then drops a relieving date typed earlier.
    this.form.set({ letterId })
    if (this.letter) sessionVars.transLetter = this.letter.letterName
    if (!this.changesRelievingDate) this.form.set({ relievingDate: undefined })
  }

  protected override faults() {
    // Without letters there is nothing to choose, so that isn't a fault.
    const letterId = this.letters.length > 0 && !this.letter && 'Please select a letter.'
    return { letterId, ...super.faults() }
  }

  protected override async ownPart() {
    return { LetterId: this.letter?.letterId, LetterName: this.letter?.letterName }
  }

  private letterChoice() {
    if (!this.letters.length) return nothing
    return select({
      label: t('Letter'),
      empty: t('Select'),
      choices: this.letters.map(one => ({ value: one.letterId, label: one.letterName })),
      ...this.form.bind('letterId'),
      onChange: this.selectStatus,
    })
  }

  /** The letter that opens the relieving date, until it is chosen. */
  protected override get dateNote() {
    const isOffered = this.isOpen && this.letters.some(({ letterName }) => letterName === dateChange)
    return isOffered && !this.changesRelievingDate
      ? t('To change it, choose the letter “{letter}”.', { letter: t(dateChange) })
      : undefined
  }

  protected override fields() {
    return html`
      ${this.isOpen ? this.letterChoice() : html`<p class="box">${t('This order can no longer be changed.')}</p>`}
      ${this.dateField('relievingDate', !this.changesRelievingDate, this.dateNote)} ${this.dateField('directedReportingDate')}`
  }
}
