/*
 * Keeps and draws the ticks and amounts for the sub-types of a month. The form holds only what was
 * entered, while the lines, with their caps and amounts worked out, come from the caller. An input
 * writes to the form, and the check asks for the lines anew through the function given to the
 * constructor. `show` draws the lines it is handed and takes their errors from the same form.
 */
import { textMessages } from '#base/texts'
import { type AnyView, html, nothing, t } from '#frame/view'
import { faultText, field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { amount, sum } from '#ui/money'
import { numeric } from '#ui/numeric'
import { claimMoney, decimals } from '../../core/money'
import {
  claimedOf,
  type MonthlyEntered,
  type MonthlyLine,
  nothingEntered,
  ratePerLiterValidate,
} from './lines'

function amountFault({ amount: typed, fuel, cap }: MonthlyLine) {
  // Tested first, so an amount that is blank or cannot be read gets this message and not the one
  // about the cap.
  if (!amount(typed)?.gt(0)) return 'Please enter an amount above 0.'
  // The cap of a fuel line is in litres, so its litres are compared and not its money. With a cap
  // of 50, 50 litres pass and 51 do not.
  const isTooMuch = amount(fuel ? fuel.litres : typed)?.gt(cap)
  return (
    isTooMuch &&
    `${t('The most that can be claimed is')} ${fuel ? `${cap} ${t('litres')}` : claimMoney(cap)}.`
  )
}

const faultsOf = (lines: MonthlyLine[]) => ({
  ticked: !claimedOf(lines).length && 'Please select at least one sub-type.',
  ...Object.fromEntries(claimedOf(lines).map(line => [`amount${line.id}`, amountFault(line)])),
})

/** The sub-types of a month, each with its tick and its amount. */
export class Amounts {
  readonly form: Form<MonthlyEntered>
  readonly #onTick: (line: MonthlyLine) => unknown

  constructor(host: AnyView, lines: () => MonthlyLine[], onTick: (line: MonthlyLine) => unknown) {
    this.form = new Form(host, nothingEntered, () => faultsOf(lines()))
    this.#onTick = onTick
  }

  #tick(line: MonthlyLine, isOn: boolean) {
    // The id is taken out before it may be added, so it cannot stand twice: with 3 and 5 ticked,
    // ticking 5 again still gives 3 and 5, and unticking it leaves 3.
    const others = this.form.values.ticked.filter(id => id !== line.id)
    this.form.set({ ticked: isOn ? [...others, line.id] : others })
    // Runs after the tick is set, so the caller's reaction finds the line already in the form.
    if (isOn) this.#onTick(line)
  }

  #amount(line: MonthlyLine) {
    return field({
      id: `amount${line.id}`,
      label: `${t(line.name)} ${t('amount')}`,
      value: line.amount,
      error: this.form.error(`amount${line.id}`),
      inputMode: 'decimal',
      typing: numeric({ decimals }),
      // The other texts are copied along, since `set` is given a whole new `typed`: with 100 under
      // 3, typing 50 under 5 keeps both.
      onInput: text => this.form.set({ typed: { ...this.form.values.typed, [line.id]: text } }),
    })
  }

  #fuel(line: MonthlyLine, fuel: NonNullable<MonthlyLine['fuel']>) {
    const { litres, counted, rate, hasRate, areLitresLocked } = fuel
    // Without a rate no amount can be worked out from litres, so the message takes the place of
    // the fields.
    if (!hasRate) return faultText(t(textMessages.messageSubject.fuelRateNotConfigured))
    const { form } = this
    // Compared as numbers and not as text, so 10.0 entered and 10 counted bring no note. It
    // appears only when the litres that count differ from those entered.
    const note = counted.eq(sum([litres])) ? undefined : t('Counts as {litres}', { litres: `${counted}` })
    return html`
      <div class="form"><div class="row">
        <div class="col-6">
          ${field({ id: 'litres', label: t('Litres'), value: litres, isDisabled: areLitresLocked, note, inputMode: 'decimal', typing: numeric(), onInput: litres => form.set({ litres }) })}
        </div>
        <div class="col-6">
          ${field({ id: 'ratePerLiter', label: t('Rate per litre'), value: rate, inputMode: 'decimal', typing: ratePerLiterValidate, onInput: rate => form.set({ rate }) })}
        </div>
      </div></div>
      <p class="box justify-content-between">${t('Total Amount')} <b>${claimMoney(line.amount)}</b></p>
      ${faultText(form.error(`amount${line.id}`))}`
  }

  #line(line: MonthlyLine) {
    const { name, isTicked, isClosed, cap, fuel } = line
    // A function, so the entry is built only for a ticked line.
    const entry = () => (fuel ? this.#fuel(line, fuel) : this.#amount(line))
    const most = fuel ? `${cap} ${t('litres')}` : claimMoney(cap)
    return html`<div class="card card-body py-2 gap-2" role="group" aria-label=${t(name)}>
      <div class="d-flex align-items-center justify-content-between gap-2">
        ${tick({ label: t(name), isOn: isTicked, isDisabled: isClosed, onChange: isOn => this.#tick(line, isOn) })}
        <small class="text-nowrap">${isClosed ? t('On leave all month') : `${t('Up to')} ${most}`}</small>
      </div>
      ${isTicked ? html`<div class="stack pb-2">${entry()}</div>` : nothing}
    </div>`
  }

  show(lines: MonthlyLine[]) {
    return html`<div class="stack">${lines.map(line => this.#line(line))} ${faultText(this.form.error('ticked'))}</div>`
  }
}
