/*
 * Asks for a member's bank accounts inside a larger form and turns the answers into what the save
 * sends. Several small forms share one host, and the two questions decide which of the others are
 * shown, checked and sent. Once either question is answered the declaration is required, and
 * setting an answer withdraws it. A customer number counts as validated only while `#customer` is
 * set. The owner calls `check` before it reads `values` and `otherBanks`.
 */
import { repeat } from 'lit/directives/repeat.js'
import { holding } from '#base/plainText'
import { tell } from '#frame/popups'
import { placeTaken } from '#frame/secondTap'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { faultText, tick } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { type FieldConfig, isSame, type ProfileStoredRecord, type ProfileValues } from '../../form/fields'
import { knownOf } from '../../form/keyValue'
import { dropDownMaster } from '../../form/masters'
import { type FormKind, ProfileForm } from '../../form/profileForm'
import { type Customer, customerFacts, verifyCIFNumber } from '../bankCustomer'
import { wording } from '../wording'
import type { OtherBank } from './family.server'
import { yesOrNo } from './memberForm'

const ownBank = 'AccountInOrg'
const otherBank = 'AccountInOtherBank'
const ambraCIFField = 'cifnumber'
const otherBankFields = ['bankname', 'accountnumber', 'ifsc']
/**
 * Counts stored and added accounts together. It only takes the "Add bank" button away: four
 * accounts on record would all still be shown.
 */
const mostOtherBanks = 3

const isAmong = (codes: string[]) => (field: FieldConfig) => codes.some(code => isSame(code, field.fieldCode))

/**
 * The popup uses this to leave these fields out of the member's form. A code that is listed here
 * but given to none of the forms below would be asked nowhere.
 */
export const isAccountField = isAmong([ownBank, otherBank, ambraCIFField, ...otherBankFields])

const banks = { ...dropDownMaster('BankName', { namesEmployee: true }), isSearched: true }

interface Accounts {
  fields: FieldConfig[]
  record?: ProfileStoredRecord
  /** The member's stored accounts in other banks. */
  familyBankDetails: ProfileStoredRecord[]
  /** As it stands in the member's form now. */
  nameOfMember: () => string
}

/** A member's bank accounts: the two questions, the customer number, other banks, and the declaration. */
export class MemberAccounts {
  readonly #host: AnyView
  readonly #given: Accounts
  readonly #questions: ProfileForm
  readonly #cif: ProfileForm
  /** The accounts in other banks that are on record. */
  readonly #stored: ProfileForm[]
  /** The places of those that were taken away: the user is asked before that is lost. */
  readonly #removed: Form<{ places: number[] }>
  /** Their order tells what stood in which: what is taken away leaves its place empty. */
  #added: (ProfileForm | undefined)[] = []
  /** Whom the number was found to belong to; it is locked meanwhile. */
  #customer?: Customer
  #isDeclared = false
  /** What a check has missed is marked from then on. */
  #isCustomerMissed = false
  #isBankMissed = false

  constructor(host: AnyView, given: Accounts) {
    // Both are set before anything else, since `#formOf` reads them for the very first form.
    this.#host = host
    this.#given = given
    // The declaration speaks for the answers as they stood, so setting one of them takes it back.
    this.#questions = this.#formOf([ownBank, otherBank], given.record, {
      masterOf: () => yesOrNo,
      sets: () => void this.#declare(false),
    })
    // The rule is a function over `#customer` and the fault, so the lock and the message follow
    // the current state without a new form.
    this.#cif = this.#formOf([ambraCIFField], given.record, {
      rules: [() => ({ [ambraCIFField]: { isLocked: !!this.#customer, fault: this.#customerFault } })],
    })
    this.#stored = given.familyBankDetails.map(record => this.#otherBank(record))
    this.#removed = new Form(host, { places: [] as number[] })
    stays<{ isDeclared: boolean; customer?: Customer; added: boolean[] }>(host, 'accounts', {
      get: () => ({
        isDeclared: this.#isDeclared,
        customer: this.#customer,
        added: this.#added.map(Boolean),
      }),
      set: ({ isDeclared, customer, added }) => {
        this.#isDeclared = isDeclared
        this.#customer = customer
        // A form is made for each place, even an emptied one, and then dropped where nothing
        // stood. For [true, false, true] three are made and the second is let go, so the last is
        // still the third to be made.
        this.#added = added.map(isThere => {
          const bank = this.#otherBank()
          return isThere ? bank : undefined
        })
      },
    })
  }

  /**
   * Narrows the configured fields to the given codes; a code that isn't configured yields no field
   * and no error. `kind` is spread last, so it can override the common settings.
   */
  #formOf(codes: string[], record: ProfileStoredRecord | undefined, kind: FormKind) {
    const fields = this.#given.fields.filter(isAmong(codes))
    return new ProfileForm(this.#host, () => ({ fields, record, wording, storesIds: true, ...kind }), {
      isEager: true,
    })
  }

  #otherBank(record?: ProfileStoredRecord) {
    return this.#formOf(otherBankFields, record, { masterOf: () => banks })
  }

  /**
   * Stored accounts come first, then the added ones. `#stored` itself never shrinks, which keeps
   * the noted places valid: with A and B stored, place 0 removed and `#added` holding an empty
   * place and C, the result is B and C.
   */
  get #otherBanks() {
    const { places } = this.#removed.values
    const stored = this.#stored.filter((_, place) => !places.includes(place))
    return [...stored, ...this.#added.filter(bank => !!bank)]
  }

  #has(question: string) {
    return this.#questions.answers.value(question) === 'true'
  }

  /**
   * Any non-empty answer counts, the string 'false' included, so a "no" has to be declared as
   * well.
   */
  get #isAnswered() {
    const { answers } = this.#questions
    return !!(answers.value(ownBank) || answers.value(otherBank))
  }

  get #cifNumber() {
    return this.#cif.answers.value(ambraCIFField).trim()
  }

  /**
   * Silent until a check has missed the customer, then worded by what is lacking: the number
   * itself or its validation.
   */
  get #customerFault() {
    if (!this.#isCustomerMissed || this.#customer) return undefined
    return this.#cifNumber ? 'Please validate the CIF number.' : 'Please enter the CIF number.'
  }

  /**
   * A "yes" isn't enough: where the number isn't among the configured fields, nobody could fill it
   * in and `check` would never pass.
   */
  get #needsCIF() {
    return this.#has(ownBank) && this.#given.fields.some(isAmong([ambraCIFField]))
  }

  /**
   * With neither question answered there is nothing to declare, so the rest of the member can be
   * saved.
   */
  get maySave() {
    return this.#isDeclared || !this.#isAnswered
  }

  /** True where nothing is wrong; otherwise it tells the user. */
  check() {
    // Just the forms that the answers bring into view are judged; a half-filled bank behind a "no"
    // can't block the save.
    const forms = [
      this.#questions,
      ...(this.#needsCIF ? [this.#cif] : []),
      ...(this.#has(otherBank) ? this.#otherBanks : []),
    ]
    // Both marks are set ahead of the early return, so they hold even when another form fails
    // first.
    this.#isCustomerMissed = true
    this.#isBankMissed = true
    // `every` stops at the first form that fails, so the ones after it aren't checked in this
    // round.
    if (!this.maySave || !forms.every(form => form.check())) return false
    // A number on record isn't judged by its form.
    const isUnknown = this.#needsCIF && !this.#customer
    if (isUnknown) tell('Please validate the CIF number.')
    // A missing bank gets no dialog: the text below the list of banks tells it, through
    // `#isBankMissed`.
    return !isUnknown && !this.#lacksBank
  }

  get #lacksBank() {
    return this.#has(otherBank) && !this.#otherBanks.length
  }

  get values(): ProfileValues {
    const { answers } = this.#questions
    // While the first question is untold the number is left out altogether, so nothing is sent for
    // it. Otherwise only fields with an `editFlag` take part.
    const cif = answers.isUntold(ownBank) ? [] : this.#cif.answers.fields.filter(({ editFlag }) => editFlag)
    // Anything but a "yes" sends an empty number: with 'false' answered and 123 still in the
    // field, the key goes out with no digits.
    const number = this.#has(ownBank) ? this.#cifNumber : ''
    return {
      ...knownOf(answers),
      ...Object.fromEntries(cif.map(({ fieldCode }) => [fieldCode, number])),
    }
  }

  /** None where the company doesn't ask for them, or where nobody has said whether there are any. */
  get otherBanks(): OtherBank[] | undefined {
    const { answers } = this.#questions
    if (!answers.field(otherBank) || answers.isUntold(otherBank)) return undefined
    // An answer other than "yes" gives an empty list, which is different from undefined: it says
    // that there are no such accounts.
    return (this.#has(otherBank) ? this.#otherBanks : []).map(({ answers }) => ({
      bankId: answers.sent('bankname'),
      accountNumber: answers.value('accountnumber'),
      ifsc: answers.value('ifsc'),
    }))
  }

  #declare(isOn: boolean) {
    this.#isDeclared = isOn
    this.#host.requestUpdate()
  }

  #validateCIF = async () => {
    // An empty number is marked right away. One that is filled in loses its mark first, so it
    // isn't told to be validated while that is happening.
    this.#isCustomerMissed = !this.#cifNumber
    if (!this.#cif.check()) return
    this.#setCustomer(await verifyCIFNumber(this.#cifNumber))
    if (!this.#customer) await tell('No data found')
  }

  /**
   * Called without a customer it unlocks the number again, which is how "Edit CIF" works. Lit
   * doesn't watch private fields, hence the explicit update.
   */
  #setCustomer(customer?: Customer) {
    this.#customer = customer
    this.#host.requestUpdate()
  }

  #addOtherBank = () => {
    // `map` rather than `every`, so that each bank is checked and shows its own faults before
    // another may be added.
    const areValid = this.#otherBanks.map(form => form.check())
    if (areValid.includes(false)) return
    this.#added = [...this.#added, this.#otherBank()]
    placeTaken()
    this.#host.requestUpdate()
  }

  #removeOtherBank(form: ProfileForm) {
    form.reset()
    // The place is emptied, not cut out, so the accounts added later keep theirs.
    this.#added = this.#added.map(other => (other === form ? undefined : other))
    // An added form isn't found here and gives -1, which leaves `#removed` alone. Taking away the
    // second stored account notes place 1.
    const place = this.#stored.indexOf(form)
    if (place >= 0) this.#removed.set({ places: [...this.#removed.values.places, place] })
  }

  show() {
    // Where neither question is configured the whole area is left out, heading included.
    if (!this.#questions.answers.fields.length) return nothing
    return html`
      <h2>${t('Bank accounts')}</h2>
      ${this.#questions.show()} ${this.#needsCIF ? this.#cifArea() : nothing}
      ${this.#has(otherBank) ? this.#otherBanksArea() : nothing}
      ${this.#isAnswered ? this.#declaration() : nothing}`
  }

  #cifArea() {
    return html`${this.#cif.show()}
    ${
      this.#customer
        ? this.#validated(this.#customer)
        : html`<button class="btn btn-light" type="button" @click=${this.#validateCIF}>${t('Validate CIF')}</button>`
    }`
  }

  /** Names are written in many ways: another one is told, and refused by nobody. */
  #validated(customer: Customer) {
    const { customerName: name } = customer
    // A customer without a name can't be compared and is shown as validated. The member's name is
    // read at each drawing, so correcting it can clear the warning.
    const isOther = name && !holding(this.#given.nameOfMember())(name)
    const [tone, sign, text] = isOther
      ? ['warning', icon('exclamation-triangle'), t('This number belongs to {name}', { name })]
      : ['success', icon('check-circle'), t('CIF validated')]
    return html`
      <div class="box bg-${tone}-subtle text-${tone}-emphasis pe-1" role="status">
        ${sign}<span class="flex-fill">${text}</span>
        <button class="btn btn-icon" type="button" aria-label=${t('Edit CIF')} @click=${() => this.#setCustomer()}>
          <i class="bi bi-pencil"></i>
        </button>
      </div>
      ${customerFacts(customer)}`
  }

  #otherBanksArea() {
    const item = (form: ProfileForm, index: number) => {
      const name = `${t('Other bank')} ${index + 1}`
      return html`<div class="form" role="group" aria-label=${name}>
        <div class="d-flex align-items-center justify-content-between">
          <b>${name}</b>
          <button class="btn btn-icon" type="button" aria-label="${t('Remove')} ${name}" @click=${() => this.#removeOtherBank(form)}>
            <i class="bi bi-trash"></i>
          </button>
        </div>
        ${form.show()}
      </div>`
    }
    // Keyed by the form object: when the first bank goes, the second keeps its own inputs on the
    // page and merely moves up to number 1.
    return html`${repeat(this.#otherBanks, form => form, item)}
    ${
      this.#otherBanks.length < mostOtherBanks
        ? html`<button class="btn btn-light" type="button" @click=${this.#addOtherBank}>
            <i class="bi bi-plus-lg"></i>${t('Add bank')}
          </button>`
        : nothing
    }
    ${faultText(this.#isBankMissed && this.#lacksBank ? t('Please add the account in the other bank.') : undefined)}`
  }

  /**
   * Besides what `stays` brings back, this tick is the one place where the declaration can be
   * turned on.
   */
  #declaration() {
    return html`
      <p class="box mb-0">
        <i class="bi bi-info-circle"></i>${t('Name every account that this member holds, alone or with others.')}
      </p>
      ${tick({
        label: t('I declare that these answers about bank accounts are true and complete.'),
        isOn: this.#isDeclared,
        onChange: isOn => this.#declare(isOn),
      })}`
  }
}
