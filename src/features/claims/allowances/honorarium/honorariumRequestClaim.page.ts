/*
 * Asks for the approval of a course through a chain of choices: the type decides which courses are
 * loaded, and the course decides which months or years are. Each earlier choice clears the later
 * ones through `choose`, because their ids mean nothing outside the list they came from. A type
 * whose period is a day loads no such list and takes a date instead. `submit` waits for the list,
 * checks the form and sends the ids with the dates that belong to the period. When `selection` has
 * a claim to read, the stored request is shown instead.
 */
import { writeDay } from '#base/days'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { radios, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { searchField } from '#ui/searchList'
import { failedLine } from '#ui/states'
import { backAnd, typeHeading } from '../formParts'
import { AddressedClaim } from '../selection'
import { StoredClaim } from '../storedClaim'
import { submitAllowance } from '../submit'
import { courseRequestDetails } from './courseDetails'
import {
  bindYearHonorarium,
  getbindMonthYearHonorarium,
  getCoursesToRequest,
  type HonorariumCourse,
} from './courses.server'
import { courseTypeOf, courseTypes } from './courseTypes'
import { getHonorariumClaimRequestDetail } from './stored.server'
import { ifApplicable, Surroundings } from './surroundings'

interface Values {
  type: string
  /**
   * The whole course is kept and not just its id, since the page also shows its name, its
   * authority and its remarks.
   */
  course?: HonorariumCourse
  /** The id of a month, a year, or a day. */
  period: string
}

const typeFirst = 'Please select course type first!'

/** A renewal passes without its date. */
const validationsCheck = ({ type, course }: Values, isPeriodListed: boolean) => ({
  type: !type && typeFirst,
  course: !course && 'Please select course name.',
  period:
    courseTypeOf(type).period !== 'day' &&
    !isPeriodListed &&
    'Please select Proposed Exam Month/ Membership Renewal Month.',
})

/** Asks for the approval of a course, whose honorarium can then be claimed. */
export default class HonorariumRequestClaim extends View<{ options: string }> {
  private selection = new AddressedClaim(this, 'claim_honorariumRequest')
  private surroundings = new Surroundings(this, this.selection, 'secondService')

  /**
   * For a month or a year the check wants a period that is in the loaded list, not just any text,
   * so an id left from another list counts as missing. `listed` is read when the check runs, by
   * which time the fields below are set.
   */
  private form: Form<Values> = new Form<Values>(
    this,
    { type: '', period: '' },
    values => validationsCheck(values, !!this.listed),
    { title: textMessages.messageTitle.ohSnapTitle },
  )

  private courses = new Following(this, () => this.form.values.type, getCoursesToRequest)

  /**
   * Gives no course id while no course is picked or when the type goes by a day, as there is then
   * no list to ask for.
   */
  private periods = new Following(
    this,
    () => this.type.period !== 'day' && this.form.values.course?.CourseId,
    async (courseId, signal) => {
      // Months depend on the claim type, the course type and the course, while years are asked for
      // by the course alone.
      if (this.type.period === 'month')
        return getbindMonthYearHonorarium(this.selection.typeToFile, this.type.code, courseId)
      const years = await bindYearHonorarium(courseId)
      // An empty list of years means there is nothing left to apply for, and the employee is told.
      // The signal is tested so that an answer for a course since replaced does not raise a
      // message about it.
      if (!years.length && !signal.aborted) tell('You Have Already Applied For The Maintenance Fees.')
      return years
    },
    { isOnce: true },
  )

  private stored = new StoredClaim(this, {
    claimId: () => this.selection.claimToRead?.claimRequestId,
    fetch: getHonorariumClaimRequestDetail,
    body: courseRequestDetails,
    approverList: 'secondService',
  })

  /**
   * Read before a type is chosen too, so `courseTypeOf` has to return an entry with a `period`
   * even for an empty code.
   */
  private get type() {
    return courseTypeOf(this.form.values.type)
  }

  /**
   * Undefined while the list is not there or does not hold the chosen id. The check and the
   * request both go by this entry.
   */
  private get listed() {
    return this.periods.value?.find(({ value }) => value === this.form.values.period)
  }

  /**
   * Called with no course it clears the choice, as the change of type and the clear button do. The
   * period is emptied every time, even when the course picked is refused.
   */
  private choose(course?: HonorariumCourse) {
    this.form.set({ course: ifApplicable(course), period: '' })
  }

  private submit = async () => {
    // The check judges the period by the list and the request takes its dates from it, so an
    // answer still on its way is awaited first.
    await this.periods.answer()
    if (!this.form.check()) return
    const { listed } = this
    // The check has refused a missing course by now, which is why `course!` holds below.
    const { type, course, period } = this.form.values
    // For a day, the renewal date is the entry itself, so 2026-03-09 is sent as 03/09/2026, and
    // the three fields taken from `listed` have no value. For a month or a year, the renewal date
    // comes from the first entry of the list, whichever one was picked.
    await submitAllowance(
      this,
      { key: 'save_honorarium_request', whenSaved: 'Honorarium request submitted successfully.' },
      {
        ...this.surroundings.request,
        Type: type,
        CourseId: course!.CourseId,
        MonthID: listed?.value,
        STARTDATE: listed?.STARTDATE,
        ENDDATE: listed?.ENDDATE,
        dateofrenewal:
          this.type.period === 'day'
            ? writeDay(period, 'MM/DD/YYYY')
            : this.periods.value?.[0]?.dateofrenewal,
      },
    )
  }

  private courseField() {
    const { type, course } = this.form.values
    // Only the id and the error are taken from the binding: the value is a course, which a text
    // field cannot show.
    const { id, error } = this.form.bind('course')
    const common = { id, error, label: t('Course Name'), isRequired: true }
    // Without a type there are no courses to search, so the field is locked and a click on it says
    // what to do first.
    if (!type)
      return html`<div @click=${() => tell(typeFirst)}>${field({ ...common, value: '', isReadonly: true })}</div>`
    if (this.courses.error) return failedLine(this.courses, t('The courses did not load'))
    // A picked course replaces the search by its locked name. Its button calls `choose` with
    // nothing, which brings the search back.
    if (course) {
      const button = { label: t('Clear the course'), icon: icon('x-lg'), onClick: () => this.choose() }
      return field({ ...common, value: course.CourseName, isReadonly: true, button })
    }
    // Each choice is the course with a value and a label added, so what the search hands back can
    // go straight to `choose` as a course.
    const choices = this.courses.value?.map(one => ({ ...one, value: one.CourseId, label: one.CourseName }))
    return html`<div>
      ${searchField({ ...common, choices, value: undefined, onChange: picked => this.choose(picked) })}
      <small>${t('( Search course name )')}</small>
    </div>`
  }

  private periodField() {
    const bound = { label: t(this.type.periodLabel), ...this.form.bind('period') }
    if (this.type.period === 'day') return field({ ...bound, type: 'date' })
    if (this.periods.error) return failedLine(this.periods, `${bound.label}: ${t('This did not load')}`)
    // While no list is loaded the select stands with no choices, so the layout does not jump when
    // they arrive.
    return select({ ...bound, empty: t('Select'), choices: this.periods.value ?? [] })
  }

  override render() {
    const { surroundings, form } = this
    if (this.selection.claimToRead) return this.stored.asPage(surroundings.above())
    const { course } = form.values
    // Before a course is picked both values are undefined, and the card shows N/A for them.
    const organisers = { 'Approving Authority': course?.APPROVING_AUTH, 'Conducted By': course?.CONDUCTED_BY }
    // The radios pass a callback that clears the course, since a course of the former type must
    // not be sent under the new one.
    return html`
      <main class="app-main form claim-fields">
        ${typeHeading(icon('mortarboard'), t('Honorarium Request'))} ${surroundings.above()}
        <section class="card card-body pb-2">
          ${radios({
            label: t('Course Type'),
            choices: courseTypes.map(({ code, name }) => ({ value: code, label: t(name) })),
            ...form.bind('type', () => this.choose()),
          })}
        </section>
        ${this.courseField()} ${this.periodField()}
        <section class="card card-body">${facts(organisers, { missing: t('N/A'), isInPairs: true })}</section>
        ${surroundings.below(course?.REMARKS)}
      </main>
      ${backAnd(surroundings.submitButton(this.submit))}`
  }
}
