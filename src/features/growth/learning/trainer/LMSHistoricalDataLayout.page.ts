/*
 * Lists the trainings a trainer has given. Paged asks getHistoricalData for pages of
 * trainingsPageSize, counting from page 1, and draws what comes with `row`.
 */
import { html, nothing, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { Paged } from '#ui/paged'
import { getHistoricalData, type PastTraining, trainingsPageSize } from './trainer.server'

/**
 * The count needs a known `attended` and a `signed_up` above zero: 0 of 12 is shown, while 0 of 0
 * or an unknown attendance leaves the right side out.
 */
const row = ({ name, course_name, timestart, attended, signed_up }: PastTraining) => html`
  <div class="list-group-item">
    <span><b>${name || t('Training')}</b><small>${course_name}</small><small>${momentName(timestart)}</small></span>
    ${
      attended === undefined || !signed_up
        ? nothing
        : html`<span class="text-end text-nowrap"><b>${t('{count} of {total}', { count: attended, total: signed_up })}</b><small>${t('attended')}</small></span>`
    }
  </div>`

/** The trainings that the trainer has given. */
export default class LMSHistoricalDataLayout extends View {
  private history = new Paged(this, getHistoricalData, { size: trainingsPageSize, first: 1 })

  override render() {
    return html`<main class="app-main">
      ${this.history.show(row, { empty: { title: t('No history yet'), text: t('Trainings that you have ended appear here.') } })}
    </main>`
  }
}
