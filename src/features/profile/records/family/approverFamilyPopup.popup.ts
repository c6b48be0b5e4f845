import { html, t, View } from '#frame/view'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { ApproverRow } from '../../profile.server'
import { decipher } from '../cipher'

declare global {
  interface Popups {
    approverFamilyPopup: ApproverFamilyPopup
  }
}

const row = (approver: ApproverRow) => html`<li class="list-group-item px-0">
  ${avatar(`${approver.firstName} ${approver.lastName}`, approver.employeePhoto)}
  <span>
    <b>${approver.firstName}</b>
    <small>${approver.approverEmpcode} · ${t('Approver')}- ${approver.approverlevel}</small>
    <small class="text-break">${decipher(approver.officialEmail)}</small>
    <small>${decipher(approver.mobileNo)}</small>
  </span>
</li>`

/** Who decides on a change, and how to reach them. */
export default class ApproverFamilyPopup extends View<{ approverData: ApproverRow[] }> {
  override render() {
    const approvers = this.options.approverData.filter(one => one.approverEmpcode || one.firstName)
    return sheet(this, {
      title: t('Approver'),
      body: approvers.length
        ? html`<ul class="list-group">${approvers.map(row)}</ul>`
        : emptyState({ title: t('Nobody has to approve these changes') }),
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Okay')}</button>`,
    })
  }
}
