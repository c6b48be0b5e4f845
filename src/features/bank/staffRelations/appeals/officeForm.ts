/*
 * Holds the form in which the acting office picks the next status and adds a remark or, for a
 * decision, an authority, a rule and dates. The statuses on offer depend on the office and on
 * whether a diverting circle is chosen; a sole one counts as chosen. That effective status, not
 * the one in the form's values, drives the check, the fields shown and what is sent. The circles
 * are for the office `lho` and the rules for `cc`.
 */
import { today } from '#base/days'
import { dotted } from '#base/lines'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { type Faults, Form } from '#ui/form'
import { failedLine } from '#ui/states'
import { heading, inPlainWords } from '../caseParts'
import { pastDayFault } from '../dayFault'
import { appealStatuses, decisionFields, nextStatuses, type Office } from './appealRules'
import { getCircleForAppealReview, getRuleRegulationList } from './appeals.server'

const remarkRule: TextRule = { name: 'remark', maxLength: 1000 }
const authorityRule: TextRule = { name: 'authority', maxLength: 100 }

/**
 * One flat set of values serves all kinds of decision. `decisionFields` picks the names that apply
 * to the kind at hand, and `written` leaves the others out.
 */
const empty = {
  divertingCircle: '',
  status: '',
  remark: '',
  appellateAuthority: '',
  appealPenaltyRule: '',
  appellantDate: '',
  reviewAuthority: '',
  reviewPenaltyRule: '',
  receiptReviewDate: '',
  reviewAppellantDate: '',
  receiptAppellantDate: '',
}

type Values = typeof empty

const remarkLabels = { lho: 'Remark by LHO', da: 'Remark by DA Hub', cc: 'Remark by CC' }

function faultsOf(values: Values, kind: string, hasRules: boolean): Faults<Values> {
  // Short of a decision, only the status and the remark are on screen, so a fault on any other
  // field would have no place to show.
  if (values.status !== appealStatuses.decided)
    return {
      status: !values.status && 'Please select a status.',
      remark: textFault(values.remark, remarkRule),
    }
  const { authority, rule, dates } = decisionFields(kind)
  return {
    [authority.name]: textFault(values[authority.name], authorityRule),
    [rule.name]: hasRules && !values[rule.name] && 'Please select a rule.',
    ...Object.fromEntries(dates.map(({ name }) => [name, pastDayFault(values[name])])),
  }
}

/** What the office whose turn it is adds to a request. */
export class OfficeForm {
  readonly form: Form<Values>
  readonly #kind: () => string
  readonly #office: () => Office | undefined
  readonly #circles
  readonly #rules

  constructor(host: AnyView, { office, kind }: { office: () => Office | undefined; kind: () => string }) {
    this.#kind = kind
    this.#office = office
    // The effective status replaces the stored one, or the check would ask for a status where a
    // sole way on was never picked. The rules count as there until a loaded list proves empty:
    // while the list is missing, `undefined !== 0` holds and a rule is still asked for. The
    // function reads `#rules`, which is set below, so it can't run before the constructor is
    // through.
    this.form = new Form(host, empty, values =>
      faultsOf({ ...values, status: this.#status }, kind(), this.#rules.value?.length !== 0),
    )
    this.#circles = new Following(
      host,
      () => office() === 'lho',
      () => getCircleForAppealReview(),
    )
    this.#rules = new Following(host, () => office() === 'cc', getRuleRegulationList)
  }

  /**
   * Read live, since choosing a circle changes the ways on.
   */
  get #nextStatuses() {
    const office = this.#office()
    return office ? nextStatuses(office, !!this.form.values.divertingCircle) : []
  }

  /** Where there is but one way on, nobody has to choose it. */
  get #status(): string {
    // One status on offer is returned as it is; with two or more, or none, the user's own choice
    // counts, which is an empty string at first.
    const [only, ...others] = this.#nextStatuses
    return only && !others.length ? only : this.form.values.status
  }

  /** Only what shows is sent. */
  get written(): Record<string, string> {
    const { values } = this.form
    const { divertingCircle, remark } = values
    const status = this.#status
    // The circle goes along with every status but the deciding one; it stays empty for offices
    // that are not shown the choice.
    if (status !== appealStatuses.decided) return { status, divertingCircle, remark }
    const { authority, rule, dates } = decisionFields(this.#kind())
    return {
      status,
      ...Object.fromEntries([authority, rule, ...dates].map(({ name }) => [name, values[name]])),
    }
  }

  /** What the office does, for the question before it: it can't be taken back. */
  get inWords() {
    // A chosen circle says more than the status, so it is named alone. If the circle is not in the
    // loaded list, the status is named after all.
    const { divertingCircle } = this.form.values
    const circle = this.#circles.value?.find(({ value }) => value === divertingCircle)
    if (circle) return `${t('Diverting circle')}: ${circle.label}`
    const { rule } = decisionFields(this.#kind())
    // `written` holds the rule only for a decision; for other statuses the second part is
    // undefined.
    return dotted(t(inPlainWords(this.#status)), this.written[rule.name])
  }

  /**
   * A change of circle clears the status, because the statuses on offer depend on it. A status
   * picked earlier could otherwise be sent though it is no longer among the choices.
   */
  #circle() {
    return html`
      ${failedLine(this.#circles, t('The circles did not load'))}
      ${select({
        label: t('Diverting circle'),
        empty: t('None'),
        choices: this.#circles.value ?? [],
        ...this.form.bind('divertingCircle', () => this.form.set({ status: '' })),
      })}`
  }

  #decision() {
    const { form } = this
    const { authority, rule, dates } = decisionFields(this.#kind())
    const choices = this.#rules.value ?? []
    return html`
      ${countedText(authorityRule, { label: t(authority.label), type: 'text', ...form.bind(authority.name) })}
      ${failedLine(this.#rules, t('The rules did not load'))}
      ${select({ label: t(rule.label), empty: t('Select'), choices, ...form.bind(rule.name) })}
      ${dates.map(({ name, label }) => field({ label: t(label), type: 'date', max: today(), ...form.bind(name) }))}`
  }

  show(office: Office) {
    const { form } = this
    const { divertingCircle } = form.values
    const status = this.#status
    const choices = this.#nextStatuses.map(value => ({ value, label: t(inPlainWords(value)) }))
    const remarkLabel = divertingCircle ? 'Diverting Remark' : remarkLabels[office]
    // In the status field, `value` follows the spread of `bind` so that it overrides the form's
    // own value: a sole status then shows as selected although the form still holds an empty
    // string. The empty entry "Select" is there only with two or more choices.
    return html`
      ${heading('Your action')} ${office === 'lho' ? this.#circle() : nothing}
      ${select({ label: t('Status'), empty: choices.length > 1 ? t('Select') : undefined, choices, ...form.bind('status'), value: status })}
      ${
        status === appealStatuses.decided
          ? this.#decision()
          : countedText(remarkRule, { label: t(remarkLabel), ...form.bind('remark') })
      }`
  }
}
