/*
 * Shows the form for the return to duty after a leave, takes a reason and files, and sends or
 * rejects it. The first fetched row drives the page: it fills the leave's details and the stored
 * reason, and its IsOpen decides whether anything can still be changed or sent. Submitting and
 * rejecting both wait for the server, announce the change in attendance, and only then go back.
 * Before that step the page's signal is checked, so nothing navigates once it is aborted.
 */
import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { photosAndDocuments } from '#device/chosenFiles'
import { backButtonHandler } from '#frame/back'
import { dropEntered } from '#frame/entered'
import { alert, confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import { Attachments } from '#ui/attachments'
import { toldDay } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { Fetched } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import { attendanceChanged } from '../store'
import {
  type DutyResumption,
  getDutyResumptionByUserRequest,
  rejectDutyResumption,
  submitDutyResumptionForm,
} from './requests.server'

interface Options {
  /** The form that waits for the user, or that was sent; else the one after the latest leave. */
  requestId?: string
}

const { messageTitle } = textMessages

/** Tells of the return to duty after a leave. */
export default class DutyResumptionLayout extends View<Options> {
  /**
   * The callback touches this.form only when an answer arrives, which is why this field may stand
   * above the form's own. With an empty list there is no first row, and the reason is reset to
   * undefined.
   */
  private resumption = new Fetched(
    this,
    async () => (await getDutyResumptionByUserRequest(this.options.requestId)).Table1,
    { onAnswer: ([form]) => this.form.reset({ reason: form?.Reason }) },
  )

  private form = new Form(this, { reason: '' }, ({ reason }) => ({
    reason: !reason && 'Please Enter Reason for Early / Late Resumption',
  }))

  /**
   * A file is uploaded by itself, apart from the form; submitting sends only the name and address
   * that came back, in the shape that Attachments has there.
   */
  private files = new Attachments(
    this,
    async file => {
      const { name, address } = await uploadImgPdfFile(file, {
        folder: 'LeaveManagementSystem/tempfiles',
        refusalText: 'Error uploading image',
      })
      return { fileName: name, url: address }
    },
    {
      takes: { endings: photosAndDocuments },
      nameOf: ({ fileName }) => fileName,
      hint: t('Photo or document'),
    },
  )

  private submit = async () => {
    const [resumption] = this.resumption.value ?? []
    // Before the answer has come, or when the list is empty, there is no form to send.
    if (!resumption) return
    // The row's own RequestID goes first; where it is empty, the id that the page was opened with
    // takes its place.
    await this.form.send(({ reason }) =>
      submitDutyResumptionForm({
        RequestID: resumption.RequestID || (this.options.requestId ?? ''),
        Remarks: reason,
        Attachments: this.files.data,
      }),
    )
    // Announced before the message is awaited, so the change counts even if the user leaves while
    // that is still open.
    attendanceChanged()
    await alert({ title: t(messageTitle.success), message: t('Duty resumption form applied successfully') })
    this.signal.throwIfAborted()
    backButtonHandler()
  }

  private async reject(RequestID: string) {
    const isMeant = await confirm({
      title: t('Are you sure you want to reject the request?'),
      message: t('You cannot explain your return after that.'),
      btnText: t('Reject'),
      isDanger: true,
    })
    if (!isMeant) return
    await rejectDutyResumption(RequestID)
    attendanceChanged()
    toastrMessage({ type: 'success', message: t('Rejected') })
    this.signal.throwIfAborted()
    dropEntered(this)
    backButtonHandler()
  }

  override render() {
    const { requestId } = this.options
    // Rejecting needs the requestId of the options, so a form found by the employee's code can
    // only be submitted. The submit button stands outside the form and reaches it through the id
    // "dutyResumption".
    return html`
      <main class="app-main">
        ${this.resumption.show(([resumption]) => this.fields(resumption!), {
          empty: {
            icon: html`<i class="bi bi-briefcase"></i>`,
            title: t('No return to report'),
            text: t('After a leave, the form for your return to duty appears here.'),
          },
        })}
      </main>
      ${
        this.resumption.value?.[0]?.IsOpen
          ? html`<section class="app-actions">
              <div class="d-flex gap-2">
                ${
                  requestId
                    ? html`<button class="btn btn-light flex-fill" @click=${() => this.reject(requestId)}>${t('Reject')}</button>`
                    : nothing
                }
                <button class="btn btn-primary flex-fill" form="dutyResumption">${t('Submit')}</button>
              </div>
            </section>`
          : nothing
      }`
  }

  /**
   * A closed form keeps its reason as read-only text and its stored file as a link, but takes no
   * new files.
   */
  private fields({ IsOpen, FileName, ...leave }: DutyResumption) {
    return html`
      <form class="form" id="dutyResumption" novalidate @submit=${submitting(this.submit)}>
        <section class="card">
          <div class="card-body">
            ${facts({ Leave: leave.LeaveType, From: toldDay(leave.FromDate), To: toldDay(leave.ToDate) }, { missing: '–', isInPairs: true })}
          </div>
        </section>
        ${field({
          label: t('Reason for Early / Late Resumption'),
          type: 'textarea',
          isReadonly: !IsOpen,
          ...this.form.bind('reason'),
        })}
        ${
          FileName
            ? attachmentLink(FileName, {
                DocumentOf: 'LeaveManagementSystem\\tempfiles',
                LeaveSubTypeID: leave.LeaveSubTypeID,
                LoggedInEmpCode: getEmployeeCode(),
              })
            : nothing
        }
        ${IsOpen ? this.files.show() : nothing}
      </form>`
  }
}
