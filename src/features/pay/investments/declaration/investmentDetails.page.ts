/*
 * Shows one section of the investment declaration, to read or to edit, with its totals on top and
 * a pager below. Each render asks for the current declaration and finds the section by the store's
 * `sectionId`, so a move through the form is a change of that id. With `declaring` at 'all' the
 * pager steps through the sections in order and ends in `submitDeclaration`; with 'one' a save
 * goes back to the dashboard. `isAtEnd` and `isChecked` belong to the section on screen, and
 * `moveTo` sets both anew on each move.
 */
import { keyed } from 'lit/directives/keyed.js'
import { dotted } from '#base/lines'
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { placeTaken } from '#frame/secondTap'
import { html, nothing, state, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { checkReadable } from '#ui/sending'
import { emptyState, Fetched } from '#ui/states'
import { getAllQuestions } from '../proofs/proofs.server'
import { housingLoan, type InvestmentDeclaration, type InvestmentSection } from '../records'
import {
  currentDeclaration,
  investments,
  isClosed,
  isTooLate,
  keepDeclarationOfNow,
  openDraft,
} from '../store'
import { tooLateNotice, windowNotice } from '../windowNotice'
import { isBeyondLimit, lendersOf, payeeOf } from './draft'
import { SlidingHeader } from './slidingHeader'
import { faultyIdOf, typeRow } from './typeRow'
import { submitDeclaration } from './undertaking'

/**
 * The heading has tabindex -1 because `moveTo` focuses it from code; without that an h2 takes no
 * focus.
 */
const summary = (section: InvestmentSection, position: string) => html`
  <section class="card card-body gap-2" aria-label=${t('Totals')}>
    <div>
      <h2 tabindex="-1">${section.SectionName}</h2>
      <small>
        ${dotted(
          position,
          section.SectionTentativeLimit?.gt(0) && `${t('Limit')} ${money(section.SectionTentativeLimit)}`,
        )}
      </small>
    </div>
    ${facts({
      Declared: money(section.totalDeclaredValue),
      'Proofs sent': money(section.totalSubmittedValue),
      'Proofs verified': money(section.totalVerifiedValue),
    })}
  </section>`

/**
 * The landlord or the lenders are named once for the whole section, so the button stands above the
 * rows; a section for which `payeeOf` returns nothing has none.
 */
function payeeButton(section: InvestmentSection, declaration: InvestmentDeclaration) {
  const payee = payeeOf(section)
  if (!payee) return nothing
  const isLandlord = payee === 'landlord'
  const names = isLandlord
    ? declaration.form12B?.LandlordName
    : lendersOf(declaration, housingLoan)
        .map(lender => lender.LenderName)
        .join(', ')
  // The lender popup gets the section's whole list of types, in order: a lender's figures belong
  // to the types by position.
  const open = () =>
    isLandlord
      ? showPopup('addLandlordPopupView')
      : showPopup('addLenderPopupView', { investmentTypeId: housingLoan, figures: section.investmentTypes })
  return html`<div class="list-group">
    <button class="list-group-item list-group-item-action" @click=${open}>
      <span class="icon">${isLandlord ? html`<i class="bi bi-house"></i>` : html`<i class="bi bi-bank"></i>`}</span>
      <span>
        <b>${isLandlord ? t('Landlord details') : t('Housing loan lenders')}</b>
        <small>${names || t('None yet')}</small>
      </span>
      <i class="bi bi-chevron-right"></i>
    </button>
  </div>`
}

/** One section of the declaration; on the walk, each in turn and then the undertaking. */
export default class InvestmentDetails extends View {
  private store = investments().watch(this)
  private header = new SlidingHeader(this)
  private questions = new Fetched(this, getAllQuestions)
  /** "Save" was pressed on the last section. */
  @state() private isAtEnd = false
  /** "Save and next" has found something missing in this section. */
  @state() private isChecked = false

  constructor() {
    super()
    keepDeclarationOfNow(this)
  }

  override init() {
    const declaration = currentDeclaration()
    const section = declaration.collectionData[this.indexIn(declaration)]
    if (!section) return navigate('investmentDashboard', { replace: true })
    // Who wants to submit is led to what is missing.
    this.isChecked = section.investmentTypes.some(faultyIdOf)
    trackView('investmentDetails')
  }

  /**
   * Gives -1 when the declaration has no section of that id. `init` then leaves for the dashboard,
   * while `render` falls back to the first section.
   */
  private indexIn({ collectionData }: InvestmentDeclaration) {
    return collectionData.findIndex(section => section.SectionId === this.store.sectionId)
  }

  /**
   * Without a section the walk is past its last one: that section stays on screen, and only the
   * button changes to "Submit declaration".
   */
  private async moveTo(section: InvestmentSection | undefined) {
    this.isAtEnd = !section
    this.isChecked = false
    if (!section) return
    investments().set({ sectionId: section.SectionId })
    // Until Lit has rendered, the heading still carries the former section's name, so scrolling
    // and focusing have to wait.
    await this.updateComplete
    scrollTo(0, 0)
    // The focus must not scroll the page away from the top it has just been put at.
    this.querySelector('h2')?.focus({ preventScroll: true })
  }

  /**
   * What is missing is looked for first, then what can't be read; only after both does it submit
   * or move on.
   */
  private async saveNext(section: InvestmentSection, next: InvestmentSection | undefined) {
    // Who added a proof on the way goes on from its section, and may have skipped others.
    const passed = this.isAtEnd ? currentDeclaration().collectionData : [section]
    const faulty = passed.find(({ investmentTypes }) => investmentTypes.some(faultyIdOf))
    if (faulty) {
      // The order matters: `moveTo` clears `isChecked` and focuses the heading, so it has to
      // finish before the marks are set and the faulty field gets the focus. It also clears
      // `isAtEnd`, so the walk goes on from the faulty section.
      if (faulty.SectionId !== section.SectionId) await this.moveTo(faulty)
      this.isChecked = true
      // Types without a fault drop out, and the first faulty one in the order of the rows remains:
      // undefined, 'amount_72', 'option_80' gives 'amount_72'.
      const [id] = faulty.investmentTypes.flatMap(type => faultyIdOf(type) ?? [])
      this.querySelector<HTMLElement>(`#${id}`)?.focus()
      return
    }
    // "-" alone is no amount, and would be sent as none.
    if (!checkReadable(this)) return
    if (this.isAtEnd) return submitDeclaration(this)
    // A double tap goes one step on.
    placeTaken()
    // On the last section of the walk `next` is undefined, so this press sets `isAtEnd` and the
    // next one submits.
    if (this.store.declaring === 'one') navigate('investmentDashboard', { replace: true })
    else this.moveTo(next)
  }

  /**
   * "Previous" checks nothing, so a faulty section can be left that way; the check of all sections
   * at the end still finds it.
   */
  private pager(
    section: InvestmentSection,
    previous: InvestmentSection | undefined,
    next: InvestmentSection | undefined,
  ) {
    const isWalking = this.store.declaring === 'all'
    return html`<section class="app-actions d-flex gap-2">
      ${
        isWalking
          ? html`<button class="btn btn-light" ?disabled=${!previous} @click=${() => this.moveTo(previous)}>${t('Previous')}</button>`
          : nothing
      }
      <button class="btn btn-primary flex-fill" @click=${() => this.saveNext(section, next)}>
        ${this.isAtEnd ? t('Submit declaration') : isWalking && next ? t('Save and next') : t('Save')}
      </button>
    </section>`
  }

  /** The form begins at its top, however far down the section was read. */
  private startHere(section: InvestmentSection) {
    // With 'one', saving returns to the dashboard and not to a next section. The `moveTo` after it
    // also stores the id of the section on screen, which matters when `render` had fallen back to
    // the first.
    investments().set({ declaring: 'one', draft: openDraft() })
    return this.moveTo(section)
  }

  override render() {
    const declaration = currentDeclaration()
    const sections = declaration.collectionData
    // Another year may have other sections.
    const index = Math.max(0, this.indexIn(declaration))
    const section = sections[index]
    // As the index is never below 0, only a declaration without sections ends here.
    if (!section) return nothing
    const { declaring } = this.store
    // A closed window wins over a form that was already begun: the rows turn to reading and the
    // pager goes.
    const isEditable = !!declaring && !isClosed()
    const position =
      isEditable && declaring === 'all'
        ? t('Step {number} of {count}', { number: index + 1, count: sections.length })
        : ''
    const rows = section.investmentTypes.map(type =>
      typeRow(type, isEditable, this.isChecked, this.questions.value ?? []),
    )
    // `keyed` has Lit build new rows for each section; otherwise it would reuse the former
    // section's inputs by position. At the first and last section the neighbour is undefined,
    // which disables "Previous" and takes "next" off the button.
    return html`
      <main class="app-main">
        ${this.header.show(summary(section, position))}
        <div class="stack">
          ${isClosed() ? windowNotice() : nothing} ${isTooLate() ? tooLateNotice() : nothing}
          ${payeeButton(section, declaration)}
          ${rows.length ? keyed(section.SectionId, rows) : emptyState({ title: t('Nothing to declare in this section') })}
          ${
            isBeyondLimit(section)
              ? html`<p class="box" role="status">${t('At most {amount} of this section counts.', { amount: money(section.SectionTentativeLimit) })}</p>`
              : nothing
          }
        </div>
      </main>
      ${
        isEditable
          ? this.pager(section, sections[index - 1], sections[index + 1])
          : isClosed()
            ? nothing
            : html`<section class="app-actions">
                <button class="btn btn-primary w-100" @click=${() => this.startHere(section)}>${t('Declare investments')}</button>
              </section>`
      }`
  }
}
