/*
 * Supplies what the two honorarium forms share: the refusal of a course closed to the employee,
 * and the lookups shown around the fields. `Surroundings` starts those lookups in its constructor,
 * `above` and `below` draw them, and `request` and `submitButton` serve the save. The notes, the
 * disclaimers and the sub-type all come from one set-up lookup, so they belong to the same claim
 * type.
 */
import { showPopup, tell } from '#frame/popups'
import { type AnyView, html, t } from '#frame/view'
import { Following } from '#ui/following'
import { Fetched } from '#ui/states'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { type ApproverList, getClaimsApproverList } from '../../bank/approvers.server'
import { Disclaimers } from '../../bank/disclaimers'
import { claimSubTypeFill } from '../../bank/setUp.server'
import { claimYear } from '../../core/year'
import { notesCard, viewReimbursement } from '../formParts'
import { claimantDetails } from '../personalDetails'
import { getEmployeeAttributeAndSubAttribute } from '../personalDetails.server'
import type { AddressedClaim } from '../selection'
import { honorariumHistory } from './courseDetails'
import { getHonorariumHistory, type HonorariumCourse } from './courses.server'

/** The course, unless it is closed to the employee, who is then told why. */
export function ifApplicable<T extends HonorariumCourse>(course: T | undefined) {
  // Only an explicit false refuses the course. One without the flag passes, and so does undefined,
  // so clearing a choice raises no message.
  if (course?.IsApplicable !== false) return course
  tell(course.AlertMsg || 'This course is not applicable to you.')
  return undefined
}

/** What stands above and below the fields of both honorarium forms. */
export class Surroundings {
  readonly #selection: AddressedClaim
  readonly #employee
  readonly #history
  readonly #setUp
  readonly #approvers
  readonly #disclaimers: Disclaimers

  constructor(host: AnyView, selection: AddressedClaim, list: ApproverList) {
    // A function and not a value, so the lookups below follow the claim type when it changes.
    const typeId = () => selection.typeToFile
    const setUp = new Following(host, typeId, id => claimSubTypeFill(id, claimYear()))
    this.#selection = selection
    this.#employee = new Fetched(host, getEmployeeAttributeAndSubAttribute)
    this.#history = new Fetched(host, getHonorariumHistory)
    this.#setUp = setUp
    this.#approvers = new Following(host, typeId, claimTypeId => getClaimsApproverList({ list, claimTypeId }))
    // Reads the disclaimers from the set-up lookup when they are needed, as that lookup has no
    // answer yet when this is constructed.
    this.#disclaimers = new Disclaimers(host, () => setUp.value?.disclaimers)
  }

  submitButton(submit: () => unknown) {
    return this.#disclaimers.button(t('Submit'), submit)
  }

  /** What both saves begin with. */
  get request() {
    // The first sub-type stands for the claim. It is undefined until the set-up has loaded, or
    // when the type has none.
    const ClaimSubTypeID = this.#setUp.value?.subTypes[0]?.claimSubTypeId
    return { ClaimTypeID: this.#selection.typeToFile, ClaimSubTypeID, IsDisclaimercheck: 1 }
  }

  above() {
    return html`${claimantDetails(this.#employee)} ${honorariumHistory(this.#history)}`
  }

  /** `remarks` on the chosen course stand before the type's notes. */
  below(remarks = '') {
    const claimTypeID = this.#selection.typeToFile
    // Empty parts are dropped before joining, so a course without remarks leaves no stray space
    // before the notes. The notes and the disclaimers appear once the set-up is there.
    return html`
      ${viewReimbursement(() => showPopup('reimbursementViewPopup', { claimTypeID }))}
      ${this.#setUp.show(({ subModuleData }) => {
        const notes = [remarks, subModuleData.notes].filter(Boolean).join(' ')
        return html`${notesCard(notes, t('Notes:-'))} ${this.#disclaimers.show()}`
      })}
      ${approvalHierarchy(this.#approvers.value)}`
  }
}
