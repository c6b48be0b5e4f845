/*
 * Lets the employee who is called acknowledge the call, reply to it or ask for more time. The
 * details are fetched first and fill the form with one reply for each irregularity; the answering
 * helper then decides which fields and buttons to show and calls back into this popup for each
 * step. Acknowledging keeps the popup open and updates its status in place, while a sent reply
 * closes it with true.
 */
import { textMessages } from '#base/texts'
import { html, t, View } from '#frame/view'
import { countedText, textFault } from '#ui/countedText'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import { isAcknowledged, replyRule, StaffAnswering } from '../answering'
import { type Keyed, rowBinder, rowFaults, withKey } from '../boundRows'
import { CaseFile } from '../caseFile'
import { callBody } from './callBody'
import {
  type CallKey,
  type CallPoint,
  downloadCallForExpPrint,
  getCallForExplanationDetails,
  submitCallExtensionRequest,
  submitCallReply,
  updateAcknowledgeRequest,
} from './calls.server'

/** The employee's side of a call. */
export default class ExplanationPopup extends View<{ row: CallKey; onAcknowledged: () => unknown }, boolean> {
  private file = new CaseFile(this)

  /**
   * The faults are given row by row, so each message stands at the reply it belongs to.
   */
  private form = new Form(this, { replies: [] as (CallPoint & Keyed)[] }, ({ replies }) =>
    rowFaults(replies, ({ text }) => ({ text: textFault(text, replyRule) })),
  )

  private details = new Fetched(this, () => getCallForExplanationDetails(this.options.row), {
    onAnswer: ({ irregularities }) => {
      // Replies keep the id of their irregularity, which ties each text to its point when it is
      // sent; a reply already stored becomes the starting text.
      const points = irregularities.map(({ id, reply }) => ({ id, text: reply }))
      // A call that names none is answered as a whole.
      this.form.reset({ replies: (points.length ? points : [{ id: 0, text: '' }]).map(withKey) })
    },
  })

  private answering = new StaffAnswering(this, {
    request: () => this.details.value,
    acknowledge: async () => {
      // Declining ends here with nothing sent. If the request throws, the status below stays as it
      // was and the reply remains closed.
      if (!(await isAcknowledged('Are you sure you want to acknowledge this explanation call?'))) return
      await updateAcknowledgeRequest(this.requestNo)
      const status = 'Acknowledged'
      // Assigns only where details have been loaded, and replaces just the status, so the rest
      // needs no second fetch.
      this.details.value &&= { ...this.details.value, status }
      // Where the details have no status, the row's one is used.
      this.options = { ...this.options, row: { ...this.options.row, status } }
      // Tells the list behind to catch up, since this popup does not close and so gives no result
      // yet.
      this.options.onAcknowledged()
    },
    reply: async () => {
      if (!this.form.check() || !(await isConfirmed('Are you sure you want to submit this reply?'))) return
      await this.form.send(({ replies }) => submitCallReply(this.requestNo, replies, this.file.sent))
      this.close(true)
    },
    // An attached file counts as a reply even without any text, so that asking for an extension
    // cannot drop it unnoticed.
    hasReply: () => this.form.isUnsent || this.file.list.length > 0,
    extend: extension => submitCallExtensionRequest(this.requestNo, extension),
  })

  private get requestNo() {
    return this.options.row.requestNo
  }

  private replyFields = () => {
    // A function and not a fixed list, so that the binder reads the rows as they are at the time
    // of a change.
    const replies = () => this.form.values.replies
    const bind = rowBinder(this.form, replies, changed => this.form.set({ replies: changed }))
    return html`
      ${replies().map((reply, index) =>
        countedText(replyRule, {
          label: reply.id ? `${t('Reply to irregularity')} ${index + 1}` : t('Your reply'),
          ...bind(reply, 'text'),
        }),
      )}
      ${this.file.show()}`
  }

  override render() {
    // The fields are passed on as a function, so they are built only when the answering helper
    // calls for them.
    const { answering, requestNo } = this
    return sheet(this, {
      title: t(textMessages.messages.callForExplanationTitle),
      body: html`<div class="form">
        ${this.details.show(
          call =>
            html`${callBody(requestNo, call, 'Extension explanation')} ${answering.show(this.replyFields)}`,
        )}
      </div>`,
      foot: buttonRow(
        button('Print', () => downloadCallForExpPrint(requestNo)),
        ...answering.buttons(),
      ),
    })
  }
}
