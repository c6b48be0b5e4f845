/*
 * Holds the input for a check-in, progress and status, and sends it. Slider and percent field
 * write the same form value, so they move together. The status follows from the stored figures and
 * the new progress until one is chosen by hand. `start` has to run before the form is used, as it
 * sets the objective's id and the figures to fall back on.
 */
import { toastAlert } from '#frame/toast'
import { type AnyView, html, t } from '#frame/view'
import { type Id, number } from '#server/read'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import type { Typing } from '#ui/typing'
import { percentSlider } from '../../percentSlider'
import { type Okr, okrPercent } from '../okr.server'
import { okrStatuses, statusAfter } from '../rules'
import { sendCheckIn } from './checkIn.server'

/**
 * Decimals may be typed although whole numbers are kept, so that '62,5' can be entered and then
 * rounded.
 */
const progress = numeric({ whole: 3, decimals: 15, max: 100 })

/** From 0 to 100; the servers know whole numbers only. */
const checkRange: Typing = Object.assign(
  (text: string, before: string) => {
    const typed = progress(text, before)
    const value = Number(progress.read?.(typed))
    // Out of range, the text itself is replaced: '120' becomes '100' and '-5' becomes '0'.
    // Unreadable text gives NaN, for which both comparisons are false, so it stays as typed.
    return value < 0 || value > 100 ? String(okrPercent(value)) : typed
  },
  {
    read(text: string) {
      // Unreadable text is read as '', which the form's check reports as missing progress; '62,5'
      // is read as '63'.
      const value = number(progress.read?.(text))
      return value === undefined ? '' : String(okrPercent(value))
    },
    fault: progress.fault,
  },
)

export const slider = (value: number, onMove: (value: number) => void, onRelease?: () => void) => html`
  <div class="okr-slider d-flex align-items-center gap-2">
    ${percentSlider({ label: t('Progress'), value, onMove, onRelease })}
    <small aria-hidden="true">${value}%</small>
  </div>`

export interface CheckInValues {
  progress: string
  /** None as long as it follows from the progress. */
  status: string
}

type Sent = Pick<Okr, 'reviewedScore' | 'okrStatus'>

/** New progress and a status for one key result. */
export class CheckInForm {
  readonly #form: Form<CheckInValues & { okrId: Id }>
  readonly #onSent: (sent: Sent) => unknown
  /**
   * The figures on record, kept apart from the input: they are the fallback for the progress and
   * the starting point for the status.
   */
  #stored: Sent = { reviewedScore: 0, okrStatus: 0 }

  constructor(host: AnyView, onSent: (sent: Sent) => unknown) {
    // Only the progress is required. An empty status is valid, as it is then worked out.
    this.#form = new Form(host, { okrId: 0 as Id, progress: '', status: '' }, ({ progress }) => ({
      progress: !progress && 'Please enter the progress.',
    }))
    this.#onSent = onSent
  }

  /** The progress on record, as long as nothing readable is entered. */
  get percentage() {
    // An entered 0 counts, since '0' is a non-empty string; only '' falls back to the record.
    return Number(this.#form.values.progress || this.#stored.reviewedScore)
  }

  start({ id, okrStatus, reviewedScore }: Okr, entered: Partial<CheckInValues> = {}) {
    this.#stored = { reviewedScore, okrStatus }
    // Reset comes before `set`: the other way round, it would wipe the input carried over from
    // another form.
    this.#form.reset({ okrId: id, progress: String(reviewedScore), status: '' })
    this.#form.set(entered)
  }

  get #status() {
    // A status chosen by hand wins, even if the progress moves afterwards.
    return this.#form.values.status || String(statusAfter(this.#stored, this.percentage))
  }

  /** For another form that goes on with it. */
  get entered(): CheckInValues {
    // The status is passed on as it stands, perhaps empty, and not as worked out. Otherwise the
    // next form would take it for a choice and stop adjusting it.
    const { progress, status } = this.#form.values
    return { progress, status }
  }

  moveTo = (percentage: number) => this.#form.set({ progress: String(percentage) })

  updateCheckin = async () => {
    const sent = await this.#form.send(async ({ okrId }) => {
      // Puts in the worked-out status if none was chosen, so the server gets a number either way.
      const checkIn = { reviewedScore: this.percentage, okrStatus: Number(this.#status) }
      await sendCheckIn(okrId, checkIn)
      return checkIn
    })
    toastAlert(t('Check-in saved.'))
    // Runs after the check-in is saved and is waited for, so `updateCheckin` ends only when the
    // host has finished its own follow-up.
    await this.#onSent(sent)
  }

  /**
   * The status field is bound to the form's value but shows the worked-out status, so a proposal
   * is visible without being stored as a choice.
   */
  fields() {
    return html`<div class="row">
      <div class="col-5">
        ${field({ label: t('Percent'), inputMode: 'decimal', typing: checkRange, ...this.#form.bind('progress') })}
      </div>
      <div class="col-7">
        ${select({
          label: t('Status'),
          choices: okrStatuses.map(({ name }, value) => ({ value, label: t(name) })),
          ...this.#form.bind('status', { shown: this.#status }),
        })}
      </div>
    </div>`
  }
}
