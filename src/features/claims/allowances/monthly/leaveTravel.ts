/*
 * Keeps and draws the leave travel part of a monthly claim. The form stores only a count of ticked
 * blocks and the raw inputs; the claimed, exempt and taxable sums are worked out anew from it and
 * the loaded blocks on each read, so display, checks and request agree. The family's loading is
 * keyed on there being a block at all. Ticking or switching to taxable drops a typed cost, so that
 * the split starts again from the full sum. `isClaimMeant` puts any open question to the user, and
 * `request` yields the data to save.
 */
import { confirm, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { daySpan } from '#ui/dayName'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { amount, zero } from '#ui/money'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { failedLine } from '#ui/states'
import { getFamilyDetails, type Patient } from '../../bank/medical/masters.server'
import { labelledAmount } from '../../bank/read/claimParts'
import { claimMoney, decimals } from '../../core/money'
import type { LtaBlock } from '../../lta/lta.server'
import { checkEligibility } from './leaveTravel.server'
import { selectedAmount, splitOf, tickedAfter } from './leaveTravelAmounts'

interface Values {
  /** How many of the blocks, from the first on. */
  ticked: number
  isTaxed: boolean
  /**
   * The cost as typed. Undefined means that nobody has entered one, and then the whole claimed sum
   * counts as exempt.
   */
  exempt?: string
  source: string
  /** Without a change it is the claimant alone. */
  persons?: Patient[]
}

const isSelf = ({ relationship }: Patient) => /^self$/i.test(relationship)

const blocksMissing = 'The blocks of leave travel did not load'

/** Leave travel that is claimed along with a month. Only somebody who has blocks sees it. */
export class LeaveTravel {
  readonly form: Form<Values>
  readonly #blocks
  readonly #family

  constructor(host: AnyView, claimTypeId: () => string) {
    // These rules read `#blocks` and `#family`, which are assigned further down, so they can run
    // only after the constructor has finished.
    this.form = new Form<Values>(host, { ticked: 0, isTaxed: false, source: '' }, ({ ticked, source }) => ({
      // What was ticked comes back before the blocks do.
      ticked: !!ticked && !this.#blocks.value && blocksMissing,
      source: this.#needsJourney && !source.trim() && 'Please enter the journey.',
      persons: this.#lacksPerson && 'Please add at least one person.',
    }))
    this.#blocks = new Following(host, claimTypeId, checkEligibility)
    // The key is a plain yes or no, because the family depends on whether there are blocks and not
    // on which ones.
    this.#family = new Following(host, () => !!this.#blocks.value?.length, getFamilyDetails)
  }

  /**
   * With blocks of 15000 and 20000, two ticked and a typed cost of 10000, this gives claimed
   * 35000, exempt 10000 and taxable 25000. Until the blocks are there all three are 0, whatever
   * was typed.
   */
  get #amounts() {
    const { ticked, isTaxed, exempt } = this.form.values
    const claimed = selectedAmount(this.#blocks.value ?? [], ticked)
    return { claimed, ...splitOf(claimed, isTaxed, exempt) }
  }

  /** Only a journey makes an amount exempt. */
  get #needsJourney() {
    return this.#amounts.exempt.gt(0)
  }

  /**
   * Removing everybody stores an empty list, which `??` keeps; only an untouched form falls back
   * to the claimant.
   */
  get #persons() {
    return this.form.values.persons ?? this.#family.value?.filter(isSelf) ?? []
  }

  /** Where the list holds only others, who travelled alone can name nobody. */
  get #lacksPerson() {
    // A family that has not loaded demands nobody either, as there is no claimant in it to find.
    return this.#needsJourney && !this.#persons.length && !!this.#family.value?.some(isSelf)
  }

  /** What goes with the save; nothing without a block. */
  get request() {
    const { ticked, isTaxed, source } = this.form.values
    const blocks = this.#blocks.value
    // A count can also meet a list that loaded empty. The form's rule on `ticked` lets that pass,
    // and this line keeps it out of the save.
    if (!ticked || !blocks?.length) return undefined
    const { claimed, exempt, taxable } = this.#amounts
    return {
      EligibilityIDs: blocks.slice(0, ticked).map(({ ID }) => ID),
      ClaimAmount: claimed,
      ExemptAmount: exempt,
      TaxableAmount: taxable,
      IsTaxable: isTaxed,
      LTASource: source.trim(),
      Persons: this.#persons.map(({ familyId, name, relationship }) => ({ familyId, name, relationship })),
    }
  }

  /** What fewer years would give and still cover the journey. */
  get #enough() {
    const { ticked } = this.form.values
    const { exempt } = this.#amounts
    // Sums for 0 up to one less than the ticked years. For 15000 and 20000, both ticked, they are
    // 0 and 15000; an exempt cost of 10000 finds 15000, one of 20000 finds nothing.
    const sums = Array.from({ length: ticked }, (_, count) => selectedAmount(this.#blocks.value ?? [], count))
    return sums.find(sum => sum.gte(exempt))
  }

  /** Whoever leaves the filled-in cost as it is may have overlooked it, and who ticks the last year what comes with it. */
  get #question() {
    const { claimed, exempt, taxable } = this.#amounts
    // Must come first: with nothing exempt, zero years would already be enough and the second
    // question would make no sense.
    if (exempt.eq(0)) return undefined
    if (this.form.values.exempt === undefined)
      return {
        title: t('Did the journey cost at least {amount}?', { amount: claimMoney(exempt) }),
        btnText: t('Yes'),
      }
    const enough = this.#enough
    // A last block worth 0 makes fewer years suffice although nothing is taxed, so the taxable sum
    // is tested as well.
    if (!enough || taxable.eq(0)) return undefined
    const amounts = { enough: claimMoney(enough), taxable: claimMoney(taxable) }
    return {
      title: t('Claim {amount}?', { amount: claimMoney(claimed) }),
      message: t(
        '{taxable} of it will be taxed. Fewer years, with {enough}, would cover the journey.',
        amounts,
      ),
      btnText: t('Claim'),
    }
  }

  /**
   * True when there is nothing to ask or the user agrees. A refusal leads to the cost field, since
   * changing the cost settles either question.
   */
  async isClaimMeant() {
    const question = this.#question
    if (!question || (await confirm(question))) return true
    this.form.leadTo('exempt')
    return false
  }

  /**
   * The order of the cases matters. A typed 99000 against ticked years of 15000 is cut to 15000,
   * which leaves nothing taxable, so it gets past the first case and ends at the last text.
   */
  get #costNote() {
    const { claimed, exempt, taxable } = this.#amounts
    if (exempt.eq(0) || taxable.gt(0))
      return t('You are paid {amount}. What the journey did not cost is taxable.', {
        amount: claimMoney(claimed),
      })
    if (this.form.values.exempt === undefined)
      return t('These are the years that you have ticked. Please enter what the journey cost.')
    return t('The ticked years hold only {amount}.', { amount: claimMoney(claimed) })
  }

  /** The note tells of a cost beyond the ticked years. It is easily missed, which matters where another year would help. */
  #leaveCost = () => {
    const { claimed, exempt } = this.#amounts
    const blocks = this.#blocks.value ?? []
    const mayTickMore = selectedAmount(blocks, blocks.length).gt(claimed)
    // The typed cost has to be compared before the next line overwrites it with the capped one:
    // 99000 would become 15000 and no longer exceed the claimed sum. That line also ends the
    // untouched state, after which `#question` no longer asks whether the journey cost that much.
    if (mayTickMore && amount(this.form.values.exempt)?.gt(claimed)) tell(this.#costNote)
    this.form.set({ exempt: exempt.toString() })
  }

  /**
   * Ticking place 2 sets the count to 3 and so ticks both earlier blocks too; unticking place 1
   * leaves a count of 1. The typed cost is cleared because it belonged to another sum.
   */
  #block = ({ FromDate, ToDate, EligibilityAmt = zero }: LtaBlock, place: number) => html`
    <div class="d-flex align-items-center justify-content-between gap-2">
      ${tick({
        label: daySpan(FromDate, ToDate),
        isOn: place < this.form.values.ticked,
        onChange: isOn => this.form.set({ ticked: tickedAfter(place, isOn), exempt: undefined }),
      })}
      <b>${claimMoney(EligibilityAmt)}</b>
    </div>`

  /**
   * The cost field shows the raw text while there is one, so typing is not rewritten by the capped
   * amount; `#leaveCost` does that on leaving.
   */
  #split() {
    const { form } = this
    const { claimed, exempt, taxable } = this.#amounts
    return html`
      ${labelledAmount(t('Claim Amount'), claimed)}
      ${tick({ label: t('Claim as taxable'), ...form.bind('isTaxed', () => form.set({ exempt: undefined })) })}
      ${field({
        ...form.mark('exempt'),
        label: t('Cost of the journey (exempt amount)'),
        inputMode: 'numeric',
        typing: numeric({ decimals }),
        value: form.values.exempt ?? exempt.toString(),
        isDisabled: form.values.isTaxed || claimed.eq(0),
        note: this.#costNote,
        onInput: exempt => form.set({ exempt }),
        onLeave: this.#leaveCost,
      })}
      ${field({ id: 'taxableAmount', label: t('Taxable amount'), value: taxable.toString(), isDisabled: true })}`
  }

  /**
   * Bound to the element around the field, which works because focusout bubbles where blur does
   * not.
   */
  #onLTASourceFocusOut = () => {
    if (this.form.values.source.trim())
      toastAlert(t('LTA exemption is not applicable for journey out of India.'), 4000)
  }

  #travellers() {
    const persons = this.#persons
    // Compared by `familyId` and not by object, so that a chosen person is still recognised in a
    // family list that was loaded anew.
    const isChosen = ({ familyId }: Patient) => persons.some(person => person.familyId === familyId)
    const others = this.#family.value?.filter(member => !isChosen(member)) ?? []
    const row = (person: Patient) => html`<div class="box">
      <span class="flex-fill"><b>${person.name}</b> <small>${t(person.relationship)}</small></span>
      <button
        class="btn btn-icon"
        aria-label=${`${t('Remove')} ${person.name}`}
        @click=${() => this.form.set({ persons: persons.filter(other => other !== person) })}
      >
        <i class="bi bi-x-lg"></i>
      </button>
    </div>`
    const choice = select({
      label: t('Who else travelled?'),
      value: '',
      empty: t('Select'),
      isRequired: this.#lacksPerson,
      ...this.form.mark('persons'),
      choices: others.map(({ familyId: value, name: label }) => ({ value, label })),
      // Builds on the shown persons, not on the stored ones: the first addition thereby stores the
      // claimant as well, who until then was only the fallback.
      onChange: id =>
        this.form.set({ persons: [...persons, ...others.filter(({ familyId }) => familyId === id)] }),
    })
    return html`${persons.map(row)} ${others.length ? choice : failedLine(this.#family, t('Your family did not load'))}`
  }

  #details() {
    return html`<div class="form py-2">
      ${this.#split()}
      <div @focusout=${this.#onLTASourceFocusOut}>${field({ label: t('Journey (from, to)'), ...this.form.bind('source') })}</div>
      ${this.#travellers()}
    </div>`
  }

  show() {
    const blocks = this.#blocks.value
    // A list that is missing and one that is empty both end here, so the section below has at
    // least one block.
    if (!blocks?.length) return failedLine(this.#blocks, t(blocksMissing))
    return section(
      { title: t('Leave Travel') },
      html`<div class="card card-body gap-2">
        <small>${t('Tick the years that together cover the cost of the journey. The oldest come first.')}</small>
        ${blocks.map(this.#block)} ${this.form.values.ticked ? this.#details() : nothing}
      </div>`,
    )
  }
}
