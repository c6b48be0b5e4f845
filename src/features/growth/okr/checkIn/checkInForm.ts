import { live } from 'lit/directives/live.js'
import { oneAtATime } from '#base/oneAtATime'
import { loading } from '#frame/loader'
import { toastAlert } from '#frame/toast'
import { type AnyView, html, t } from '#frame/view'
import { isInDoubt } from '#server/errors'
import { type Id, number } from '#server/read'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import type { Typing } from '#ui/typing'
import { getKRAById, type Okr, percent } from '../okr.server'
import { statuses, statusOf } from '../rules'
import { sendCheckIn } from './checkIn.server'

const progress = numeric({ whole: 3, decimals: 15, max: 100 })

/** From 0 to 100; the servers know whole numbers only. */
const checkRange: Typing = Object.assign(
  (text: string, before: string) => {
    const typed = progress(text, before)
    const value = Number(progress.read?.(typed))
    return value < 0 || value > 100 ? String(percent(value)) : typed
  },
  {
    read(text: string) {
      const value = number(progress.read?.(text))
      return value === undefined ? '' : String(percent(value))
    },
    fault: progress.fault,
  },
)

export const slider = (value: number, onMove: (value: number) => void, onRelease?: () => void) => html`
  <div class="okr-slider d-flex align-items-center gap-2" style="--filled: ${value}%">
    <input
      class="form-range"
      type="range"
      aria-label=${t('Progress')}
      aria-valuetext="${value}%"
      .value=${live(String(value))}
      @input=${(event: Event) => onMove((event.target as HTMLInputElement).valueAsNumber)}
      @change=${onRelease}
    />
    <small aria-hidden="true">${value}%</small>
  </div>`

export interface CheckIn {
  progress: string
  status: string
}

type Sent = Pick<Okr, 'reviewedScore' | 'okrStatus'>

const isSame = (one: Sent, other?: Sent) =>
  one.reviewedScore === other?.reviewedScore && one.okrStatus === other.okrStatus

/** Sends it. Where no clear answer came, the progress on record tells whether it has arrived, also before another try. */
async function store(okrId: Id, sent: Sent, before: Sent, isAgain: boolean) {
  const hasArrived = async () => {
    if (isSame(sent, before)) return false
    const stored = await getKRAById(okrId)
      .catch(() => undefined)
      .finally(loading())
    return isSame(sent, stored)
  }
  if (isAgain && (await hasArrived())) return
  try {
    await sendCheckIn({ okrId, ...sent })
  } catch (error) {
    if (!isInDoubt(error) || !(await hasArrived())) throw error
  }
}

/** New progress and a status for one key result. */
export class CheckInForm {
  readonly #form: Form<CheckIn & { okrId: Id }>
  readonly #onSent: (sent: Sent) => unknown
  #stored: Sent = { reviewedScore: 0, okrStatus: 0 }

  constructor(host: AnyView, onSent: (sent: Sent) => unknown) {
    this.#form = new Form(host, { okrId: 0 as Id, progress: '', status: '0' }, ({ progress }) => ({
      progress: !progress && 'Please enter the progress.',
    }))
    this.#onSent = onSent
  }

  /** The progress on record, as long as nothing readable is entered. */
  get percentage() {
    return Number(this.#form.values.progress || this.#stored.reviewedScore)
  }

  start({ id, okrStatus, reviewedScore }: Okr, entered: Partial<CheckIn> = {}) {
    this.#stored = { reviewedScore, okrStatus }
    const status = String(statuses.indexOf(statusOf(okrStatus)))
    this.#form.reset({ okrId: id, progress: String(reviewedScore), status })
    this.#form.set(entered)
  }

  /** For another form that goes on with it. */
  get entered(): CheckIn {
    const { progress, status } = this.#form.values
    return { progress, status }
  }

  moveTo = (percentage: number) => this.#form.set({ progress: String(percentage) })

  updateCheckin = oneAtATime(async () => {
    const sent = await this.#form.send(async ({ okrId, status }) => {
      const checkIn = { reviewedScore: this.percentage, okrStatus: Number(status) }
      await store(okrId, checkIn, this.#stored, this.#form.isInDoubt)
      return checkIn
    })
    toastAlert(t('Check-in saved.'))
    await this.#onSent(sent)
  })

  fields() {
    return html`<div class="row">
      <div class="col-5">
        ${field({ label: t('Percent'), inputMode: 'decimal', typing: checkRange, ...this.#form.bind('progress') })}
      </div>
      <div class="col-7">
        ${select({
          label: t('Status'),
          choices: statuses.map(({ name }, value) => ({ value, label: t(name) })),
          ...this.#form.bind('status'),
        })}
      </div>
    </div>`
  }
}
