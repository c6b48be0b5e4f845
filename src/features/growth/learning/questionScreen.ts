import { keyed } from 'lit/directives/keyed.js'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { progress } from '#ui/progress'

interface Question {
  title: string
  /** Counted from 0. */
  index: number
  count: number
  /** Stands at the end of the question bar. */
  aside?: TemplateResult
  body: TemplateResult
  onPrevious: () => unknown
  /** Next, and on the last question Submit. */
  onNext: () => unknown
}

/** One question of a quiz or a feedback, as a whole page. */
export function questionScreen({ title, index, count, aside, body, onPrevious, onNext }: Question) {
  const position = t('Question {number} of {count}', { number: index + 1, count })
  return html`
    <main class="app-main stack">
      <div class="d-flex align-items-center justify-content-between gap-2">
        <h2 aria-live="polite"><small class="d-block fw-normal">${title}</small> ${position}</h2>
        ${aside ?? nothing}
      </div>
      ${progress({ label: position, value: index + 1, max: count, text: '' })}
      ${keyed(index, html`<section class="card card-body form mt-2">${body}</section>`)}
    </main>
    <section class="app-actions d-flex gap-2">
      <button class="btn btn-light flex-fill" @click=${onPrevious}>${t('Previous')}</button>
      <button class="btn btn-primary flex-fill" @click=${onNext}>${t(index + 1 < count ? 'Next' : 'Submit')}</button>
    </section>`
}
