/*
 * Edits a new call or a draft as two lists of text boxes, subjects and irregularities, with the
 * days to reply and a file. `resume` fills the form from a stored call, `show` draws it and
 * `written` gives what is sent. `isTwoLists` comes from the stored call and sets the order of the
 * lists, what may be added and what may be deleted. The expiry is never kept in the form but
 * worked out from the days and the present time.
 */
import { repeat } from 'lit/directives/repeat.js'
import { now } from '#base/clock'
import { type AnyView, html, nothing, t } from '#frame/view'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { button } from '../../staffButtons'
import { type Keyed, rowBinder, rowFaults, withKey } from '../boundRows'
import { CaseFile } from '../caseFile'
import { dateText, formPart } from '../caseParts'
import { expiryAfter } from '../extension'
import type { CallPoint, StaffCall, WrittenCall } from './calls.server'

type Box = CallPoint & Keyed

/**
 * Limits only a call that is not stored as two lists; there the button to add is gone once 9 boxes
 * stand.
 */
const mostIrregularities = 9
const mostDays = 30

const lists = {
  subjects: {
    name: 'Subject',
    label: 'Subject Matter',
    add: 'Add subject matter',
    rule: { name: 'subject matter', maxLength: 1000 },
  },
  irregularities: {
    name: 'Irregularity',
    label: 'Case Irregularity for which explanation is being called for',
    add: 'Add irregularity',
    rule: { name: 'case irregularity', maxLength: 1000 },
  },
} satisfies Record<string, { name: string; label: string; add: string; rule: TextRule }>

type List = keyof typeof lists
type Values = Record<List, Box[]> & { isTwoLists: boolean; days: string }

/**
 * Several new boxes share the id 0, so the key is what tells them apart.
 */
const emptyBox = (): Box => withKey({ id: 0, text: '' })
/**
 * An empty list becomes one empty box, so there is always one to type in.
 */
const boxesOf = (points: CallPoint[]) => (points.length ? points.map(withKey) : [emptyBox()])
/**
 * `rowFaults` names each fault after the field and the box's key, the same name under which
 * `rowBinder` looks it up.
 */
const faultsOf = (boxes: Box[], list: List) =>
  rowFaults(boxes, ({ text }) => ({ text: textFault(text, lists[list].rule) }))

/** The form of a new call or of a draft. */
export class CallEditor {
  readonly form: Form<Values>
  readonly #file: CaseFile

  constructor(host: AnyView) {
    this.#file = new CaseFile(host)
    // The check of the days treats an empty field as 0 and so refuses it; 1 and 30 pass, 31 does
    // not.
    this.form = new Form<Values>(
      host,
      { subjects: [emptyBox()], irregularities: [emptyBox()], isTwoLists: false, days: '' },
      ({ subjects, irregularities, days }) => ({
        ...faultsOf(subjects, 'subjects'),
        ...faultsOf(irregularities, 'irregularities'),
        days: (Number(days) < 1 || Number(days) > mostDays) && `Please enter 1 to ${mostDays} days.`,
      }),
    )
  }

  resume({ subjects, irregularities, isTwoLists, numberOfDays, attachment }: StaffCall) {
    // Stored days of 0 become an empty field instead of a "0" that the user would have to remove.
    this.form.reset({
      subjects: boxesOf(subjects),
      irregularities: boxesOf(irregularities),
      isTwoLists,
      days: String(numberOfDays || ''),
    })
    this.#file.startWith(attachment)
  }

  /**
   * Reads the clock at each call, so the expiry of a form that stays open moves on with the time.
   */
  get #expiry() {
    return expiryAfter(now(), Number(this.form.values.days))
  }

  /** What the employee has to answer, for the question before the call goes out. */
  get inWords() {
    const { irregularities } = this.form.values
    const day = dateText(this.#expiry)
    return t('Irregularities to answer by {day}: {count}', { day, count: irregularities.length })
  }

  get written(): WrittenCall {
    // What remains in `points` is both lists and `isTwoLists`. The boxes still carry their keys
    // here; `listsOf` on the sending side picks only the id and the text.
    const { days, ...points } = this.form.values
    // Without days this is an empty string, and no date is built.
    const expiryDate = days && new Date(this.#expiry).toISOString()
    return { ...points, numberOfDays: Number(days), expiryDate, ...this.#file.sent }
  }

  #list(list: List) {
    const { name, label, add, rule } = lists[list]
    const { isTwoLists } = this.form.values
    // A function, so that typing and deleting work on the boxes as they are at that moment, not as
    // they were when drawn.
    const boxes = () => this.form.values[list]
    const store = (changed: Box[]) => this.form.set({ [list]: changed })
    const bind = rowBinder(this.form, boxes, store)
    const isSubjects = list === 'subjects'
    // Two lists may both grow without a limit. Otherwise the subject gets no button, and
    // irregularities can be added while there are fewer than 9: with 8 boxes the button shows,
    // with 9 it does not.
    const mayAdd = isTwoLists || (!isSubjects && boxes().length < mostIrregularities)
    const part = (box: Box, index: number) => {
      // The first box always stays, so a list never runs empty. In a call of two lists, a box that
      // is already stored (its id is not 0) can't be deleted either.
      const mayDelete = index > 0 && !(isTwoLists && box.id)
      // Numbered subjects would look like one for each irregularity.
      if (isSubjects && !mayDelete) return countedText(rule, { label: t(label), ...bind(box, 'text') })
      return formPart(
        `${t(name)} ${index + 1}`,
        mayDelete ? () => store(boxes().filter(({ key }) => key !== box.key)) : undefined,
        html`<small>${t(label)}</small>
          ${countedText(rule, { label: t('Type here...'), ...bind(box, 'text') })}`,
      )
    }
    // Keyed by box, so that when one is deleted the input elements of the others stay with their
    // own texts instead of shifting by position.
    return html`
      ${repeat(boxes(), ({ key }) => key, part)} ${mayAdd ? button(add, () => store([...boxes(), emptyBox()])) : nothing}`
  }

  show() {
    const { isTwoLists, days } = this.form.values
    // The employee replies to the irregularities alone, so whoever adds to a draft finds them first.
    const order = isTwoLists
      ? (['irregularities', 'subjects'] as const)
      : (['subjects', 'irregularities'] as const)
    return html`
      ${order.map(list => this.#list(list))}
      ${field({
        label: t('Days to reply'),
        inputMode: 'numeric',
        typing: numeric({ whole: 2, decimals: 0 }),
        ...this.form.bind('days'),
      })}
      ${days ? html`<p class="box">${t('Expiry Date')} <b>${dateText(this.#expiry)}</b></p>` : nothing}
      ${this.#file.show()}`
  }
}
