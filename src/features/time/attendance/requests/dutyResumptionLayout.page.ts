import { validateImgPdfXLSFile } from '#device/files'
import { backButtonHandler } from '#frame/pages'
import { alert, confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import { getEmployeeCode } from '#session/identity'
import { Attachments } from '#ui/attachments'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Fetched } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import { attendanceChanged } from '../store'
import {
  type DutyResumption,
  getDutyResumptionByUserRequest,
  rejectDutyResumption,
  submitDutyResumptionForm,
} from './requests.server'

declare global {
  interface Pages {
    dutyResumptionLayout: DutyResumptionLayout
  }
}

interface Options {
  /** The form that waits for the user, or that was sent; else the one after the latest leave. */
  requestId?: string
}

const { messageTitle } = textMessages

/** Tells of the return to duty after a leave. */
export default class DutyResumptionLayout extends View<Options> {
  @state() private reason = ''

  private form = new Fetched(this, async () => {
    const { Table1 } = await getDutyResumptionByUserRequest(this.options.requestId)
    this.reason = Table1[0]?.Reason ?? ''
    return Table1
  })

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
      accept: '.jpg,.jpeg,.png,.pdf,.doc,.docx,.xls,.xlsx',
      check: validateImgPdfXLSFile,
      nameOf: ({ fileName }) => fileName,
      hint: t('Photo or document'),
    },
  )

  private submit = async (event: Event) => {
    event.preventDefault()
    const [form] = this.form.value ?? []
    if (!form) return
    if (!this.reason)
      return void alert({
        title: t(messageTitle.alert),
        message: 'Please Enter Reason for Early / Late Resumption',
      })
    const Attachments = this.files.list.map(({ data }) => data)
    await submitDutyResumptionForm({ RequestID: form.RequestID, Remarks: this.reason, Attachments })
    attendanceChanged()
    await alert({ title: t(messageTitle.success), message: 'Duty resumption form applied successfully' })
    this.signal.throwIfAborted()
    backButtonHandler()
  }

  private async reject({ RequestID }: DutyResumption) {
    const title = t('Are you sure you want to reject the request?')
    if (!(await confirm({ title, btnText: t('Reject'), isDanger: true }))) return
    await rejectDutyResumption(RequestID)
    attendanceChanged()
    toastrMessage({ type: 'success', message: t('Rejected') })
    this.signal.throwIfAborted()
    backButtonHandler()
  }

  override render() {
    const [form] = this.form.value ?? []
    return html`
      <main class="app-main">
        ${this.form.show(([form]) => this.fields(form!), {
          empty: {
            icon: html`<i class="bi bi-briefcase"></i>`,
            title: t('No return to report'),
            text: t('After a leave, the form for your return to duty appears here.'),
          },
        })}
      </main>
      ${
        form?.IsOpen
          ? html`<section class="app-actions">
              <div class="d-flex gap-2">
                ${
                  this.options.requestId
                    ? html`<button class="btn btn-light flex-fill" @click=${() => this.reject(form)}>${t('Reject')}</button>`
                    : nothing
                }
                <button class="btn btn-primary flex-fill" form="dutyResumption">${t('Submit')}</button>
              </div>
            </section>`
          : nothing
      }`
  }

  private fields(form: DutyResumption) {
    return html`
      <form class="form" id="dutyResumption" novalidate @submit=${this.submit}>
        <section class="card">
          <div class="card-body">
            ${facts({ Leave: form.LeaveType, From: form.FromDate, To: form.ToDate }, { missing: '–', isInPairs: true })}
          </div>
        </section>
        ${field({
          id: 'dutyResumptionRemarks',
          label: t('Reason for Early / Late Resumption'),
          type: 'textarea',
          value: this.reason,
          isReadonly: !form.IsOpen,
          onInput: reason => {
            this.reason = reason
          },
        })}
        ${
          form.FileName
            ? attachmentLink(form.FileName, {
                DocumentOf: 'LeaveManagementSystem\\tempfiles',
                LeaveSubTypeID: form.LeaveSubTypeID,
                LoggedInEmpCode: getEmployeeCode(),
              })
            : nothing
        }
        ${form.IsOpen ? this.files.show() : nothing}
      </form>`
  }
}
