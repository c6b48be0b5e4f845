/*
 * Keeps the state of the details form and talks to the server about it. The lists are fetched
 * separately and gathered by `lists`, through which the raw form values are settled and checked.
 * Account lookups and eligibility questions run while the user goes on typing, so their answers
 * are compared with the current values before they take effect. `application` brings it all
 * together: it waits for the limits, checks the form, has the marks confirmed and only then
 * returns the record to save.
 */
import { today } from '#base/days'
import { Strings } from '#base/texts'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { tell } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import { aborted } from '#server/errors'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import { currentYear } from '../rules'
import { getCalendarList, type ScholarshipDependant } from '../scholarship.server'
import {
  chkEligibility,
  getAccountDetails,
  getAmountEligibility,
  getCourses,
  getTransactionTypes,
  type ScholarshipApplication,
} from './application.server'
import {
  accountFault,
  applicationRecord,
  detailFaults,
  noDetails,
  type ScholarshipDetails,
  type ScholarshipLists,
  settled,
} from './details'

/** The details of an application: their values, the lists to choose from, and what the server is asked about them. */
export class DetailsStep {
  readonly form: Form<ScholarshipDetails>
  readonly calendar
  readonly courses
  readonly prevCourses
  readonly grades
  readonly payElements
  readonly limits
  /**
   * The last question about the marks with its answer, pending or done, so that the same marks
   * aren't asked about twice.
   */
  #eligibility?: { question: string; answer: Promise<void> }
  readonly #host: AnyView
  readonly #child: () => ScholarshipDependant | undefined

  constructor(host: AnyView, child: () => ScholarshipDependant | undefined) {
    this.#host = host
    this.#child = child
    // Reads the lists at the time of each check, so a list that arrives later can change the
    // faults.
    this.form = new Form(host, noDetails, values => detailFaults(values, this.lists), {
      isEager: true,
    })
    this.calendar = new Fetched(host, getCalendarList)
    this.courses = new Fetched(host, () => getCourses('CY'))
    this.prevCourses = new Fetched(host, () => getCourses('PY'))
    this.grades = new Fetched(host, () => getTransactionTypes('grades'))
    this.payElements = new Fetched(host, () => getTransactionTypes('payElement'))
    // Needs both a child and a course. An empty course becomes 0 as a number, which gives false
    // and no question.
    this.limits = new Following(
      host,
      () => {
        const [FamilyId, CourseId] = [child()?.familyId, Number(this.form.values.course)]
        return !!FamilyId && !!CourseId && { FamilyId, CourseId }
      },
      getAmountEligibility,
      { hasFields: true },
    )
  }

  get lists(): ScholarshipLists {
    return {
      coursesList: this.courses.value,
      prevCourseList: this.prevCourses.value,
      grades: this.grades.value,
      payElements: this.payElements.value,
      limits: this.limits.value,
    }
  }

  /**
   * The limits are left out: they depend on the chosen course, and waiting for them here would
   * hide the whole form at each change of course.
   */
  get isLoading() {
    return [this.calendar, this.courses, this.prevCourses, this.grades, this.payElements].some(
      one => one.isLoading,
    )
  }

  get values() {
    return settled(this.form.values, this.lists)
  }

  /**
   * Spread over the empty details, so nothing of the previous values remains.
   */
  startWith(values: Partial<ScholarshipDetails>) {
    this.form.reset({ ...noDetails, ...values })
  }

  lookUpAccount = async (number: string) => {
    // Cleared before anything else, so that the old account's branch code never stands beside a
    // new number.
    this.form.set({ branchCode: '', isBranchLocked: false })
    if (accountFault(number)) return
    const { data, message } = await getAccountDetails(number)
    // Drops the answer if the popup is gone or another number has been entered meanwhile.
    if (this.#host.signal.aborted || number !== this.form.values.accountNumber) return
    if (!data) await tell(message || fetchFailed, 'Warning')
    // Without data the account number is emptied too. An account that comes without a branch code
    // leaves that field open for typing.
    this.form.set({ ...(data ?? { accountNumber: '', branchCode: '' }), isBranchLocked: !!data?.branchCode })
  }

  #question() {
    const { values } = this
    // There is nothing to ask without marks or with a faulty percentage. A missing mark is sent as
    // 0, and "85." as "85", so that removing the point doesn't make it a new question.
    if ((!values.grade && !values.percentage) || this.form.faults.percentage) return
    return {
      PreviousYearGrade: values.grade || '0',
      PreviousYearPercentage: values.percentage.replace(/\.$/, '') || '0',
      FamilyId: this.#child()!.familyId,
      RequestType: values.requestType || '0',
    }
  }

  /** Asks once about the marks as they stand. Too low ones close the application, and nothing goes on. */
  checkEligibility = async () => {
    const asked = this.#question()
    if (!asked) return
    const question = JSON.stringify(asked)
    if (this.#eligibility?.question !== question) {
      const answer = chkEligibility(asked).then(isEligible =>
        isEligible ? undefined : this.#turnAway(question),
      )
      // A failed question is forgotten and can be asked again. The comparison keeps a late failure
      // from removing a newer question. Whoever awaits the answer below still gets the error.
      answer.catch(() => {
        if (this.#eligibility?.answer === answer) this.#eligibility = undefined
      })
      this.#eligibility = { question, answer }
    }
    await this.#eligibility.answer
  }

  /**
   * It throws even when the marks have changed, so whatever waited for the old answer stops there.
   */
  async #turnAway(question: string): Promise<never> {
    // The marks may have been corrected meanwhile.
    if (!this.#host.signal.aborted && question === JSON.stringify(this.#question())) {
      const { grade, percentage } = this.values
      const gradeName = this.grades.value?.find(
        ({ tranTypeId }) => String(tranTypeId) === grade,
      )?.tranTypeCode
      const result = gradeName ?? `${percentage} %`
      await tell(t(Strings.notEligibleToApplyScholarship, { result }), 'Warning')
      this.form.reset()
      this.#host.close()
    }
    throw aborted()
  }

  /** What is to be saved; nothing while something is wrong, which the user is told. */
  async application(): Promise<ScholarshipApplication | undefined> {
    // The limits decide which amounts count. If the form were checked before they came, the typed
    // amounts would be missing from the settled values.
    await this.limits.answer()
    if (!this.form.check()) return
    const typed = this.form.values
    await this.checkEligibility()
    if (this.#host.signal.aborted) return
    // The form was changed during the wait, so the check and the marks no longer speak for it and
    // everything starts again.
    if (typed !== this.form.values) return this.application()
    // A server may have no years, but one that has them wants to know which it is.
    if (this.calendar.error) return void (await tell('The scholarship years did not load', 'Warning'))
    // Stays undefined if no current year is found, and the application is still returned.
    const calendarId = currentYear(this.calendar.value ?? [], today())?.id
    return { familyId: this.#child()!.familyId, calendarId, ...applicationRecord(this.values) }
  }
}
