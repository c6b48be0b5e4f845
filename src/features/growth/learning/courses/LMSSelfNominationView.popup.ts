/*
 * Shows a course in a sheet and lets the learner nominate themselves for it. The button asks for
 * confirmation, sends the nomination, reports success, tells the opener and closes the sheet, in
 * that order.
 */
import { oneAtATime } from '#base/oneAtATime'
import { confirm } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { lmsToast } from '../alerts'
import type { LearningCourse } from './course'
import { nominateUser } from './courses.server'

interface Options {
  course: LearningCourse
  /** Called also where the learner has closed the sheet meanwhile. */
  onNominated: () => unknown
}

/** Offers a course that the learner isn't enrolled in. */
export default class LMSSelfNominationView extends View<Options> {
  private nominate = oneAtATime(async () => {
    const { id, fullname } = this.options.course
    if (
      !(await confirm({
        title: t('Nominate yourself for this course?'),
        message: fullname,
        btnText: t('Nominate'),
      }))
    )
      return
    // A failure ends the run here: no success message, no call to onNominated, and the sheet stays
    // open for another try.
    await nominateUser(id)
    lmsToast('The course is now in your learning plan.', 'Nominated', 'success')
    // Not awaited, so the sheet closes without waiting for the opener's list to load.
    this.options.onNominated()
    this.close()
  })

  override render() {
    const { fullname, summary } = this.options.course
    return sheet(this, {
      title: fullname || t('Course'),
      body: html`
        ${summary ? html`<p>${summary}</p>` : nothing}
        <p class="box py-2">${t('You are not enrolled in this course. Nominate yourself to take it.')}</p>`,
      foot: html`<button class="btn btn-primary w-100" @click=${this.nominate}>${t('Nominate me')}</button>`,
    })
  }
}
