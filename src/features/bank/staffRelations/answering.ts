import { now } from '#base/clock'
import { dayOf, daysBetween, unbroken } from '#base/days'
import { askToLose } from '#frame/popups'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { chips } from '#ui/tabs'
import { button, isConfirmed } from '../staffButtons'
import { dateText } from './caseParts'
import { expiryAfter, isPast } from './extension'

export interface AskedExtension {
  extentionReason: string
  numberOfDays: number
  expairyDate: string
}

interface Request {
  status: string
  createdDate?: number
  expiryDate?: number
}

type Mode = 'reply' | 'requestSubmit'

interface Options {
  /** Nothing while it is on its way. */
  request: () => Request | undefined
  acknowledge: () => unknown
  reply: () => unknown
  /** Whether a reply has been written and not been sent: it goes with the popup. */
  hasReply: () => boolean
  /** Sends the request, after which the popup closes. */
  extend: (extension: AskedExtension) => Promise<void>
}

export const replyRule: TextRule = { name: 'reply', maxLength: 1000 }
const reasonRule: TextRule = { name: 'reason', maxLength: 1000 }

const answerable = ['Acknowledged', 'Extension Request Approved', 'Extension Request Rejected']

/** Those that take no answer now. In words of its own the server may mean any other. */
const unanswerable = /initiated|requested|submitted|withdr|closed/i

/** To acknowledge sounds like admitting it. */
export const isAcknowledged = (question: string) =>
  isConfirmed(question, undefined, {
    about: t('It only says that you have read it. Then you can reply or ask for more time.'),
  })

/** What is done with a call or an award: it is acknowledged, and then answered or more time is asked for. */
export class StaffAnswering {
  #mode: Mode = 'reply'
  readonly #host: AnyView
  readonly #options: Options
  readonly #form: Form<{ days: string; reason: string }>

  constructor(host: AnyView, options: Options) {
    this.#host = host
    this.#options = options
    stays<Mode>(host, 'answer', {
      get: () => this.#mode,
      set: mode => {
        this.#mode = mode
      },
    })
    this.#form = new Form(host, { days: '', reason: '' }, ({ days, reason }) => ({
      days: Number(days) ? this.#tooEarly : 'Please enter the number of days.',
      reason: textFault(reason, reasonRule),
    }))
  }

  get #status() {
    return this.#options.request()?.status
  }

  get #mayAnswer() {
    const status = this.#status
    return status !== undefined && (answerable.includes(status) || !unanswerable.test(status))
  }

  get #mayAcknowledge() {
    return this.#status === 'Initiated' || (this.#mayAnswer && !answerable.includes(this.#status!))
  }

  /** An extension counts from the day on which the request was made. */
  get #start() {
    return this.#options.request()?.createdDate ?? now()
  }

  get #revisedExpiry() {
    return expiryAfter(this.#start, Number(this.#form.values.days))
  }

  #daysNote(dateOrder?: string) {
    const start = dateText(this.#start, dateOrder)
    const present = this.#options.request()?.expiryDate
    const days = present ? daysBetween(dayOf(this.#start), dayOf(present)) : 0
    if (!present || days < 1) return `${t('Counted from')} ${start}`
    const end = dateText(present, dateOrder)
    return unbroken(
      t('Counted from {start}. It ends on {end} now: for a week more, enter {days}.', {
        start,
        end,
        days: days + 7,
      }),
    )
  }

  get #tooEarly() {
    const present = this.#options.request()?.expiryDate
    if (!present || isPast(present, this.#revisedExpiry)) return false
    return `${t('The revised expiry date must be after')} ${dateText(present)}.`
  }

  #extend = async () => {
    if (!this.#form.check()) return
    if (this.#options.hasReply() && !(await askToLose('Your reply has not been sent.'))) return
    if (!(await isConfirmed('Are you sure you want to request an extension?'))) return
    await this.#form.send(({ days, reason }) =>
      this.#options.extend({
        extentionReason: reason,
        numberOfDays: Number(days),
        expairyDate: new Date(this.#revisedExpiry).toISOString(),
      }),
    )
    this.#host.close(true)
  }

  #extensionFields(dateOrder?: string) {
    const form = this.#form
    return html`
      ${field({
        label: t('Number of Days'),
        inputMode: 'numeric',
        typing: numeric({ whole: 3, decimals: 0 }),
        note: this.#daysNote(dateOrder),
        ...form.bind('days'),
      })}
      ${
        form.values.days
          ? html`<p class="box">${t('Revised expiry date')} <b class="text-nowrap">${dateText(this.#revisedExpiry, dateOrder)}</b></p>`
          : nothing
      }
      ${countedText(reasonRule, { label: t('Reason for Extension'), ...form.bind('reason') })}`
  }

  /** The reply's fields or those of an extension, as the user chooses; nothing while the request takes neither. */
  show(replyFields: () => unknown, dateOrder?: string) {
    if (!this.#mayAnswer) return nothing
    return html`
      ${chips({
        label: t('Your answer'),
        value: this.#mode,
        choices: [
          { value: 'reply', label: t('Reply') },
          { value: 'requestSubmit', label: t('Request Extension') },
        ],
        onChange: mode => {
          this.#mode = mode
          this.#host.requestUpdate()
        },
      })}
      ${this.#mode === 'reply' ? replyFields() : this.#extensionFields(dateOrder)}`
  }

  /** The next step, where there is one; two where the server doesn't say which. */
  buttons() {
    const { acknowledge, reply } = this.#options
    const isReplying = this.#mode === 'reply'
    return [
      this.#mayAcknowledge && button('Acknowledge', acknowledge, this.#mayAnswer ? 'other' : 'main'),
      this.#mayAnswer && isReplying && button('Submit Reply', reply, 'main'),
      this.#mayAnswer && !isReplying && button('Submit Extension Request', this.#extend, 'main'),
    ]
  }
}
