import { sessionVars } from '#base/vars'
import { mayDiscard, showPopup, wouldLose } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { field } from '#ui/field'
import { fold } from '#ui/fold'
import { submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { searchField } from '#ui/searchList'
import { emptyState } from '#ui/states'
import { typesOf } from '../declaration/draft'
import { type InvestmentDeclaration, investmentType, type ProofEntry } from '../records'
import { investments, isClosed, keepDeclarationOfNow, refreshDeclaration, storedDeclaration } from '../store'
import { tooLateNotice, windowNotice } from '../windowNotice'
import { submitEntries } from './batches'
import { proofEntries } from './entryList'
import { flagOnOff } from './flag'
import { isProvable, loadShape, regimeAllows, showNewTaxRegimeProofDialog, takesProof } from './openProof'
import { ProofEditor } from './proofEditor'
import type { Shape } from './shape'

type Part = 'form' | 'entries'

/** The type as its section has it; one that stands in no section has only its name. */
const typeOf = (InvestmentTypeId: string, InvestmentDesc: string) =>
  typesOf(storedDeclaration()).find(type => type.InvestmentTypeId === InvestmentTypeId) ??
  investmentType({ InvestmentTypeId, InvestmentDesc })

const sectionOf = (entry: ProofEntry) => typeOf(entry.InvestmentTypeId, entry.InvestmentName).SectionId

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
  private editor = new ProofEditor(this)
  @state() private openPart?: Part
  /** What was entered was not saved before the window closed. */
  @state() private isTooLate = false

  constructor() {
    super()
    keepDeclarationOfNow(this)
    this.start(sessionVars.SelectedInvestmentType)
    if (!this.editor.shape) this.openPart = 'entries'
  }

  /** A proof counts for the year whose window it was entered in. A field that goes tells once more what stood in it. */
  protected override updated() {
    if (!isClosed() || !this.editor.shape) return
    this.isTooLate = wouldLose([this])
    this.editor.start()
    this.openPart = 'entries'
  }

  protected get given() {
    return this.store.stored
  }

  private start(shape?: Shape, entry?: ProofEntry) {
    this.editor.start(shape, entry)
    this.isTooLate = false
    this.openPart = 'form'
    if (shape?.type.SectionId) investments().set({ sectionId: shape.type.SectionId })
  }

  private async chooseType(id: string, name: string, entry?: ProofEntry) {
    const type = typeOf(id, name)
    const shape = takesProof(type) && (await loadShape(type))
    if (!shape || this.signal.aborted || !(await mayDiscard(this))) return
    this.start(shape, entry)
    scrollTo(0, 0)
    if (!entry) return
    // The entry's button is out of sight now.
    await this.updateComplete
    this.querySelector('summary')?.focus({ preventScroll: true })
  }

  private showEntries() {
    this.editor.start()
    this.openPart = 'entries'
    scrollTo(0, 0)
  }

  private save = async () => {
    if (!(await this.editor.saveInvestmentEntry())) return
    this.showEntries()
    await refreshDeclaration()
  }

  private submitBatch = async () => {
    // Entries from before a change of regime stay behind: they would have the whole batch refused.
    const entries = storedDeclaration().savedProofEntry.filter(entry => isProvable(sectionOf(entry)))
    if (!entries.length) return showNewTaxRegimeProofDialog()
    if (this.editor.entry && !(await mayDiscard(this))) return
    const isNewUnsaved = !this.editor.entry && wouldLose([this])
    if (!(await showPopup('batchPreview', { entries, isNewUnsaved }))) return
    if (!(await submitEntries(entries))) return
    if (this.editor.entry) this.showEntries()
    await refreshDeclaration()
  }

  private typeField() {
    const { shape } = this.editor
    const common = { ...this.editor.typeMark, label: t('Investment type') }
    if (!shape)
      return searchField({
        ...common,
        choices: typeChoices(),
        value: undefined,
        onChange: choice => choice && this.chooseType(choice.value, choice.label),
      })
    const button = {
      label: t('Choose another type'),
      icon: html`<i class="bi bi-x-lg"></i>`,
      onClick: async () => (await mayDiscard(this)) && this.start(),
    }
    return field({ ...common, value: shape.type.InvestmentDesc, isReadonly: true, button })
  }

  private entryControls = (entry: ProofEntry) => {
    const { InvestmentTypeId, InvestmentName, entered } = entry
    const isInForm = entry.ProofEntryId === this.editor.entry?.ProofEntryId
    return html`
      <button class="btn btn-icon" aria-label=${t('Flag')} aria-pressed=${entered.IsFlagged} ?disabled=${isInForm} @click=${() => regimeAllows(sectionOf(entry)) && flagOnOff(entry)}>
        ${entered.IsFlagged ? html`<i class="bi bi-flag-fill"></i>` : html`<i class="bi bi-flag"></i>`}
      </button>
      <button class="btn btn-icon" aria-label=${t('Edit')} @click=${() => this.chooseType(InvestmentTypeId, InvestmentName, entry)}>
        <i class="bi bi-pencil"></i>
      </button>`
  }

  private folding(name: Part, title: string, content: TemplateResult) {
    return fold(title, content, this.openPart === name, () => {
      this.openPart = this.openPart === name ? undefined : name
    })
  }

  private formPart() {
    return this.folding(
      'form',
      this.editor.entry ? t('Edit proof') : t('New proof'),
      html`<form class="card card-body form" id="proofForm" novalidate @submit=${submitting(this.save)}>
        ${this.typeField()} ${this.editor.show()}
      </form>`,
    )
  }

  private entriesPart(entries: ProofEntry[]) {
    return this.folding(
      'entries',
      `${t('Saved entries')} (${entries.length})`,
      entries.length
        ? proofEntries(entries, { controls: isClosed() ? undefined : this.entryControls })
        : emptyState({
            title: t('No saved entries'),
            text: t('Proofs wait here until you submit them as a batch.'),
          }),
    )
  }

  private actions(entries: ProofEntry[]) {
    const main =
      this.openPart === 'form'
        ? html`<button class="btn btn-primary flex-fill" form="proofForm">
            ${this.editor.entry ? t('Update proof') : t('Save proof')}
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
