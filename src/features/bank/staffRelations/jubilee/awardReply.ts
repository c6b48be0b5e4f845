/*
 * Holds the form with which an award is closed: the bought items, an optional remark and a file.
 * Three fetched lists supply the choices and also decide which faults count, since a list without
 * entries can't be chosen from. Every change to the lines stores a new array in the form, from
 * which the lines, the GST notes and the totals are drawn. For sending, the popup takes the lines
 * from written.
 */
import { repeat } from 'lit/directives/repeat.js'
import { dotted } from '#base/lines'
import { type AnyView, html, t } from '#frame/view'
import { asGiven, type Id } from '#server/read'
import { select } from '#ui/choices'
import { countedText, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { amount, getAmountInrFraction } from '#ui/money'
import { numeric } from '#ui/numeric'
import { Fetched, failedLine } from '#ui/states'
import { button } from '../../staffButtons'
import { replyRule } from '../answering'
import { type Keyed, rowBinder, rowFaults, withKey } from '../boundRows'
import { CaseFile } from '../caseFile'
import { caseFacts, formPart, inset } from '../caseParts'
import { type AwardLine, getGSTSlabList, getSJItemList, getStateWithGSTInList } from './awards.server'
import { gstOf, type Priced, totalsOf } from './gst'

type Line = AwardLine & Keyed

/**
 * Made anew for each added line, so that no two lines share an object.
 */
const emptyLine = (): Line => withKey({ itemId: '', gstin: '', gstSlab: '', price: '' })

/** Only a list that has come without an entry leaves nothing to choose. */
const mayOffer = ({ value }: { value?: unknown[] }) => value?.length !== 0

/**
 * The remark keeps the limits of other replies but may stay empty, as the items are the real
 * answer.
 */
const remarkRule = { ...replyRule, isOptional: true }

/**
 * Serves both the typed lines, whose figures are strings, and the stored items, whose figures are
 * amounts.
 */
export function totals(lines: Priced[]) {
  const { price, gst, total } = totalsOf(lines)
  return inset(
    t('Totals'),
    caseFacts({
      Price: getAmountInrFraction(price),
      GST: getAmountInrFraction(gst),
      Total: getAmountInrFraction(total),
    }),
  )
}

/** What was bought for an award, line by line. */
export class AwardReply {
  readonly form: Form<{ lines: Line[]; reply: string }>
  readonly file: CaseFile
  readonly #items
  readonly #states
  readonly #slabs

  constructor(host: AnyView) {
    this.file = new CaseFile(host)
    this.#items = new Fetched(host, getSJItemList)
    this.#states = new Fetched(host, getStateWithGSTInList)
    this.#slabs = new Fetched(host, getGSTSlabList)
    // The lists are set up before the form because its check reads them. While a list is loading
    // or has failed, its choice is still demanded; a price must be above zero.
    this.form = new Form(host, { lines: [emptyLine()], reply: '' }, ({ lines, reply }) => ({
      ...rowFaults(lines, ({ itemId, gstin, gstSlab, price }) => ({
        itemId: !itemId && mayOffer(this.#items) && 'Please select an item.',
        gstin: !gstin && mayOffer(this.#states) && 'Please select a state.',
        gstSlab: !gstSlab && mayOffer(this.#slabs) && 'Please select a GST slab.',
        price: !amount(price)?.gt(0) && 'Please enter a price.',
      })),
      reply: textFault(reply, remarkRule),
    }))
  }

  /**
   * A function, so that the binder and the handlers read the lines of the moment and not those of
   * an earlier drawing.
   */
  #lines = () => this.form.values.lines

  /** The lines as they are sent, with the items' ids as they came. */
  get written(): AwardLine[] {
    const ids = (this.#items.value ?? []).map(({ itemId }) => itemId)
    // The copy still carries the line's key; submitAwardReply picks out the fields it sends.
    return this.#lines().map(line => ({ ...line, itemId: asGiven(line.itemId, ids) }))
  }

  #store = (lines: Line[]) => this.form.set({ lines })

  #line = (line: Line, index: number) => {
    const bind = rowBinder(this.form, this.#lines, this.#store)
    const choice = (label: string, name: keyof AwardLine, choices: { value: Id; label: string }[] = []) =>
      select({ label: t(label), empty: t('Select'), choices, ...bind(line, name) })
    // Undefined until the list has come; choice then falls back to no entries.
    const items = this.#items.value?.map(({ itemId, itemName }) => ({ value: itemId, label: itemName }))
    const states = this.#states.value?.map(({ stateName, gstin }) => ({
      value: gstin,
      label: dotted(stateName, gstin),
    }))
    // The slab becomes a string, as the line holds it: 18 gives the value '18' and the label '18
    // %'.
    const slabs = this.#slabs.value?.map(({ gstSlab }) => ({ value: `${gstSlab}`, label: `${gstSlab} %` }))
    const gst = gstOf(line)
    // Found by key, since an index would point to another line after an earlier one is removed.
    const remove = () => this.#store(this.#lines().filter(({ key }) => key !== line.key))
    // Names follow the position, so the lines are renumbered after a removal. The last remaining
    // line can't be removed.
    return formPart(
      `${t('Item')} ${index + 1}`,
      this.#lines().length > 1 ? remove : undefined,
      html`
        ${choice('Item', 'itemId', items)} ${choice('State and GSTIN', 'gstin', states)}
        <div class="row">
          <div class="col">${choice('GST slab', 'gstSlab', slabs)}</div>
          <div class="col">
            ${field({
              label: t('Price before GST'),
              inputMode: 'decimal',
              typing: numeric({ whole: 7 }),
              note: gst && `${t('GST')} ${getAmountInrFraction(gst)}`,
              ...bind(line, 'price'),
            })}
          </div>
        </div>`,
    )
  }

  /**
   * Keyed by line, so that removing one leaves the fields of the others with their own lines.
   */
  show = () => html`
    ${failedLine(this.#items, t('The items did not load'))}
    ${failedLine(this.#states, t('The states did not load'))}
    ${failedLine(this.#slabs, t('The GST slabs did not load'))}
    ${repeat(this.#lines(), ({ key }) => key, this.#line)}
    ${button('Add item', () => this.#store([...this.#lines(), emptyLine()]))} ${totals(this.#lines())}
    ${countedText(remarkRule, { label: t('Reply (optional)'), ...this.form.bind('reply') })} ${this.file.show()}`
}
