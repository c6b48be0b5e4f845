/*
 * Shows one silver jubilee award and takes the answer to it. The people and the award are fetched
 * apart, so either can fail while the other is still shown. StaffAnswering gets the callbacks for
 * acknowledging, replying and extending, while AwardReply holds the reply's form and file. A
 * finished acknowledgement or reply closes the popup with true.
 */
import { mayDiscard } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { getAmountInrFraction } from '#ui/money'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { buttonRow, isConfirmed } from '../../staffButtons'
import { isAcknowledged, StaffAnswering } from '../answering'
import { storedFileRow } from '../caseFile'
import { caseFacts, dateText, heading, inset, passage, personRow, statusLine } from '../caseParts'
import { extensionCard } from '../extensionCard'
import { knownFrom } from '../shownRecord'
import { awardDateOrder } from './awardLists'
import { AwardReply, totals } from './awardReply'
import {
  type AwardPeople,
  type AwardRow,
  getAwardDetails,
  getEmployeeDetails,
  type JubileeAward,
  submitAwardExtension,
  submitAwardReply,
  updateAcknowledgeRequest,
} from './awards.server'
import { gstOf } from './gst'

/**
 * The approver's code comes as empCode, so it is renamed for personRow. The other fields are
 * spread last: one with the same label as a date above would replace it.
 */
const peopleBlock = ({ employee, approver }: AwardPeople, row: AwardRow) => html`
  ${personRow(knownFrom(row, employee))}
  ${caseFacts({
    'Date of joining': dateText(employee.eD_DOJ, awardDateOrder),
    'Award date': dateText(employee.awardDate, awardDateOrder),
    ...employee.others,
  })}
  ${heading('Approver')}
  ${personRow({ ...approver, employeeCode: approver.empCode })}`

/**
 * GST is worked out again from price and slab. A slab of 0 % still shows its line, because an
 * amount of zero is an object and so truthy.
 */
const boughtItem = (item: JubileeAward['items'][number]) =>
  inset(item.itemName || t('Item'), [
    html`<b>${item.itemName || t('Item')}</b>`,
    caseFacts({
      State: item.stateName,
      GSTIN: item.gstin,
      Price: getAmountInrFraction(item.price),
      GST: gstOf(item) && `${getAmountInrFraction(gstOf(item))} (${item.gstSlab} %)`,
    }),
  ])

/** A silver jubilee award: it is acknowledged, and closed with the items that were bought. */
export default class AwardPopup extends View<{ row: AwardRow }, boolean> {
  private people = new Fetched(this, () => getEmployeeDetails(this.options.row.employeeCode))
  private award = new Fetched(this, () => getAwardDetails(this.options.row))
  private reply = new AwardReply(this)

  private answering = new StaffAnswering(this, {
    request: () => this.award.value,
    acknowledge: async () => {
      // Acknowledging closes the popup, so a reply already begun would be lost; that is asked
      // about first.
      if (!(await mayDiscard(this))) return
      if (!(await isAcknowledged('Are you sure you want to acknowledge this request?'))) return
      await updateAcknowledgeRequest(this.requestNo)
      this.close(true)
    },
    reply: async () => {
      const { form, file } = this.reply
      // The check comes before the question, so nobody confirms a reply that has faults.
      if (!form.check() || !(await isConfirmed('Are you sure you want to submit this reply?'))) return
      // The lines come from written, not from the form's values, to carry the items' ids as the
      // server gave them.
      await form.send(({ reply }) => submitAwardReply(this.requestNo, this.reply.written, reply, file.sent))
      this.close(true)
    },
    // A chosen file counts as a reply even when nothing has been typed.
    hasReply: () => this.reply.form.isUnsent || this.reply.file.list.length > 0,
    extend: extension => submitAwardExtension(this.requestNo, extension),
  })

  private get requestNo() {
    return this.options.row.requestNo
  }

  /**
   * Items and their totals appear only once there are some. The reply's form is handed over as a
   * function, not drawn here.
   */
  private request = ({
    status,
    expiryDate,
    extensionRequests,
    items,
    reply,
    attachment,
  }: JubileeAward) => html`
    ${heading('Request')} ${statusLine(status)}
    ${caseFacts({ 'Request No.': this.requestNo, 'Expiry Date': dateText(expiryDate, awardDateOrder) })}
    ${extensionRequests.map(request => extensionCard(request, 'Reason for Extension'))}
    ${items.length ? [heading('Items'), items.map(boughtItem), totals(items)] : nothing}
    ${reply ? passage(t('Reply'), reply) : nothing} ${storedFileRow(attachment)}
    ${this.answering.show(this.reply.show, awardDateOrder)}`

  override render() {
    const { people } = this
    return sheet(this, {
      title: t('Silver jubilee award'),
      body: html`<div class="form">
        ${people.error ? failedLine(people, t("The employee's details did not load")) : people.show(all => peopleBlock(all, this.options.row))}
        ${this.award.show(this.request)}
      </div>`,
      foot: buttonRow(...this.answering.buttons()),
    })
  }
}
