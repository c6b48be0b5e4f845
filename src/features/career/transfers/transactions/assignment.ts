/*
 * Holds the form for an employee's arrival and turns it into the fields that are sent.
 * Departments, kinds of assignment and the ordered position's attributes are fetched separately;
 * getters combine them with the form's values on each access, so nothing derived is stored. The
 * order of choices matters: a new department clears the kind and the position, and a new kind
 * clears the position and may then preset the ordered one. `faults` judges `sent`, so what is
 * checked is also what is submitted.
 */
import { today } from '#base/days'
import { dotted } from '#base/lines'
import {
  getInTransitTempPosition,
  getPositionCodeTransferToPositionDetails,
  loadToPositionCode,
  type TargetPosition,
} from '#features/career/positions/targets/targets.server'
import {
  getTransferInitiateMasterData,
  type MasterData,
} from '#features/career/positions/transfer/transfer.server'
import type { PositionAttribute, PositionUnit } from '#features/career/positions/units/units.server'
import { showSecondPopup } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { orNone } from '#server/servers'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { type Entry, matching, searchField } from '#ui/searchList'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import {
  getReportingDepartments,
  type TransferOrderEmployee,
  type TransferOrderTransaction,
} from './transactions.server'

/**
 * What the user has entered. An empty `selectedDepart` means no choice of their own, and
 * `department` then falls back on the order's.
 */
interface Entries {
  hasReported: boolean
  selectedDepart: string
  posAssignedId: string
  position?: Entry
}

const entryOf = ({ positionCode, positionDescription, branch, positionStatus }: TargetPosition): Entry => ({
  value: positionCode,
  label: positionCode,
  detail: dotted(positionDescription, branch, t(positionStatus)),
})

/** Where somebody who has reported is put: the department, the kind of assignment and the position. */
export class PostAssignment {
  private readonly form: Form<Entries>
  private readonly departments: Fetched<PositionUnit[]>
  private readonly masterData: Fetched<MasterData>
  /** The attributes of the position that the order names. */
  private readonly orderedPlace: Fetched<PositionAttribute[]>
  private readonly tempPosition: Following<true, string>
  private readonly host: AnyView
  private readonly employees: TransferOrderEmployee[]
  private readonly employee: TransferOrderEmployee

  constructor(host: AnyView, transaction: TransferOrderTransaction, employees: TransferOrderEmployee[]) {
    this.host = host
    this.employees = employees
    // The last entry stands for the order. The list must not be empty, since the next line already
    // reads from this entry.
    this.employee = employees.at(-1)!
    const { positionCode, toPositionCode, actionTypeID } = this.employee
    this.form = new Form<Entries>(
      host,
      { hasReported: false, selectedDepart: '', posAssignedId: '' },
      () => this.faults,
    )
    this.departments = new Fetched(host, () => getReportingDepartments(transaction))
    this.masterData = new Fetched(host, () => getTransferInitiateMasterData(positionCode))
    // Without a target position there is nothing to look up, so the list is empty and no request
    // is made.
    this.orderedPlace = new Fetched(host, async () =>
      toPositionCode ? getPositionCodeTransferToPositionDetails(toPositionCode, actionTypeID, orNone) : [],
    )
    this.tempPosition = new Following(
      host,
      () => this.isInTransit,
      () => getInTransitTempPosition(positionCode, actionTypeID),
    )
  }

  get hasReported() {
    return this.form.values.hasReported
  }

  /** The employee's own department is always among them. */
  private get posToDepList() {
    // The fetched departments stand first, so where an id occurs twice the fetched entry is kept.
    // Fetched 10 and 20 with own 20 and 30 give 10, 20, 30. An entry without an id is dropped, and
    // while nothing is fetched the own ones remain.
    const own = this.employees.map(one => ({ value: one.department, label: one.departmentDesc }))
    return [...(this.departments.value ?? []), ...own].filter(
      ({ value }, index, all) => value && index === all.findIndex(other => isSameId(other.value, value)),
    )
  }

  /** The order's own until the user chooses another. */
  private get department() {
    const { selectedDepart } = this.form.values
    const place = this.orderedPlace.value ?? []
    // Both the label and the id must agree, so a unit that merely shares its id with a department
    // is not taken for it.
    const isOrdered = ({ value, label }: PositionUnit) =>
      place.some(({ unit }) => unit?.label === label && isSameId(unit.value, value))
    return selectedDepart || String(this.posToDepList.find(isOrdered)?.value ?? '')
  }

  /**
   * Entries with the id 0 are not offered. The list is empty until the master data has loaded.
   */
  private get kinds() {
    return this.masterData.value?.assignedPosDetails.filter(({ id }) => !isSameId(id, 0)) ?? []
  }

  private get kind() {
    return this.kinds.find(({ id }) => isSameId(id, this.form.values.posAssignedId))
  }

  /**
   * Recognised by the server's description, not by an id, so the text must match exactly and stay
   * untranslated here.
   */
  private get isInTransit() {
    return this.kind?.typeDesc === 'In Transit'
  }

  /** Where the company has no kinds, nobody is asked for one. */
  private get needsKind() {
    // While the master data is missing, a kind counts as needed; otherwise the check could pass
    // before it is known whether there are any.
    return !this.masterData.value || this.kinds.length > 0
  }

  /**
   * In transit, the fetched temporary position takes the place of the one chosen in the form. What
   * is missing becomes an empty text, which `faults` looks for.
   */
  get sent() {
    const { position } = this.form.values
    return {
      DepartmentId: asGiven(
        this.department,
        this.posToDepList.map(({ value }) => value),
      ),
      AssignPositionId: this.kind?.id ?? '',
      AssignPositionType: this.kind?.typeDesc ?? '',
      ToPositionCode: String((this.isInTransit ? this.tempPosition.value : position?.value) ?? ''),
    }
  }

  /**
   * Tests the values as they would be sent, so a department that comes from the order passes
   * without being chosen. An entry that is false means no fault.
   */
  private get faults() {
    const { DepartmentId, AssignPositionId, ToPositionCode } = this.sent
    return {
      hasReported: !this.hasReported && 'Please confirm that the employee has reported.',
      selectedDepart: !DepartmentId && 'Please select a department.',
      posAssignedId: this.needsKind && !AssignPositionId && 'Please select the assigned position type.',
      position: !ToPositionCode && this.withoutPosition,
    }
  }

  check() {
    return this.form.check()
  }

  /**
   * In transit the user has nothing to choose, so only a value that is still undefined is a fault.
   * A temporary position that has loaded as an empty text passes.
   */
  private get withoutPosition() {
    if (!this.isInTransit) return 'Please select any position code.'
    return this.tempPosition.value === undefined && 'The temporary position has not loaded yet.'
  }

  /**
   * The search field, the selection popup and the preset share this question, so they all ask for
   * positions of the same department and kind.
   */
  private get question() {
    const { positionCode: PositionCode, actionTypeID: ActionTypeID } = this.employee
    const { AssignPositionId, DepartmentId } = this.sent
    return { PositionCode, ActionTypeID, AssignPositionId, DepartmentId }
  }

  /** The position that the order names stands there, where it is offered, until the user chooses another. */
  private async presetOrdered() {
    // Both are taken before the request, to be compared with the state after it.
    const { kind, question } = this
    if (!kind || this.isInTransit) return
    // A failed request only means that nothing is preset; the user can still choose a position.
    const offered = await loadToPositionCode(question).catch(() => [])
    const ordered = offered.find(({ positionCode }) => positionCode === this.employee.toPositionCode)
    // The answer is dropped if the kind or the department has changed in the meantime, and a
    // position already chosen is never overwritten.
    const isSame = kind === this.kind && question.DepartmentId === this.question.DepartmentId
    if (ordered && isSame && !this.form.values.position) this.form.preset({ position: entryOf(ordered) })
  }

  private openVacantPos = async () => {
    const chosen = await showSecondPopup('selectPositionPopup', { question: this.question }, this.host.signal)
    if (chosen) this.form.set({ position: entryOf(chosen) })
  }

  /**
   * In transit the position is only shown. Otherwise it can be searched for or picked in a popup,
   * once the arrival is ticked.
   */
  private positionRow() {
    if (this.isInTransit)
      return this.tempPosition.show(
        code =>
          html`<p class="box justify-content-between">${t('Temporary position')}<b>${code || '-'}</b></p>`,
        { loading: () => loadingRows(1) },
      )
    return html`
      ${searchField({
        label: t('Position'),
        choices: async typed => matching((await loadToPositionCode(this.question)).map(entryOf), typed),
        leastLength: 0,
        delay: 700,
        isDisabled: !this.hasReported,
        ...this.form.bind('position'),
      })}
      ${
        this.hasReported
          ? html`<button class="btn btn-light btn-sm" @click=${this.openVacantPos}>${t('Select position')}</button>`
          : nothing
      }`
  }

  /**
   * The position row waits for a kind, since the positions are asked for by kind, unless there are
   * no kinds to choose from. The expected day is shown only while it lies after today.
   */
  show() {
    const { form, hasReported } = this
    const { directedReportingDate: due } = this.employee
    return html`
      ${due && due > today() ? html`<p class="box">${t('Expected by {day}', { day: dayText(due) })}</p>` : nothing}
      ${tick({ label: t('The employee has reported'), ...form.bind('hasReported') })}
      ${select({
        label: t('Department'),
        empty: t('Select'),
        choices: this.posToDepList,
        isDisabled: !hasReported,
        ...form.bind('selectedDepart', {
          shown: this.department,
          changed: () => form.set({ posAssignedId: '', position: undefined }),
        }),
      })}
      ${failedLine(this.departments, t('The other departments did not load'))}
      ${select({
        label: t('Assigned position type'),
        empty: t('Assign Position'),
        choices: this.kinds.map(({ id, typeDesc }) => ({ value: id, label: typeDesc })),
        isDisabled: !hasReported,
        ...form.bind('posAssignedId', () => {
          form.set({ position: undefined })
          this.presetOrdered()
        }),
      })}
      ${failedLine(this.masterData, t('The kinds of assignment did not load'))}
      ${this.kind || !this.needsKind ? this.positionRow() : nothing}`
  }
}
