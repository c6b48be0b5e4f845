/*
 * Lets an employee claim the costs of an approved course. Picking a course stores it in `course`,
 * and the fields, faults and total shown are then worked out from that course and the entries. The
 * entries live in `form`, while the picker has its own form in `choice`, so a new pick can wipe
 * the entries and still stand. On submit the entries are checked, `courseClaim` joins them with
 * the course and the file names, and `submitAllowance` sends the result together with the request
 * part of `surroundings`. When `selection` has a claim to read, the page shows that stored claim
 * instead of the form.
 */
import { addDays, today } from '#base/days'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { type Field, faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { staying } from '#ui/staying'
import { labelledAmount } from '../../bank/read/claimParts'
import { claimMoney, decimals } from '../../core/money'
import { ClaimAttachment } from '../attachment'
import { backAnd, typeHeading } from '../formParts'
import { AddressedClaim } from '../selection'
import { StoredClaim } from '../storedClaim'
import { submitAllowance } from '../submit'
import {
  type ClaimValues,
  courseClaim,
  emptyHonorarium,
  firstPassingDay,
  type HonorariumDocuments,
  honorariumFaults,
  honorariumTotal,
  layoutOf,
} from './claimRules'
import { bondLength, courseClaimDetails } from './courseDetails'
import { getCoursesToClaim, type HonorariumCourse } from './courses.server'
import { courseTypeOf } from './courseTypes'
import { getHonorariumClaimDetail } from './stored.server'
import { ifApplicable, Surroundings } from './surroundings'

const submission = {
  key: 'save_honorarium_claim',
  saveStep: 'getClaimRequest',
  whenSaved: 'Honorarium submitted successfully.',
}

/** A course and its renewal or maintenance may share an id. */
const keyOf = ({ Type, CourseId }: HonorariumCourse) => `${Type}/${CourseId}`

/**
 * `decimals` is handed over as a function and not called here, so loading this module does not fix
 * the number of decimals.
 */
const forAmounts = { inputMode: 'decimal', typing: numeric({ whole: 7, decimals }) } as const

/** The honorarium and the fees of a course that was approved. */
export default class HonorariumClaim extends View<{ options: string }> {
  /**
   * Undefined until a course is picked that is open to the employee. The faults, the fields and
   * the request all depend on it.
   */
  @staying @state() private course?: HonorariumCourse

  private selection = new AddressedClaim(this, 'claim_honorarium')
  private surroundings = new Surroundings(this, this.selection, 'claimType')
  /**
   * Keyed by the claim type to file, because the list of courses is asked for by that type.
   */
  private courses = new Following(this, () => this.selection.typeToFile, getCoursesToClaim)
  private proof = this.documentSlot(t('Upload'), t('Receipt, as PDF or photo'))
  private bond = this.documentSlot(t('Bond Upload'))

  /**
   * Holds the key of the picked course, not the course itself, which `OnCourseNameSelection` looks
   * up in the loaded list.
   */
  private choice = new Form(this, { course: '' })
  /**
   * The check reads the course, the file names and today's date at the time it runs. Without a
   * course it returns a single fault under `course`, which `courseChoice` shows at the picker even
   * though the picker is bound to the other form.
   */
  private form: Form<ClaimValues> = new Form(this, emptyHonorarium, values =>
    this.course
      ? honorariumFaults(this.course, values, this.documents, today())
      : { course: 'Please select course name.' },
  )

  private stored = new StoredClaim(this, {
    claimId: () => this.selection.claimToRead?.claimRequestId,
    fetch: getHonorariumClaimDetail,
    body: courseClaimDetails,
    approverList: 'claimType',
  })

  /**
   * The field initialisers above can call this because a method exists before the fields are set.
   * The claim type is passed as a function, so it is read when the slot needs it and not when the
   * slot is made.
   */
  private documentSlot(label: string, hint?: string) {
    const claimTypeId = () => this.selection.typeToFile
    return new ClaimAttachment(this, { label, hint, claimTypeId, hasBearer: true })
  }

  /**
   * Worked out at each read, so the check and the request both see the file names as they are at
   * that moment.
   */
  private get documents(): HonorariumDocuments {
    return { proof: this.proof.name, bond: this.bond.name }
  }

  /** Another course starts afresh. */
  private OnCourseNameSelection = (key: string) => {
    // The key joins type and id: type 2 with id 15 gives `2/15`, which stays apart from `1/15`. An
    // empty or unknown key finds nothing and clears the course without a message, while a course
    // closed to the employee is refused with one.
    this.course = ifApplicable(this.courses.value?.find(course => keyOf(course) === key))
    // Who picks a refused one again is told again.
    if (!this.course) this.choice.reset()
    // The entries and the bond belong to the former course and would otherwise be sent with the
    // new one. The file in `proof` is kept.
    this.form.reset()
    this.bond.reset()
  }

  /**
   * The check has to come first: it cannot pass without a course, which is what makes
   * `this.course!` below hold.
   */
  private onSubmitCallBack = async () => {
    if (!this.form.check()) return
    const claim = courseClaim(this.course!, this.form.values, this.documents)
    // The claim is spread last, so its fields win over any of the same name in the shared part.
    await submitAllowance(this, submission, { ...this.surroundings.request, ...claim })
  }

  /**
   * `more` is spread last and so overrides what the form binds. `dates` relies on this to show a
   * value that does not come from the form.
   */
  private entry(name: keyof ClaimValues, label: string, more?: Partial<Field>) {
    return field({ label: t(label), ...this.form.bind(name), ...more })
  }

  private dates(course: HonorariumCourse) {
    const { Type, Passing_date } = course
    const past = { type: 'date', max: today() } as const
    // A course that already carries its passing date shows it locked, in place of the form's
    // value. Otherwise the employee enters one, from `firstPassingDay` up to today, the upper
    // limit coming from `past`.
    const passing = Passing_date
      ? { value: Passing_date, isDisabled: true }
      : { min: firstPassingDay(course, this.form.values) }
    return html`
      ${this.entry('examDate', courseTypeOf(Type).dateLabel, past)}
      ${this.entry('passingDate', 'Passing Date', { ...past, ...passing })}
      ${this.entry('feesDate', 'Date of Fees Paid', past)}`
  }

  /**
   * The message about the limit has no condition of its own, because `fields` calls this only
   * while `layoutOf` asks for the actual amount. Field and message therefore come and go together.
   */
  private actualAmount({ MaxAmount }: HonorariumCourse) {
    return html`<div>
      ${this.entry('actualAmount', 'Actual Course Amount', forAmounts)}
      ${faultText(`${t('The fee is above the limit of this course:')} ${claimMoney(MaxAmount)}`)}
    </div>`
  }

  private bondFields({ BondAmount, REMARKS }: HonorariumCourse) {
    // The amount of the bond decides whether its dates are required. With none, or zero, both
    // dates are optional, the title says so and the line with the amount is left out.
    const date = { type: 'date', isRequired: !!BondAmount } as const
    // Both dates are read at each drawing: the earliest expiry is the day after the bond, so a
    // bond of 2026-03-10 offers 2026-03-11 at the earliest, and the note under the expiry is
    // worked out from the two.
    const { bondDate, bondExpiry } = this.form.values
    return section(
      { title: BondAmount ? t('Bond') : t('Bond, if the course needs one') },
      html`<div class="form">
        ${BondAmount ? labelledAmount(t('Bond Amount'), BondAmount) : nothing}
        ${REMARKS ? html`<p class="box py-2">${REMARKS}</p>` : nothing}
        ${this.entry('bondDate', 'Date of Bond', { ...date, max: today() })}
        ${this.entry('bondExpiry', 'Bond Expiry Date', { ...date, min: addDays(bondDate, 1), note: bondLength(bondDate, bondExpiry) })}
        <div>${this.bond.show()} ${faultText(this.form.error('bond'))}</div>
      </div>`,
    )
  }

  private fields(course: HonorariumCourse) {
    const type = courseTypeOf(course.Type)
    // Worked out again from the entries at each drawing, so typing in one field can make others
    // appear or go.
    const shown = layoutOf(course, this.form.values)
    // Where a row depends on the layout, false marks one that does not apply to this course, while
    // a dash marks one that applies but has no value.
    const given = {
      'Course Type': t(type.name),
      'Conducted By': course.CONDUCTED_BY || '–',
      'Maintenance Fee for year': shown.year && (course.YearId || '–'),
      'Approval Obtained From': course.APPROVING_AUTH || '–',
      'Honorarium Amount': shown.honorarium && (claimMoney(course.HonorariumAmount) || '–'),
      'GST Course Amount': claimMoney(course.GSTAmount),
    }
    return html`
      <section class="card card-body" aria-label=${t('Course')}>${facts(given, { isInPairs: true })}</section>
      ${this.entry('receiptNo', 'Receipt No./Invoice No', { maxLength: 16 })} ${shown.dates ? this.dates(course) : nothing}
      ${this.entry('fee', type.feeLabel, forAmounts)} ${shown.actualAmount ? this.actualAmount(course) : nothing}
      ${shown.books ? this.entry('books', 'Expenses on Books', { ...forAmounts, isRequired: false }) : nothing}
      <div role="status" aria-label=${t('Total')}>${labelledAmount(t(shown.honorarium && course.HonorariumAmount ? 'Total, with the honorarium' : 'Total'), honorariumTotal(course, this.form.values))}</div>
      <div>${this.proof.show()} ${faultText(this.form.error('proof'))}</div>
      ${shown.bond ? this.bondFields(course) : nothing}`
  }

  private courseChoice(courses: HonorariumCourse[]) {
    return select({
      ...this.choice.bind('course', {
        changed: this.OnCourseNameSelection,
        // Tells whether a change of course would lose anything. It has to name the same things
        // that `OnCourseNameSelection` resets: the unsent entries and the bond.
        loses: () => this.form.isUnsent || this.bond.isChanged,
      }),
      id: 'courseName',
      label: t('Course Name'),
      empty: t('Select'),
      choices: courses.map(course => ({ value: keyOf(course), label: course.CourseName })),
      isRequired: true,
      error: this.form.error('course'),
    })
  }

  override render() {
    const { surroundings, course } = this
    // They stand with the bond, where there is one.
    const remarks = course && !layoutOf(course, this.form.values).bond ? course.REMARKS : ''
    // A stored claim needs only the part above the fields, so the picker, the notes and the submit
    // button are left out.
    if (this.selection.claimToRead) return this.stored.asPage(surroundings.above())
    const empty = {
      title: t('No course to claim'),
      text: t('A course appears here once your request for it is approved.'),
    }
    return html`
      <main class="app-main form claim-fields">
        ${typeHeading(icon('award'), t('Honorarium'))} ${surroundings.above()}
        ${this.courses.show(courses => this.courseChoice(courses), { empty })} ${course ? this.fields(course) : nothing}
        ${surroundings.below(remarks)}
      </main>
      ${backAnd(surroundings.submitButton(this.onSubmitCallBack))}`
  }
}
