/*
 * Lets the user enter or edit a proof and send the saved ones as a batch. What is in the form is
 * held in chosen, and openPart says which fold is open; start and showEntries change the two
 * together. Choosing a type passes through chooseType, which checks and loads before anything is
 * replaced. Saving and sending both end with a refresh of the declaration, from which the list of
 * entries is drawn. When the window closes, willUpdate empties the form and leaves the list to
 * read.
 */
import { keyed } from 'lit/directives/keyed.js'
import { sessionVars } from '#base/vars'
import { mayDiscard, showPopup, wouldLose } from '#frame/popups'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { fold } from '#ui/fold'
import { HandedPage } from '#ui/handedPage'
import { emptyState } from '#ui/states'
import { typesOf } from '../declaration/draft'
import { type InvestmentDeclaration, investmentType, type ProofEntry } from '../records'
import {
  currentDeclaration,
  investments,
  isClosed,
  keepDeclarationOfNow,
  refreshDeclaration,
  storedDeclaration,
} from '../store'
import { tooLateNotice, windowNotice } from '../windowNotice'
import { askToDeclare } from './askToDeclare'
import { submitEntries } from './batches'
import { proofEntries } from './entryList'
import { flagOnOff } from './flag'
import { isProvable, loadShape, regimeAllows, showNewTaxRegimeProofDialog, takesProof } from './openProof'
import type { Shape } from './shape'

type Part = 'form' | 'entries'

/** What the form is for: a type, and the stored entry that is being edited. */
interface Chosen {
  /**
   * Both are absent while no type is chosen. An entry comes only together with a shape.
   */
  shape?: Shape
  entry?: ProofEntry
}

/** The type as its section has it; one that stands in no section has only its name. */
const typeOf = (InvestmentTypeId: string, InvestmentDesc: string) =>
  typesOf(currentDeclaration()).find(type => type.InvestmentTypeId === InvestmentTypeId) ??
  investmentType({ InvestmentTypeId, InvestmentDesc })

const sectionOf = (entry: ProofEntry) => typeOf(entry.InvestmentTypeId, entry.InvestmentName).SectionId

/**
 * The choices come from the dropdown's own list, which can hold types whose section is not in the
 * declaration. Those have no detail line.
 */
function typeChoices() {
  const { allInvestmentTypesForDropDown, collectionData } = storedDeclaration()
  return allInvestmentTypesForDropDown.map(({ InvestmentTypeId, InvestmentName, SectionId }) => ({
    value: InvestmentTypeId,
    label: InvestmentName,
    detail: collectionData.find(section => section.SectionId === SectionId)?.SectionName,
  }))
}

/** The form of a proof, and below it the entries that wait for a batch. One of the two is open at a time. */
export default class AddProof extends HandedPage<InvestmentDeclaration> {
  protected readonly list = 'investmentDashboard'
  private store = investments().watch(this)
  @state() private chosen: Chosen = {}
  @state() private openPart?: Part
  /** What was entered was not saved before the window closed. */
  @state() private isTooLate = false

  constructor() {
    super()
    keepDeclarationOfNow(this)
    // start opens the form even without a shape, so the next line has to come after it to show the
    // entries instead.
    this.start(sessionVars.SelectedInvestmentType)
    if (!this.chosen.shape) this.openPart = 'entries'
    // Nothing is kept while no type is chosen. A kept choice is taken up only if the session has
    // not already supplied one, which would otherwise be overwritten.
    stays<Chosen>(this, 'chosen', {
      get: () => (this.chosen.shape ? this.chosen : undefined),
      set: ({ shape, entry }) => !this.chosen.shape && this.start(shape, entry),
    })
  }

  /** A proof counts for the year whose window it was entered in. */
  protected override willUpdate() {
    // Runs before each drawing. wouldLose must be asked before chosen is emptied, while the form
    // still holds its input. On later passes the shape is gone, so the early return keeps
    // isTooLate as it was set.
    if (!isClosed() || !this.chosen.shape) return
    this.isTooLate = wouldLose([this])
    this.chosen = {}
    this.openPart = 'entries'
  }

  protected get given() {
    return this.store.stored
  }

  /**
   * A new object is made each time, even for the same type, because formPart uses its identity as
   * the key of the form.
   */
  private start(shape?: Shape, entry?: ProofEntry) {
    this.chosen = { shape, entry }
    this.isTooLate = false
    this.openPart = 'form'
    if (shape?.type.SectionId) investments().set({ sectionId: shape.type.SectionId })
  }

  private async chooseType(id: string, name: string, entry?: ProofEntry) {
    const type = typeOf(id, name)
    // The checks that need no loading come first. The question about unsaved input comes last, so
    // the user is not asked to give it up for a type that can't be opened.
    const shape = takesProof(type) && regimeAllows(type.SectionId) && (await loadShape(type))
    if (!shape || this.signal.aborted || !(await mayDiscard(this))) return
    this.start(shape, entry)
    scrollTo(0, 0)
    if (!entry) return
    // The entry's button is out of sight now.
    await this.updateComplete
    // preventScroll keeps the page at the top, where the line above has just put it.
    this.querySelector('summary')?.focus({ preventScroll: true })
  }

  private showEntries() {
    this.chosen = {}
    this.openPart = 'entries'
    scrollTo(0, 0)
  }

  /**
   * The form is closed first, so the user does not wait in it for the refresh that brings the
   * saved entry into the list.
   */
  private afterSave = async () => {
    this.showEntries()
    await refreshDeclaration()
  }

  private submitBatch = async () => {
    // Entries from before a change of regime stay behind: they would have the whole batch refused.
    const provable = storedDeclaration().savedProofEntry.filter(entry => isProvable(sectionOf(entry)))
    // Reached only when the regime rules out every saved entry, since the button is disabled for
    // an empty list.
    if (!provable.length) return showNewTaxRegimeProofDialog()
    // An edit in progress has to be given up first, because the batch would hold the stored entry
    // without those changes. A new proof is no part of the batch, so the preview merely mentions
    // it.
    if (this.chosen.entry && !(await mayDiscard(this))) return
    const isNewUnsaved = !this.chosen.entry && wouldLose([this])
    const entries = await showPopup('batchPreview', { entries: provable, isNewUnsaved })
    if (!entries || !(await submitEntries(entries))) return
    // Only an edit is closed here; an unsaved new proof stays in the form. The refresh has to
    // precede askToDeclare, which looks up the declared amounts.
    if (this.chosen.entry) this.showEntries()
    await refreshDeclaration()
    await askToDeclare(this, entries)
  }

  /**
   * The flag is disabled for the entry that is open in the form, so it can't be changed in two
   * places at once.
   */
  private entryControls = (entry: ProofEntry) => {
    const { InvestmentTypeId, InvestmentName, entered } = entry
    const isInForm = entry.ProofEntryId === this.chosen.entry?.ProofEntryId
    return html`
      <button class="btn btn-icon" aria-label=${t('Flag')} aria-pressed=${entered.IsFlagged} ?disabled=${isInForm} @click=${() => regimeAllows(sectionOf(entry)) && flagOnOff(entry)}>
        ${entered.IsFlagged ? html`<i class="bi bi-flag-fill"></i>` : html`<i class="bi bi-flag"></i>`}
      </button>
      <button class="btn btn-icon" aria-label=${t('Edit')} @click=${() => this.chooseType(InvestmentTypeId, InvestmentName, entry)}>
        <i class="bi bi-pencil"></i>
      </button>`
  }

  /**
   * Pressing an open fold closes it and leaves both shut; pressing the other one replaces it.
   */
  private folding(name: Part, title: string, content: TemplateResult) {
    return fold(title, content, this.openPart === name, () => {
      this.openPart = this.openPart === name ? undefined : name
    })
  }

  private formPart() {
    // The key makes a different chosen object build a fresh form, so no input carries over from
    // one proof to the next.
    return this.folding(
      'form',
      this.chosen.entry ? t('Edit proof') : t('New proof'),
      html`${keyed(
        this.chosen,
        view('proofForm', {
          ...this.chosen,
          choices: typeChoices(),
          onType: (id, name) => this.chooseType(id, name),
          onNoType: async () => (await mayDiscard(this)) && this.start(),
          onSaved: this.afterSave,
        }),
      )}`,
    )
  }

  /**
   * Without controls the entries can still be read after the window has closed, but not flagged or
   * edited.
   */
  private entriesPart(entries: ProofEntry[]) {
    return this.folding(
      'entries',
      `${t('Not submitted yet')} (${entries.length})`,
      entries.length
        ? proofEntries(entries, { controls: isClosed() ? undefined : this.entryControls })
        : emptyState({
            title: t('No saved entries'),
            text: t('Proofs wait here until you submit them as a batch.'),
          }),
    )
  }

  /**
   * The save button stands outside the form and reaches it through the form attribute, so the form
   * must keep the id proofForm. With both folds shut, the batch button is the one shown.
   */
  private actions(entries: ProofEntry[]) {
    const main =
      this.openPart === 'form'
        ? html`<button class="btn btn-primary flex-fill" form="proofForm">
            ${this.chosen.entry ? t('Update proof') : t('Save proof')}
          </button>`
        : html`<button class="btn btn-primary flex-fill" ?disabled=${!entries.length} @click=${this.submitBatch}>
            ${t('Submit batch')}
          </button>`
    return html`<section class="app-actions d-flex gap-2">
      <button class="btn btn-light ${isClosed() ? 'flex-fill' : ''}" @click=${() => showPopup('investmentBadges')}>${t('Batches')}</button>
      ${isClosed() ? nothing : main}
    </section>`
  }

  override render() {
    const entries = this.handed.savedProofEntry
    return html`
      <main class="app-main">
        ${this.isTooLate ? tooLateNotice() : nothing} ${isClosed() ? windowNotice() : this.formPart()}
        ${this.entriesPart(entries)}
      </main>
      ${this.actions(entries)}`
  }
}
