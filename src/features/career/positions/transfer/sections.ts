/*
 * Draws the parts of the transfer form other than the target: who is moved, the order with its
 * reason and dates, the checklist, the salary, the approvers and the open transactions. The
 * functions keep no state of their own. They read the rules and effective values from Shown, take
 * lists from the action's details, and write back through the form or the handlers of
 * PositionTransfer. A part with nothing to offer mostly gives nothing, so the popup can place them
 * in a fixed order.
 */
import { addDays, today } from '#base/days'
import { dotted } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { faultText, field, tick } from '#ui/field'
import { fold } from '#ui/fold'
import { money } from '#ui/money'
import { avatar } from '#ui/person'
import { failedLine, loadingRows } from '#ui/states'
import { table } from '#ui/table'
import { ticked } from '#ui/tickRow'
import { checklistText } from '../pieces'
import type { PositionAttribute } from '../units/units.server'
import { approverCards } from './approverCard'
import type { Shown } from './draft'
import type { PositionTransfer, Start } from './transfer'
import type { MasterData } from './transfer.server'

/**
 * A department "Sales" with code 12 becomes "Sales (12)"; other attributes show the label alone.
 * Without a unit the result is undefined, which the facts list shows as "-".
 */
const withCode = ({ name, unit, unitCode }: PositionAttribute) =>
  unit && unitCode && ['Department', 'Branch'].includes(name) ? `${unit.label} (${unitCode})` : unit?.label

export function holderSection({ transferred }: PositionTransfer, { holder, master }: Start) {
  const { name, employeephoto, email, connumber } = holder
  // Pairs of name and text, in the order in which the server sends the attributes.
  const attributes = master.positionAttributes.map(one => [one.name, withCode(one)])
  return html`<div>
    <div class="item px-0 pt-0">
      ${avatar(name, employeephoto)}
      <span><b>${name}</b><small>${dotted(transferred.employeeCode, transferred.positionCode)}</small></span>
    </div>
    ${facts({ Email: email, Phone: connumber }, { missing: '-', isInPairs: true })}
    ${attributes.length ? fold(t('Current position'), facts(attributes, { missing: '-', isInPairs: true })) : nothing}
  </div>`
}

/** Reason, letter, dates and files. */
export function orderSection(transfer: PositionTransfer, { holder }: Start, shown: Shown) {
  const { form, action } = transfer
  const { rules, bounds } = shown
  // The server sends a number of days ago: 30 gives the day 30 days before today, and 0 gives
  // today. That is why the test is for undefined and not for a falsy value.
  const orderDate = holder.officeOrderDate === undefined ? '' : addDays(today(), -holder.officeOrderDate)
  // Those of another action are no choice.
  const { transferReason = [], letters = [] } = (!action.isLoading && action.value) || {}
  // The values after each spread replace the raw ones from the draft: a single offered reason
  // appears selected, and an untouched effective date shows its default. The reason field is
  // absent only when the list is known to be empty; while the reasons load it stands there without
  // choices. The end date starts at the effective date, matching the check in transferFaults.
  return html`
    ${
      rules.reasonField
        ? select({
            label: t(rules.reasonField.label),
            empty: t('Select'),
            choices: transferReason.map(({ id, name }) => ({ value: id, label: name })),
            ...form.bind('reasonId'),
            value: rules.reason?.id,
          })
        : nothing
    }
    ${
      shown.hasLetters
        ? select({
            label: t(rules.letterField.label),
            empty: t('Select'),
            choices: letters.map(({ letterId, letterName }) => ({
              value: letterId,
              label: letterName,
            })),
            ...form.bind('letterId'),
            value: shown.letterId,
          })
        : nothing
    }
    ${field({
      label: t('Effective date'),
      type: 'date',
      ...form.bind('effectiveDate'),
      value: shown.effectiveDate,
      min: bounds.min,
      max: bounds.max,
      isReadonly: bounds.isFixed,
      onInput: transfer.dataPicker,
    })}
    ${
      rules.isDeputation
        ? field({
            label: t('End date'),
            type: 'date',
            ...form.bind('endDate'),
            value: shown.endDate,
            min: shown.effectiveDate,
          })
        : nothing
    }
    ${orderDate ? facts({ 'Office order date': dayText(orderDate) }) : nothing}
    <div role="group" aria-label=${t(rules.attachmentField.label)}>
      <p class="small mb-1 ${rules.attachmentField.isRequired ? 'is-required' : ''}">${t(rules.attachmentField.label)}</p>
      ${transfer.files.show(form.mark('files'))}
    </div>`
}

/**
 * Drawn only when the action's details bring at least one entry, so there is no empty fold while
 * they load.
 */
export const checklistSection = ({ form, action }: PositionTransfer) =>
  action.value?.checklist.length
    ? fold(
        t('Checklist Action'),
        action.value.checklist.map(({ id, checklistName }) =>
          tick({
            label: checklistText(checklistName),
            isOn: form.values.checklist.includes(id),
            // The list is read again at the moment of the click, so ticks made since the last
            // drawing are kept.
            onChange: isOn => form.set({ checklist: ticked(form.values.checklist, id, isOn) }),
          }),
        ),
      )
    : nothing

/**
 * The button works only while the box is ticked. A ticked box without a saved salary is a fault in
 * transferFaults, and its text appears here under the box. The amount shows once a revised salary
 * is staged.
 */
export const salarySection = (transfer: PositionTransfer, { isSalChecked, salary }: Shown) => html`
  <div>
    <div class="d-flex flex-wrap align-items-center justify-content-between column-gap-2">
      ${tick({ label: t('Salary change'), isOn: isSalChecked, onChange: transfer.onClickSalCheck })}
      <button class="btn btn-light btn-sm" type="button" ?disabled=${!isSalChecked} @click=${transfer.onClickSalaryChange}>
        ${t('Revise salary')}
      </button>
    </div>
    ${faultText(transfer.form.error('salary'))}
  </div>
  ${salary ? html`<p class="box justify-content-between">${t('Revised annual CTC')}<b>${money(salary.ctc)}</b></p>` : nothing}`

/**
 * The approvers of the target come from a read of their own and the others with the action's
 * details, so the target's group alone has a loading row and a failure line. The payroll group
 * checks the rule besides the value, because underAction leaves currentOrgVal in the draft when
 * the action type changes.
 */
export const approversSection = (
  { targetApprovers, action: { value: action } }: PositionTransfer,
  shown: Shown,
) => html`<div>
  ${approverCards(t('Approvers of the present position'), action?.presentApprovers)}
  ${
    targetApprovers.isLoading
      ? fold(t('Approvers of the target position'), loadingRows(1))
      : approverCards(t('Approvers of the target position'), targetApprovers.value)
  }
  ${failedLine(targetApprovers, t('The approvers of the target position did not load'))}
  ${
    shown.rules.payrollOrg && shown.currentOrgVal === '2'
      ? approverCards(t('Approvers of the payroll organisation'), action?.payrollApprovers)
      : nothing
  }
  ${approverCards(t('Final authority'), action?.finalApprovers)}
</div>`

/** What the servers' codes stand for. */
const moduleName = (code: string) =>
  ({ LMS: t('Leave'), TNA: t('Attendance'), CLAIM: t('Claims') })[code.toUpperCase()]

/**
 * A row with code LMS, 2 as employee and 0 as manager reads "Leave", "LMS (2)", "LMS (0)". A code
 * that moduleName doesn't know has no name in the first column but still shows in the other two.
 */
export const pendingSection = ({ pendingTransactions: rows }: MasterData) =>
  rows.length
    ? fold(
        t('Pending transactions'),
        table({
          label: t('Pending transactions'),
          rows,
          columns: [
            { label: '', cell: row => moduleName(row.moduleCode) },
            { label: t('As employee'), cell: row => `${row.moduleCode} (${row.transCountasSelf})` },
            { label: t('As manager'), cell: row => `${row.moduleCode} (${row.transCountasManager})` },
          ],
        }),
      )
    : nothing
