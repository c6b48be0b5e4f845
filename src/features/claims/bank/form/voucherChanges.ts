import { isDay } from '#base/days'
import { pause } from '#base/scope'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert, tell } from '#frame/popups'
import { amount } from '#ui/money'
import { chosenOf } from '../../core/fieldControls'
import { decimals } from '../../core/money'
import { costKeyOf, sumAccount } from './amounts'
import { checkBillMonth, claimDateChanged } from './claimDateChanged'
import type { CodeDraft } from './codeDraft'
import { configDateValidation, dateValidations } from './dates'
import { getCurrencyDetails, getPendingDraftCountMobileIPAD } from './lookups.server'

const { errorTitle, ohSnapTitle } = textMessages.messageTitle

/** What another service empties beside the dates and the mandatory fields. */
const ofService = ['BillNo', 'Remarks', 'ClaimAmount', 'MobileNumber', 'ImeiNumber', 'FilePath']

/** In their order: the items are those of the service. */
const choosable = ['ServiceName', 'NameOfItem', 'GSTINOFCOMP']

/** What the form does when the user changes a voucher's field, or leaves it. */
export class VoucherChanges {
  readonly #voucher: CodeDraft
  #roundForeignDecimal?: number
  #running: Promise<unknown> = Promise.resolve()
  /** What follows from the last date. */
  #dating?: Promise<unknown>

  constructor(voucher: CodeDraft) {
    this.#voucher = voucher
  }

  /** Settles once every change has its answer, and the user has read what it had to tell. */
  async settle() {
    await this.#running
    const { draft, entering } = this.#voucher
    const { unchecked } = entering.codeClaim.refusals
    if (unchecked && unchecked === draft.values.ClaimDate)
      await this.#track(claimDateChanged(this.#voucher, unchecked))
  }

  #track(work: Promise<unknown>) {
    this.#running = Promise.allSettled([this.#running, work])
    return work
  }

  enter(key: string, value: string) {
    return this.#track(Promise.all([this.#voucher.draft.enter(key, value), this.#follow(key, value)]))
  }

  /** What was chosen for another sub-type, where this one offers it too, and what nobody has to choose. */
  takeChoices() {
    const voucher = this.#voucher
    const { typed } = voucher.entering.codeClaim.claim
    const { ServiceName } = voucher.draft.values
    for (const key of choosable) {
      const chosen = typed?.[key]
      const isOpen = chosen && voucher.shows(key) && !voucher.draft.values[key]
      if (isOpen && chosenOf(voucher.choicesOf(key), chosen)) voucher.draft.set({ [key]: chosen })
      this.#takeOnlyChoice(key)
    }
    const { ServiceName: service } = voucher.draft.values
    if (service && service !== ServiceName && !this.#outlastsService) this.#track(this.#checkDrafts(service))
  }

  #takeOnlyChoice = (key: string) => {
    const { draft, fields, choicesOf } = this.#voucher
    if (draft.values[key] || !fields.some(field => field.key === key && field.isMandatory)) return
    const [only, ...others] = choicesOf(key) ?? []
    if (only && !others.length) draft.form.preset({ [key]: String(only.value) })
  }

  leave(key: string) {
    // A tap on "Add" may be what ends the typing: a message told at once would lie under the cover that follows.
    return this.#track(Promise.resolve().then(() => this.#amountLeft(key)))
  }

  async #follow(key: string, value: string) {
    if (key === 'ServiceName' && value) await this.#onServiceNameChange(value)
    if (key === 'ForeignCountry') await this.#foreignCountryChange(value)
    if (key === 'BillMonth') await checkBillMonth(this.#voucher)
    if (!/Date$/.test(key) || !isDay(value)) return
    // A message that came before the tap that ended the typing would swallow it.
    await pause(0)
    const following = this.#dateChanged(key, value)
    this.#dating = following.catch(() => {})
    await following
  }

  async #dateChanged(key: string, date: string) {
    const voucher = this.#voucher
    const { values } = voucher.draft
    const outOfTurn = dateValidations(key, values, voucher.entering.codeClaim.rules)
    if (outOfTurn) await tell(outOfTurn)
    if (key === 'ClaimDate') return claimDateChanged(voucher, date)
    const tooEarly = configDateValidation(values)
    if (!tooEarly) return
    voucher.clear(['ConfigDate'])
    await tell(tooEarly, errorTitle)
  }

  async #onServiceNameChange(service: string) {
    const voucher = this.#voucher
    voucher.release(['Remarks', 'NameOfItem'])
    voucher.clear(['NameOfItem'])
    const outlastsService = this.#outlastsService
    if (!outlastsService) this.#clearClaimScreenOnServiceSelection()
    choosable.forEach(this.#takeOnlyChoice)
    if (!outlastsService) await this.#checkDrafts(service)
  }

  async #checkDrafts(service: string) {
    const voucher = this.#voucher
    const { claim } = voucher.entering.codeClaim
    const ofChoice = ['ServiceName', 'NameOfItem']
    // The user may have gone on to another one.
    const isStill = () => voucher.draft.values.ServiceName === service
    const drafts = await getPendingDraftCountMobileIPAD(claim.typeId, service, claim.id).catch(error => {
      if (isStill()) voucher.clear(ofChoice)
      throw error
    })
    if (!drafts || !isStill()) return
    voucher.clear(ofChoice)
    await tell('You already have a draft for this service. Please continue or cancel it first.')
  }

  /** What was entered for one service goes with it. */
  get #ofService() {
    return this.#voucher.fields
      .filter(
        ({ key, kind, isMandatory }) =>
          key !== 'ServiceName' && (isMandatory || kind === 'date' || ofService.includes(key)),
      )
      .map(({ key }) => key)
  }

  /** A returned claim keeps it all the same. */
  get #outlastsService() {
    const { claim, rules } = this.#voucher.entering.codeClaim
    return /^returned/i.test(claim.status) && rules.restores !== 'byService'
  }

  /** Whether the user has entered something that another service would take away. */
  get wouldLose() {
    const { typed } = this.#voucher.entering.codeClaim.claim
    return !this.#outlastsService && this.#ofService.some(key => typed?.[key])
  }

  #clearClaimScreenOnServiceSelection() {
    const keys = this.#ofService
    this.#voucher.release(keys)
    this.#voucher.clear(keys)
  }

  /** A voucher that is changed keeps its bill amount, and is converted anew. */
  async #foreignCountryChange(country: string) {
    const voucher = this.#voucher
    voucher.draft.set({ CurrencyID: '', ExchangeRate: '' })
    if (!voucher.entering.stored) voucher.clear(['BillAmount', 'ClaimAmount'])
    if (!country) return
    const isStill = () => voucher.draft.values.ForeignCountry === country
    // Without its currency the country can't stay: the bill would count as rupees.
    const takeBack = () => isStill() && voucher.clear(['ForeignCountry'])
    const currency = await getCurrencyDetails(country).catch(error => {
      takeBack()
      throw error
    })
    if (!isStill()) return
    if (!currency?.conversionRate) {
      takeBack()
      return tell('Configuration Not Exist For Selected Combination.')
    }
    this.#roundForeignDecimal = currency.roundDecimal
    voucher.draft.set({
      CurrencyID: currency.foreignCurrencyID,
      ExchangeRate: currency.conversionRate.toFixed(2),
    })
  }

  /** A foreign bill has those of its currency. */
  decimalsOf(key: string) {
    const isForeign = key === 'BillAmount' && this.#voucher.draft.values.ForeignCountry
    return (isForeign ? this.#roundForeignDecimal : undefined) ?? decimals()
  }

  async #amountLeft(key: string) {
    const voucher = this.#voucher
    const { draft } = voucher
    const typed = amount(draft.values[key])
    if (typed && ['SGST', 'CGST', 'BillAmount'].includes(key))
      draft.set({ [key]: typed.toFixed(this.decimalsOf(key)) })
    if (typed && key === 'IGST') draft.set({ IGST: typed.toString() })
    const wrongSum =
      ['InsuranceAmount', 'OtherAmount', 'ExcessAmount'].includes(key) && sumAccount(draft.values)
    if (wrongSum) await tell(wrongSum)
    if (voucher.entering.codeClaim.rules.isPriced && key === costKeyOf(voucher.shows))
      await this.#costChanged(key)
  }

  async #costChanged(key: string) {
    // The date may bring another eligibility.
    await this.#dating
    const { cap, draft } = this.#voucher
    if (!cap || !amount(draft.values[key])?.gt(cap)) return
    const answer = await alert({
      title: t(ohSnapTitle),
      message: `${t('The cost is more than your remaining eligibility.')} ${this.#voucher.shares(key)}`,
      btnText: t('Change cost'),
      secondBtnTxt: t('Keep'),
    })
    if (answer === 'main') this.#voucher.clearCostFields()
  }
}
