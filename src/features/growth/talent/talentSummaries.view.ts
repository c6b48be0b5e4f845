/*
 * Gives a person's learning and recognition a line each, with counts once they are loaded and a
 * click that leads on. Each line depends on its own switch, which decides both whether the line is
 * drawn and which key its data is loaded by. The lines don't wait for the data: they work without
 * counts while a request runs or after it failed.
 */
import { launchKelvoLearnApp } from '#features/growth/learning/launchLearning'
import { getMyDashboardDetails } from '#features/growth/rewards/dashboard/dashboard.server'
import { showEmployeeRnRProfile } from '#features/growth/rewards/showProfile'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { isRnRActivated } from '#session/ruleSets'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { failedLine } from '#ui/states'
import { hasLearningSummary } from './flags'
import { getUserLearningDetails } from './talent.server'

/**
 * The title is a key that is translated here, whereas the detail must arrive translated. Without a
 * detail the small line is left out and the button still works.
 */
const summary = (sign: TemplateResult, title: string, detail: string | undefined, open: () => unknown) =>
  html`<button class="list-group-item list-group-item-action" @click=${open}>
    <span class="icon">${sign}</span>
    <span><b>${t(title)}</b>${detail ? html`<small>${detail}</small>` : nothing}</span>
    <i class="bi bi-chevron-right"></i>
  </button>`

/** A person's courses and badges, each in one line. */
export default class TalentSummaries extends View<{ employeeCode: string }> {
  /**
   * The key is false instead of a code when there is no learning summary, matching the check in
   * render that leaves out the row.
   */
  private courses = new Following(
    this,
    () => hasLearningSummary() && this.options.employeeCode,
    getUserLearningDetails,
  )

  private rewards = new Following(
    this,
    () => isRnRActivated() && this.options.employeeCode,
    employeeCode => getMyDashboardDetails({ employeeCode }),
  )

  private learning() {
    const courses = this.courses.value
    // Stays undefined until the courses are there, so no false zeros appear. Two running courses
    // and one finished give "2 in progress · 1 completed".
    const detail =
      courses &&
      `${courses.inprogress.length} ${t('in progress')} · ${courses.completed.length} ${t('completed')}`
    return summary(icon('mortarboard'), 'Learning', detail, launchKelvoLearnApp)
  }

  private recognition() {
    const badges = this.rewards.value?.badgesReceived
    // An empty list is truthy and reads "0 badges received"; one badge takes the singular.
    // Undefined badges give no detail.
    const detail =
      badges && `${badges.length} ${t(badges.length === 1 ? 'badge received' : 'badges received')}`
    // The function reads the code at the time of the click, so it follows the current options.
    return summary(icon('award'), 'Recognition', detail, () =>
      showEmployeeRnRProfile(this.options.employeeCode),
    )
  }

  override render() {
    // A switched-off part yields false here and is filtered out, so that the length below counts
    // real rows.
    const rows = [hasLearningSummary() && this.learning(), isRnRActivated() && this.recognition()].filter(
      Boolean,
    )
    // Without a row there is no empty box on the page, and no failure lines either.
    if (!rows.length) return nothing
    return html`<div class="stack">
      <div class="list-group">${rows}</div>
      ${failedLine(this.courses, t('The courses did not load'))}
      ${failedLine(this.rewards, t('The badges did not load'))}
    </div>`
  }
}
