/*
 * Shows a team's progress: one card with the totals of the whole team, then a card for each
 * member. The two requests run in a `Fetched` of their own, so either part can show while the
 * other is loading or has failed. Members carry the same total fields as the team, which lets
 * `bars` draw both.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { progress } from '#ui/progress'
import { section } from '#ui/section'
import { Fetched, loadingRows } from '#ui/states'
import { roundToTwo } from '../roundToTwo'
import { fetchOverAllTeamData, fetchTeamData, type Totals } from './dashboard.server'

/**
 * The percentage comes from the reply and is not worked out from `done` and `all`, so a member
 * without any fields shows 0 / 0 beside 1%. The progress bar gets an empty text because the
 * figures already stand above it.
 */
const bar = (label: string, done: number, all: number, percent: number) => html`<div>
  <small class="d-flex justify-content-between">
    <span>${label}: ${done} / ${all}</span><b>${roundToTwo(percent)}%</b>
  </small>
  ${progress({ label, value: percent, text: '' })}
</div>`

const bars = (totals: Totals) => [
  bar(t('Activities'), totals.TotalCompleteModule, totals.TotalModule, totals.finalCompletionpercent),
  bar(t('Courses'), totals.TotalCompletedCourses, totals.TotalCourses, totals.CoursesCompletionpercent),
]

/** How far the user's team is with its courses. */
export default class LMSMyTeam extends View {
  private members = new Fetched(this, fetchTeamData)
  private totals = new Fetched(this, fetchOverAllTeamData)

  override init() {
    trackView('LMS_My_Team')
  }

  override render() {
    const whole = this.totals.show(
      totals => html`<section class="card card-body gap-2" aria-label=${t('Whole team')}>
        <h2>${t('Whole team')}</h2>
        ${bars(totals)}
      </section>`,
      { loading: () => loadingRows(2) },
    )
    const members = this.members.show(
      all => html`<div class="stack">
        ${all.map(
          member => html`<article class="card" aria-label=${member.name}>
            <div class="item">
              ${avatar(member.name, faceOf(member.employee_code))}
              <span><b>${member.name}</b><small>${member.employee_code}</small></span>
            </div>
            <div class="card-body stack pt-0">${bars(member)}</div>
          </article>`,
        )}
      </div>`,
      { empty: { icon: icon('people'), title: t('Nobody is in your team') } },
    )
    // Only a team known to be empty replaces the whole page by its message. While the members are
    // loading or have failed, the length is undefined and the totals keep their place.
    return html`<main class="app-main">
      ${this.members.value?.length === 0 ? members : [whole, section({ title: t('Members') }, members)]}
    </main>`
  }
}
