/*
 * Shows the course categories as a grid of cards. Picking a card puts its category into the
 * learning state and navigates to the page of its courses, so the choice travels through that
 * shared state and not through the address.
 */
import { navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { learningState } from '../learningState'
import { fetchCategories, type LearningCategory } from './courses.server'

function launchCourses(category: LearningCategory) {
  // Has to come before navigate, because LMSCourseDetails reads the category while it is
  // constructed.
  learningState().currentCourseCategory = category
  navigate('courseDetails')
}

function card(category: LearningCategory) {
  // An unknown count leaves the line out, while a count of 0 is shown as "0 courses".
  const { plainName, coursecount } = category
  return html`<div class="col-6 col-md-4">
    <button class="card card-body w-100 h-100 text-start" @click=${() => launchCourses(category)}>
      <span class="icon mb-3"><i class="bi bi-collection"></i></span>
      <b class="text-break">${plainName || t('Category')}</b>
      ${coursecount === undefined ? nothing : html`<small>${coursecount} ${t(coursecount === 1 ? 'course' : 'courses')}</small>`}
    </button>
  </div>`
}

/** The catalogue's categories. */
export default class LMSCourseCategories extends View {
  private categories = new Fetched(this, fetchCategories)

  override render() {
    return html`<main class="app-main">
      ${this.categories.show(all => html`<div class="row g-2">${all.map(card)}</div>`, {
        empty: { icon: icon('collection'), title: t('There are no courses yet') },
      })}
    </main>`
  }
}
