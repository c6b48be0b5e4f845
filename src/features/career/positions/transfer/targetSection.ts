/*
 * Draws the choice of the target position, the extra questions of a deputation, and the attributes
 * that the holder will have afterwards. The places form a chain from circle to branch to
 * department, and the units table says what each depends on and what a change empties. Once a
 * target is chosen, its details are shown, and the new attributes wait for them because they start
 * from the target's. Changes go to the draft through form.set, and the next drawing reads them
 * back from there.
 */
import { dotted } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { radios, select } from '#ui/choices'
import { faultText } from '#ui/field'
import { fold } from '#ui/fold'
import { failedLine, loadingRows } from '#ui/states'
import { attributeFacts } from '../pieces'
import type { TargetPosition } from '../targets/targets.server'
import { unitPicker, unitPickers } from '../units/unitPicker'
import { type PositionAttribute, type PositionUnit, typeIdOf } from '../units/units.server'
import { noTarget, type PositionTransferDraft, type Shown, underBranch } from './draft'
import type { PositionTransfer } from './transfer'
import type { MasterData } from './transfer.server'

/**
 * These names serve three ends at once: they are keys of the units table, keys of the draft, and
 * the argument from which typeIdOf finds the type.
 */
type UnitName = 'circle' | 'branch' | 'department' | 'designation'

/** Each of the form's units: what it is chosen within, from how many characters it searches, and what goes with it. */
const units: Record<
  UnitName,
  { label: string; parent?: UnitName; leastLength: number; clears: Partial<PositionTransferDraft> }
> = {
  circle: { label: 'Circle', leastLength: 2, clears: { ...underBranch, branch: undefined } },
  branch: { label: 'Branch', parent: 'circle', leastLength: 2, clears: underBranch },
  department: { label: 'Department', parent: 'branch', leastLength: 0, clears: noTarget },
  designation: { label: 'Deputation designation', parent: 'branch', leastLength: 0, clears: {} },
}

/**
 * Both the target section and the deputation section use this, so a designation gets its branch
 * from the same draft that the branch field writes to.
 */
function unitField({ form }: PositionTransfer, name: UnitName) {
  const { label, parent, leastLength, clears } = units[name]
  // Picking the same unit again changes nothing; without the comparison it would throw away the
  // target chosen below it. A change from one circle to another empties branch, department,
  // target, kind of position, designation and new units in one step, so the form never holds a
  // branch of the old circle.
  const onChange = (unit?: PositionUnit) =>
    unit?.value !== form.values[name]?.value && form.set({ ...clears, [name]: unit })
  // A branch waits for its circle and a department for its branch. The designation is never
  // locked, since a deputation's reason can ask for it where the form has no target section and
  // thus no field for a branch.
  return unitPicker({
    label: t(label),
    ...form.bind(name),
    // Handed over as a function, so the type is looked up when the picker asks for it and not at
    // each drawing.
    typeId: () => typeIdOf(name),
    parent: parent && form.values[parent],
    isDisabled: name !== 'designation' && parent && !form.values[parent],
    leastLength,
    onChange,
  })
}

/**
 * While the details load, half as many rows as the present position has attributes are held free,
 * rounded up: 7 attributes give 4 rows. The kind of position is asked only here, so it can't be
 * set before there is a target.
 */
const chosenTarget = (
  { form, targetDetails }: PositionTransfer,
  { positionAttributes }: MasterData,
  target: TargetPosition,
) => html`
  <p class="box" role="status">
    <span><b>${target.positionCode}</b><small>${dotted(target.positionDescription, t(target.positionStatus))}</small></span>
  </p>
  ${targetDetails.show(attributeFacts, {
    // A position has the same attributes as the other, two in a row: what is below stays in its place.
    loading: () => loadingRows(Math.ceil(positionAttributes.length / 2)),
  })}
  ${radios({
    label: t('Kind of position'),
    isInline: true,
    choices: [
      { value: 'NormalPosition', label: t('Normal') },
      { value: 'TempPosition', label: t('Temporary') },
    ],
    ...form.bind('positionKind'),
    onChange: positionKind => form.set({ positionKind }),
  })}`

export function targetSection(
  transfer: PositionTransfer,
  master: MasterData,
  { target, isInTransit }: Shown,
) {
  // The temporary code is shown for a move in transit and has three states below: "…" while it
  // loads, "-" when the answer is empty, and on failure the box gives way to the failure line.
  const { form, tempPosCode } = transfer
  // A new assigned type drops the target but keeps circle, branch and department, so the user can
  // list positions again at once. The target is picked through two buttons and has no field of its
  // own, which is why its fault is written out under them.
  return html`
    <h2 class="mt-2">${t('Target position')}</h2>
    ${select({
      label: t('Assigned position type'),
      empty: t('Assign Position'),
      choices: master.assignedPosDetails.map(({ id, typeDesc }) => ({ value: id, label: typeDesc })),
      ...form.bind('assignedType', () => form.set(noTarget)),
    })}
    ${
      isInTransit && !tempPosCode.error
        ? html`<p class="box justify-content-between">
            ${t('Temporary position')}<b>${tempPosCode.isLoading ? '…' : tempPosCode.value || '-'}</b>
          </p>`
        : nothing
    }
    ${failedLine(tempPosCode, t('The temporary position did not load'))}
    ${unitField(transfer, 'circle')} ${unitField(transfer, 'branch')}
    ${unitField(transfer, 'department')}
    <div>
      <div class="d-flex gap-2">
        <button class="btn btn-light btn-sm flex-fill" type="button" @click=${transfer.openVacantPos}>${t('Vacant positions')}</button>
        <button class="btn btn-light btn-sm flex-fill" type="button" @click=${transfer.selectPositionList}>${t('Select position')}</button>
      </div>
      ${faultText(form.error('target'))}
    </div>
    ${target ? chosenTarget(transfer, master, target) : nothing}`
}

/** What a deputation's reason may ask for. */
export const deputationSection = (transfer: PositionTransfer, { rules }: Shown) => html`
  ${rules.depDes ? unitField(transfer, 'designation') : nothing}
  ${
    rules.payrollOrg
      ? radios({
          label: t('Paid by'),
          choices: [
            { value: '1', label: t('Current organisation') },
            { value: '2', label: t('Payroll organisation') },
          ],
          ...transfer.form.bind('currentOrgVal'),
          onChange: currentOrgVal => transfer.form.set({ currentOrgVal }),
        })
      : nothing
  }`

/** What the holder's attributes are after a promotion or deputation; those that it may change can be chosen. */
export function newAttributesSection(transfer: PositionTransfer, { newUnits }: Shown) {
  // The new units are looked up by typeId. They come from Shown, so they already stand for an
  // untouched draft.
  const { form, holderAttributes, couplings, targetDetails } = transfer
  // Applicable attributes become pickers, the rest plain facts. The facts take their unit from
  // newUnits too, so that they show the new value and not the holder's present one. If the
  // couplings failed, the pickers work with an empty list and a line below says so.
  const fields = (all: PositionAttribute[]) => html`<div class="form">
    ${unitPickers({
      types: all.filter(({ isApplicable }) => isApplicable),
      couplings: couplings.value ?? [],
      value: newUnits,
      onChange: units => form.set({ newUnits: units }),
      mark: name => form.mark(name),
    })}
    ${failedLine(couplings, t('The attributes that depend on others did not load'))}
    ${attributeFacts(all.filter(one => !one.isApplicable).map(one => ({ ...one, unit: newUnits[one.typeId] })))}
  </div>`
  const { value, error, reason, isLoading } = holderAttributes
  // The fold is left out only when the read has ended without attributes and has nothing to say; a
  // failure must stay visible.
  if (!value?.length && !error && !reason && !isLoading) return nothing
  // They start from the target's, and a new parent empties its child.
  const isWaiting = targetDetails.isLoading || couplings.isLoading
  // Waiting ends when the other reads end, even by failure, so the attributes can still be chosen
  // without them.
  return fold(t('New attribute values'), isWaiting ? loadingRows() : holderAttributes.show(fields))
}
