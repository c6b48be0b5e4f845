/*
 * Edits the list of lenders that the draft holds for one investment type. The list isn't copied
 * here: the getter reads it from the store on each access, and keep writes a whole new list back.
 * One form serves both for adding and for changing, and editing tells which: undefined adds, a
 * position changes the lender there. With figures, the form and the rows show the amounts of a
 * housing loan as well.
 */
import { textMessages } from '#base/texts'
import { confirm, mayDiscard, tell } from '#frame/popups'
import { placeTaken } from '#frame/secondTap'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { money } from '#ui/money'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { wholeAmountInput } from '../amountInput'
import { panInput } from '../payeeInputs'
import { figureNames, type InvestmentType, type Lender, lender } from '../records'
import { changeDraft, currentDeclaration, investments, isClosed } from '../store'
import { windowNotice } from '../windowNotice'
import { lendersOf } from './draft'
import { isComputed } from './formula'
import { completed, lenderFaults, lenderTypeChoices, lenderTypeName, rentAndTaxes } from './lenders'

const { messageTitle, messageSubject } = textMessages

/**
 * The blank that the form starts from and returns to after a save or a cancel.
 */
const noLender = lender({})

interface Options {
  investmentTypeId: string
  /** For a housing loan: the types of its section, for which each lender has a figure. */
  figures?: InvestmentType[]
}

/** The lenders of one investment type, with a form that adds one or changes one. They are kept in the draft. */
export default class AddLenderPopupView extends View<Options> {
  /** The position of the lender that is in the form. */
  @staying @state() private editing?: number
  private form = new Form(this, noLender, lenderFaults)

  constructor() {
    super()
    investments().watch(this)
  }

  /**
   * The position may be set already when the popup starts, and the form then takes up that lender
   * again. Otherwise rent and taxes from the section are preset for the first lender only, since a
   * second one would count them twice.
   */
  override init() {
    if (this.editing !== undefined) this.form.reset(this.lenders[this.editing])
    else if (!this.lenders.length) this.form.preset(rentAndTaxes(this.options.figures))
  }

  private get lenders() {
    return lendersOf(currentDeclaration(), this.options.investmentTypeId)
  }

  /**
   * Replaces the list of this investment type and carries over those of the other types.
   */
  private keep(list: Lender[]) {
    changeDraft(({ lenders }) => ({ lenders: { ...lenders, [this.options.investmentTypeId]: list } }))
  }

  private emptyForm() {
    this.editing = undefined
    this.form.reset(noLender)
  }

  private saveLender = async () => {
    if (!this.form.check()) return
    const { investmentTypeId: InvestmentTypeId, figures } = this.options
    const saved = { ...completed(this.form.values, figures), InvestmentTypeId }
    // The default applies only to undefined, so position 0 counts as editing. With two lenders and
    // no position, splicing at 2 removes nothing and appends; with position 0 it replaces the
    // first.
    const { lenders, editing = lenders.length } = this
    this.keep(lenders.toSpliced(editing, 1, saved))
    this.form.letGo()
    // A double tap adds one lender, and doesn't check the next one's empty form.
    placeTaken()
    this.emptyForm()
    // The saved lender's row exists only after the render. The rows come before the form in the
    // sheet, so the group at this index is that lender; the constant still has the position,
    // though emptyForm has cleared the field.
    await this.updateComplete
    this.querySelectorAll('[role=group]')[editing]?.scrollIntoView({ block: 'nearest' })
  }

  private cancel = async () => (await mayDiscard(this)) && this.emptyForm()

  private async editLender(index: number) {
    // Asks before the form is refilled, as unsaved input would be lost; a refusal leaves form and
    // position as they were.
    if (!(await mayDiscard(this))) return
    this.editing = index
    this.form.reset(this.lenders[index])
    await this.updateComplete
    this.querySelector('h2')?.scrollIntoView()
  }

  private async deleteLender(index: number) {
    // Positions shift on deletion: if lender 1 were being edited and lender 0 deleted, the update
    // would go to the wrong place.
    if (this.editing !== undefined)
      return tell(messageSubject.deleteBlockedWhileEditing, messageTitle.errorTitle)
    const question = { title: t('Are you sure you want to delete lender details?'), btnText: t('Delete') }
    // Removes by position, so another lender with the same name or PAN stays. The list is read
    // after the answer, not before the question.
    if (await confirm({ ...question, isDanger: true })) this.keep(this.lenders.toSpliced(index, 1))
  }

  private factsOf(lender: Lender): Record<string, string> {
    const type = lenderTypeName(lender)
    if (!this.options.figures) return { 'Loan amount': money(lender.LAmount), 'Lender Type': type }
    return {
      Type: type,
      'Annual Rent': money(lender.A),
      'Municipal taxes': money(lender.B),
      Interest: money(lender.F),
    }
  }

  private row(shown: Lender, index: number) {
    const name = shown.LenderName
    return html`<div class="box d-block pb-3" role="group" aria-label=${name}>
      <div class="d-flex align-items-center py-2">
        <span class="flex-fill text-break">
          <b>${name}</b><small>${shown.LenderAddress}</small><small>${t('PAN')} ${shown.LenderPan}</small>
        </span>
        ${
          isClosed()
            ? nothing
            : html`
              <button class="btn btn-icon" type="button" aria-label="${t('Edit')} ${name}" @click=${() => this.editLender(index)}>
                <i class="bi bi-pencil"></i>
              </button>
              <button class="btn btn-icon" type="button" aria-label="${t('Delete')} ${name}" @click=${() => this.deleteLender(index)}>
                <i class="bi bi-trash"></i>
              </button>`
        }
      </div>
      ${facts(this.factsOf(shown))}
    </div>`
  }

  private inputs() {
    const { form } = this
    const { figures = [] } = this.options
    // Works out the computed figures from what is typed at each render, so they follow the input
    // before it is saved.
    const values = completed(form.values, figures)
    return html`
      <h2 class="mt-2">${this.editing === undefined ? t('New lender') : t('Edit lender')}</h2>
      ${field({ label: t("Lender's name"), ...form.bind('LenderName') })}
      ${field({ label: t("Lender's address"), type: 'textarea', ...form.bind('LenderAddress') })}
      ${field({ label: t("Lender's PAN"), ...panInput, ...form.bind('LenderPan') })}
      ${select({ label: t('Lender type'), empty: t('Select'), choices: lenderTypeChoices(), ...form.bind('LenderType') })}
      ${field({ label: t('Loan amount'), ...wholeAmountInput, ...form.bind('LAmount') })}
      ${figures.length ? html`<small>${t('Enter the rent and the taxes of a house with one lender only; for another, leave them empty.')}</small>` : nothing}
      ${figureNames.map((name, index) => {
        const type = figures[index]
        if (!type) return nothing
        const own = { label: type.InvestmentDesc, value: values[name], isDisabled: isComputed(type) }
        return field({ ...wholeAmountInput, ...form.bind(name), isRequired: true, ...own })
      })}`
  }

  override render() {
    const title = this.options.figures ? t('Housing loan lenders') : t('Lenders')
    const { lenders } = this
    const list = lenders.length
      ? html`${lenders.map((shown, index) => this.row(shown, index))}`
      : html`<p class="box">${t(messageSubject.lenderDetailsEmpty)}</p>`
    if (isClosed())
      return sheet(this, { title, body: html`<div class="form">${list} ${windowNotice()}</div>` })
    // Buttons without a type submit the form, so adding and updating both end in saveLender, while
    // Cancel has its own handler.
    return sheet(this, {
      title,
      body: [list, this.inputs()],
      foot:
        this.editing === undefined
          ? html`<button class="btn btn-primary w-100">${t('Add lender')}</button>`
          : html`<div class="d-flex gap-2">
              <button class="btn btn-light" type="button" @click=${this.cancel}>${t('Cancel')}</button>
              <button class="btn btn-primary flex-fill">${t('Update lender')}</button>
            </div>`,
      onSubmit: this.saveLender,
    })
  }
}
