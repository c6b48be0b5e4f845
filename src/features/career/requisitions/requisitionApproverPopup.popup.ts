/*
 * Shows an approver one planned position and carries the decision on it. The record leads through
 * read to the plan, which body lays out as facts, a reason and a fold of assets. Approving and
 * rejecting build on the same edits, and both hand their running promise to closeOffline, which
 * watches it for a failure.
 */
import { getEmployeeCode } from '#base/identity'
import { trackInitialized } from '#device/analytics'
import { noteSection } from '#features/approvals/approvalSheet'
import { approve, askAndReject, type Edits } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { fitted } from '#ui/tiles'
import { getPlannedPosition, type PlannedPosition } from './requisitions.server'

/**
 * The keys are also the list of assets that may appear: body drops a name that has no entry. The
 * match is exact, so "laptop" would not find Laptop.
 */
const assetIcons: Record<string, TemplateResult> = {
  Desktop: icon('pc-display'),
  Laptop: icon('laptop'),
  Accommodation: icon('house'),
  Car: icon('car-front'),
  Mobile: icon('phone'),
  Datacard: icon('usb-drive'),
  Tablet: icon('tablet'),
  Uniform: icon('person-standing'),
  SimCard: icon('sim'),
}

/** A position that a department plans and wants to fill. */
export default class RequisitionApproverPopup extends RequestPopup<PlannedPosition> {
  protected readonly heading = 'Requisition'

  override init() {
    trackInitialized('Requisition_Approvals')
  }

  protected async read(record: ApprovalRecord) {
    return required(await getPlannedPosition(record))
  }

  /** The planning takes the decision in the approver's own name. */
  private get edits(): Edits {
    // RoundTime is undefined so that the request goes out without that property; the rejection
    // test checks for its absence.
    return {
      EmployeeCode: getEmployeeCode(),
      ModuleCode: 'Recruitment',
      SubModuleCode: 'PlanningAndBudgeting',
      RoundTime: undefined,
    }
  }

  /** Without a network the dialog closes, too. */
  private async closeOffline(decision: Promise<boolean>) {
    // The await has to stay inside the try. If the bare promise were returned, its rejection would
    // pass the catch by and the dialog would stay open.
    try {
      return await decision
    } catch (error) {
      // Other failures leave the dialog open for another try. The error is thrown on in both
      // cases, so the caller still learns of it.
      if (!navigator.onLine) this.close()
      throw error
    }
  }

  protected override approve() {
    return this.closeOffline(approve(this.record, { edits: this.edits }))
  }

  protected override reject() {
    // Only a rejection adds XMLVariable1, on top of the shared edits.
    return this.closeOffline(
      askAndReject(this.record, {
        title: t('Please enter the remarks.'),
        edits: { ...this.edits, XMLVariable1: this.record.requestDescription },
      }),
    )
  }

  protected body(plan: PlannedPosition) {
    // Object.hasOwn also refuses inherited names such as "toString", which a plain lookup would
    // find. Of Laptop, Projector and Car, the first and last remain; if none remains, the fold is
    // left out.
    const assets = plan.assets.filter(({ AssetName }) => Object.hasOwn(assetIcons, AssetName))
    return html`
      ${facts({
        Position: plan.position,
        Department: plan.department,
        Location: plan.location,
        Positions: plan.positions,
        Budget: money(plan.budget),
        'Needed from': dayText(plan.neededFrom),
      })}
      ${noteSection(t('Reason'), plan.reason)}
      ${
        assets.length
          ? fold(
              t('Assets'),
              html`<div class="tiles" ${fitted}>
                ${assets.map(({ AssetName }) => html`<div class="tile">${assetIcons[AssetName]}${t(AssetName)}</div>`)}
              </div>`,
            )
          : nothing
      }`
  }
}
