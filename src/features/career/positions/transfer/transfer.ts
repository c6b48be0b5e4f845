/*
 * Keeps the state of one transfer while its form is filled in. What the user enters is in the
 * draft of `form`; the reads that follow it take their question from the draft and ask again when
 * that changes. `shown` joins the draft with what has been read, fills in defaults and drops
 * choices that are no longer offered, and the faults are judged by that result. Steps that touch
 * several fields write them back in one `form.set`. A revised salary is also saved on the server,
 * so steps that drop it from the draft have to clear it there as well.
 */
import { today } from '#base/days'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { alert, showSecondPopup, tell } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import { typeWithCode } from '#server/attributes'
import { refused } from '#server/errors'
import { asGiven, isSameId } from '#server/read'
import { type Asked, orNone } from '#server/servers'
import type { Attachments } from '#ui/attachments'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { checkReadable } from '#ui/sending'
import { Fetched } from '#ui/states'
import { getPositionCodeSalaryDetails, posCodeClearRevisedSal } from '../salary/salary.server'
import {
  getInTransitTempPosition,
  getPositionCodeTransferToPositionDetails,
  loadToPositionCode,
  type TargetPosition,
} from '../targets/targets.server'
import { unitsIn } from '../units/chosenUnits'
import {
  getAllAttributesMaster,
  getCouplingMasterDetails,
  type PositionAttribute,
  type PositionCoupling,
} from '../units/units.server'
import type { PositionTransferApprover } from './approverCard'
import { effectiveDateBounds } from './dates'
import {
  emptyTransfer,
  noTarget,
  type PositionTransferDraft,
  placeFaults,
  transferFaults,
  underAction,
} from './draft'
import { type TransferFile, transferFiles } from './files'
import { transferRules } from './rules'
import {
  type ActionDetails,
  getDeputationEmpAttributeDetails,
  getPositionCodeEmpTransferDeatils,
  getPositionCodeTrasferActionWiseDeatils,
  getPromotionEmpAttributeDetails,
  getTransferInitiateMasterData,
  posCodeApprovers,
} from './transfer.server'
import type { Transferred } from './transferEmployee'

declare global {
  interface SessionVars {
    /** The name of the letter that was issued last; a new transfer starts with it. */
    transLetter: string
  }
}

const { messageTitle, messageSubject, messageButton } = textMessages

/**
 * Neither request needs the other's answer, so both go out together. A missing holder counts as a
 * failure here, so whoever reads `Start` can rely on one.
 */
async function readStart(transferred: Transferred) {
  const [holder, master] = await Promise.all([
    getPositionCodeEmpTransferDeatils(transferred),
    getTransferInitiateMasterData(transferred.positionCode),
  ])
  if (!holder) throw refused(messageSubject.dataFetchError)
  return { holder, master }
}

export type Start = Awaited<ReturnType<typeof readStart>>

/** Where a position is and its designation, by its attributes. What they don't tell stays as it was chosen. */
async function placeIn(attributes: PositionAttribute[] = []): Promise<Partial<PositionTransferDraft>> {
  const types = await getAllAttributesMaster()
  // The codes are fixed, but attributes are matched by name: the master gives the name for a code
  // such as 'branch', and the attribute of that name gives the unit. One without a value adds no
  // entry, so spreading the result over a draft leaves that field alone.
  const found = (['circle', 'branch', 'department', 'designation'] as const).flatMap(code => {
    const name = typeWithCode(types, code)?.attributeTypeDescription
    const unit = attributes.find(one => one.name === name)?.unit
    return unit?.value ? [[code, unit]] : []
  })
  return Object.fromEntries(found)
}

/** One transfer in the making: its draft, what is read for it, and the steps that change more than a field. */
export class PositionTransfer {
  readonly form: Form<PositionTransferDraft>
  readonly files: Attachments<TransferFile>
  readonly start: Fetched<Start>
  readonly action: Following<string, ActionDetails>
  /**
   * Asked by position and action type.
   */
  readonly targetDetails: Following<readonly [string, string], PositionAttribute[]>
  readonly targetApprovers: Fetched<PositionTransferApprover[] | undefined>
  /** The holder's attributes, for a promotion or a deputation. */
  readonly holderAttributes: Following<'promotion' | 'deputation', PositionAttribute[]>
  readonly couplings: Fetched<PositionCoupling[] | undefined>
  readonly tempPosCode: Following<string, string>
  readonly transferred: Transferred
  /**
   * Its signal goes to the popups and loads, and its elements are searched for the field to focus.
   */
  private readonly host: AnyView

  constructor(host: AnyView, transferred: Transferred) {
    const { positionCode } = transferred
    this.transferred = transferred
    this.host = host
    // Before the start is read there is nothing to judge, so there are no faults either.
    this.form = new Form<PositionTransferDraft>(host, emptyTransfer, () =>
      this.shown ? transferFaults(this.shown) : {},
    )
    this.files = transferFiles(host)
    this.start = new Fetched(host, () => readStart(transferred))
    this.action = new Following(
      host,
      () => this.draft.actionType,
      actionType => getPositionCodeTrasferActionWiseDeatils(positionCode, actionType),
      { hasFields: true },
    )
    // The attributes read when the target was taken are used again. If that read failed they are
    // undefined, and the details are asked for once more, this time without holding up the form.
    this.targetDetails = new Following(
      host,
      () => this.target && ([this.target.positionCode, this.draft.actionType] as const),
      async ([code, actionType]) =>
        this.draft.attrAndWorkIntraOrg ?? getPositionCodeTransferToPositionDetails(code, actionType, orNone),
    )
    // A branch is enough to ask for approvers; the target's code is sent empty until there is one.
    this.targetApprovers = new Following(
      host,
      () =>
        this.rules.hasTarget &&
        this.draft.branch && { ...this.place, ToPositionCode: this.target?.positionCode ?? '' },
      posCodeApprovers,
    )
    this.holderAttributes = new Following(
      host,
      () => this.attributesKind,
      kind =>
        (kind === 'promotion' ? getPromotionEmpAttributeDetails : getDeputationEmpAttributeDetails)(
          transferred,
        ),
    )
    // The question is just whether attributes are needed, so it is the same for a promotion and a
    // deputation.
    this.couplings = new Following(host, () => !!this.attributesKind, getCouplingMasterDetails)
    this.tempPosCode = new Following(
      host,
      () => this.isInTransit && this.draft.actionType,
      actionType => getInTransitTempPosition(positionCode, actionType),
    )
  }

  private get draft(): PositionTransferDraft {
    return this.form.values
  }

  /**
   * Also asked before anything has been read, hence the fallbacks of 0 and an empty list.
   */
  private get rules() {
    return transferRules({
      ...this.draft,
      isWithAssignPos: this.start.value?.holder.isWithAssignPos ?? 0,
      fields: this.start.value?.master.attributeDetails ?? [],
      reasons: this.action.value?.transferReason,
    })
  }

  /**
   * A target may still be in the draft when the rules have no place for one; going through here
   * keeps it out of the requests.
   */
  private get target() {
    return this.rules.hasTarget ? this.draft.target : undefined
  }

  /**
   * The kind is recognised by its description, so that text has to match exactly. Without a target
   * in the rules it doesn't count.
   */
  private get isInTransit() {
    const kind = this.start.value?.master.assignedPosDetails.find(({ id }) =>
      isSameId(id, this.draft.assignedType),
    )
    return this.rules.hasTarget && kind?.typeDesc === 'In Transit'
  }

  /** They are read once the target is known. */
  private get attributesKind() {
    const { isPromotion, isDeputation, hasTarget } = this.rules
    if (hasTarget && !this.target) return undefined
    // Promotion goes first if both should hold; false means that no attributes are needed,
    // undefined that the target is still awaited.
    return isPromotion ? 'promotion' : isDeputation && 'deputation'
  }

  /**
   * Shared by the questions for approvers and for targets; a unit that isn't chosen goes as an
   * empty string.
   */
  private get place() {
    const { actionType, circle, branch, department } = this.draft
    return {
      PositionCode: this.transferred.positionCode,
      ActionTypeID: actionType,
      CircleId: circle?.value ?? '',
      BranchId: branch?.value ?? '',
      DepartmentId: department?.value ?? '',
    }
  }

  /** The holder's new attributes start as the target's, and as their own where the target has none. */
  private get proposedUnits() {
    // The holder's attributes set the list, and the target only replaces their units. With a grade
    // of E1 and a target of E4 the proposal is E4; if the target names no grade it stays E1. What
    // only the target has is left out.
    const ofTarget = this.targetDetails.value ?? []
    return unitsIn(
      (this.holderAttributes.value ?? []).map(own => ({
        ...own,
        unit: ofTarget.find(({ name }) => name === own.name)?.unit ?? own.unit,
      })),
    )
  }

  /**
   * Undefined until the start has been read; steps that use `this.shown!` rely on being called
   * from a form that is already on show.
   */
  get shown() {
    if (!this.start.value) return undefined
    const { holder, master } = this.start.value
    const { draft, rules } = this
    const { isFitment = false, letters = [], checklist = [] } = this.action.value ?? {}
    const bounds = effectiveDateBounds(holder, { ...master, ...rules, isFitment, today: today() })
    // A fixed date wins over anything in the draft; otherwise the start of the bounds serves until
    // the user picks a date.
    const effectiveDate = bounds.isFixed ? bounds.start : (draft.effectiveDate ?? bounds.start)
    const lastLetter = letters.find(({ letterName }) => letterName === sessionVars.transLetter)
    // The last issued letter is proposed just as long as nothing was chosen. A chosen one is
    // looked up among the letters of the present action, so one from another action becomes empty.
    const letter =
      draft.letterId === undefined
        ? lastLetter
        : letters.find(({ letterId }) => isSameId(letterId, draft.letterId))
    // The draft comes first, so that the checked and completed values after it replace the raw
    // ones. Until the action is read, `hasLetters` is true.
    return {
      ...draft,
      rules,
      bounds,
      effectiveDate,
      endDate: draft.endDate ?? '',
      actionType: asGiven(
        draft.actionType,
        master.actionTypes.map(({ actionTypeID }) => actionTypeID),
      ),
      assignedType: asGiven(
        draft.assignedType,
        master.assignedPosDetails.map(({ id }) => id),
      ),
      letterId: letter?.letterId ?? '',
      checklist: draft.checklist.filter(ticked => checklist.some(({ id }) => isSameId(id, ticked))),
      hasLetters: !this.action.value || letters.length > 0,
      newUnits: draft.newUnits ?? this.proposedUnits,
      attributes: this.holderAttributes.value ?? [],
      files: this.files.data,
      isInTransit: this.isInTransit,
    }
  }

  /** A saved salary belongs to its action type: the user is asked before it goes. */
  selectTransType = async (actionType: string) => {
    const { salary } = this.draft
    const answer =
      salary &&
      (await alert({
        title: t(messageTitle.alert),
        message: t('Are you sure to proceed? It will wipe out the salary change data of previous selection.'),
        btnText: t(messageButton.ok),
        secondBtnTxt: t(messageButton.cancel),
      }))
    // Nothing changes in the draft, but the form is drawn again, so the list goes back from the
    // refused choice to the old action type.
    if (salary && answer !== 'main') return this.form.set({})
    // What depends on the action starts afresh. `salary` was read above, before this, so it still
    // tells whether there is one to clear on the server.
    this.form.set({ ...underAction, actionType })
    if (salary) await posCodeClearRevisedSal(this.transferred.positionCode)
  }

  /** An end date that the effective date has passed moves with it. */
  dataPicker = (effectiveDate: string) => {
    // The dates are compared as text, which works for year-month-day: '2027-01-10' is before
    // '2027-02-01', so the end date becomes the latter. An empty end date stays empty.
    const { endDate } = this.draft
    this.form.set({ effectiveDate, endDate: endDate && endDate < effectiveDate ? effectiveDate : endDate })
  }

  /**
   * Handed to both popups as `take`. Everything that can fail comes before `form.set`, so after a
   * failure the draft still has its old target.
   */
  private getEmpVacantops = async (target: TargetPosition) => {
    const detailsWith = (asked?: Asked) =>
      getPositionCodeTransferToPositionDetails(target.positionCode, this.draft.actionType, asked)
    // Where the rules wait for the details, a failure goes back to the popup and the target isn't
    // taken. Otherwise it is swallowed, and the target is taken without attributes. `loading()` is
    // called at once; the function it returns ends the display afterwards.
    const attrAndWorkIntraOrg = this.rules.waitsForTargetDetails
      ? await detailsWith()
      : await detailsWith(orNone)
          .catch(() => undefined)
          .finally(loading())
    const place = await placeIn(attrAndWorkIntraOrg).catch(() => ({}))
    await posCodeClearRevisedSal(this.transferred.positionCode)
    // The order counts: first what belonged to the old target is emptied, then the new place is
    // laid over it. The salary goes, since it was made for the old target.
    this.form.set({ ...noTarget, ...place, target, attrAndWorkIntraOrg, salary: undefined })
  }

  /** Within the place that is chosen, if any. Each kind of assignment has its own targets. */
  private async askForTargets() {
    // No result means that the user has been stopped, and both callers then open nothing.
    if (!checkReadable(this.host)) return
    const { assignedType } = placeFaults(this.shown!)
    if (!assignedType) return { ...this.place, AssignPositionId: this.draft.assignedType }
    await tell(assignedType, messageTitle.alert)
    // Focused after the message has been dismissed.
    this.host.querySelector<HTMLElement>(`#${this.form.mark('assignedType').id}`)?.focus()
  }

  openVacantPos = async () => {
    const question = await this.askForTargets()
    if (!question) return
    // The list is loaded before the popup opens, whereas `selectPositionList` hands the question
    // over to its popup.
    const positions = await loadToPositionCode(question, { signal: this.host.signal })
    await showSecondPopup(
      'positionCodeTransferVacantPos',
      { positions, take: this.getEmpVacantops },
      this.host.signal,
    )
  }

  selectPositionList = async () => {
    const question = await this.askForTargets()
    if (question)
      await showSecondPopup('selectPositionPopup', { question, take: this.getEmpVacantops }, this.host.signal)
  }

  onClickSalCheck = async (isSalChecked: boolean) => {
    const { salary } = this.draft
    // Ticking and unticking both start without a salary; one that was saved is cleared on the
    // server too.
    this.form.set({ isSalChecked, salary: undefined })
    if (salary) await posCodeClearRevisedSal(this.transferred.positionCode)
  }

  onClickSalaryChange = async () => {
    if (this.rules.needsTarget && !this.target) {
      // The tick goes back to whether there is a salary, so without one the box doesn't stay
      // ticked after the message.
      this.form.set({ isSalChecked: !!this.draft.salary })
      return tell('Select Transfer Position Code.')
    }
    const question = { PositionCode: this.transferred.positionCode, ActionTypeID: this.shown!.actionType }
    const salaries = await getPositionCodeSalaryDetails(question)
    const salary = await showSecondPopup(
      'positionCodeSalaryTransfer',
      { ...salaries, question },
      this.host.signal,
    )
    // Closed without saving, the popup gives nothing, and the earlier salary stays.
    if (salary) this.form.set({ salary })
  }
}
