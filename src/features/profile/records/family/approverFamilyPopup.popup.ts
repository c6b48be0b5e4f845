/*
 * Draws a sheet with the approvers of a change. Its rows come from two sources, a list of
 * approvers and a single one given by name or code; if both are there, the single one comes last.
 * Contact details are deciphered only while a row is drawn, and unreadable ones come out empty
 * instead of breaking the sheet.
 */
import { joinNames } from '#base/lines'
import { html, t, View } from '#frame/view'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { ApproverRow } from '../../profile.server'
import { decipher } from '../cipher'

const row = (approver: ApproverRow) => html`<li class="list-group-item px-0">
  ${avatar(joinNames(approver.firstName, approver.lastName), approver.employeePhoto)}
  <span>
    <b>${approver.firstName}</b>
    <small>${approver.approverEmpcode} · ${t('Approver')}- ${approver.approverlevel}</small>
    <small>${mailText(decipher(approver.officialEmail))}</small>
    <small>${decipher(approver.mobileNo)}</small>
  </span>
</li>`

/** The approvers by level, or a single one. */
interface Options {
  approverData?: ApproverRow[]
  ApproverName?: string
  ApproverCode?: string
  ApproverImg?: string
}

/**
 * The single approver comes without contact details or a level, so this row has just a picture,
 * name and code.
 */
const singleRow = ({
  ApproverName,
  ApproverCode,
  ApproverImg,
}: Options) => html`<li class="list-group-item px-0">
  ${avatar(ApproverName, ApproverImg)}
  <span><b>${ApproverName}</b><small>${ApproverCode}</small></span>
</li>`

/** Who decides on a change, and how to reach them. */
export default class ApproverFamilyPopup extends View<Options> {
  override render() {
    const { approverData = [], ApproverName, ApproverCode } = this.options
    // Entries with neither code nor first name are dropped. A list of nothing else then leads to
    // the empty state, not to blank rows.
    const rows = approverData.filter(one => one.approverEmpcode || one.firstName).map(row)
    if (ApproverName || ApproverCode) rows.push(singleRow(this.options))
    return sheet(this, {
      title: t('Approver'),
      body: rows.length
        ? html`<ul class="list-group">${rows}</ul>`
        : emptyState({ title: t('These changes need no approval') }),
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Okay')}</button>`,
    })
  }
}
