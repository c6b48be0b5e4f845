/*
 * Edits one submission: its online text and its files. The details and the assignment come from
 * learningState and fill the form and the attachments at the start. A new file is uploaded at once
 * and held in fileBuffer until a save claims it; removing it or closing the page before that
 * deletes it from the server. Saving checks the text, asks the learner, sends text and file ids
 * together, and then goes back.
 */
import { oneAtATime } from '#base/oneAtATime'
import { loading } from '#frame/loader'
import { html, nothing, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { lmsToast } from '../alerts'
import { LearningPage } from '../learningPage'
import { learningState } from '../learningState'
import {
  type AssignmentDetails,
  deleteFile,
  type SubmittedFile,
  saveAssignment,
  uploadAssignmentFile,
} from './assignments.server'
import { onlineTextFault, saveQuestion, submittable } from './rules'
import { askYesOrNo, lastTeacherComment, submittedFile } from './submission'

/** Where the learner writes her answer to an assignment and attaches a file. */
export default class LmsAddEditAssignment extends LearningPage<AssignmentDetails> {
  protected readonly given = learningState().currentAssignment
  private readonly assignment = learningState().selectedAssignmentModel!
  /** Uploaded here, and not saved yet. */
  private fileBuffer?: SubmittedFile

  /**
   * The text is checked only where the assignment takes online text; otherwise a hidden field
   * could block the save.
   */
  private form = new Form(
    this,
    { onlinetext: this.given?.ongoingAssignment.onlinetext ?? '' },
    ({ onlinetext }) => ({ onlinetext: this.handed.onlinetext_enabled && onlineTextFault(onlinetext) }),
    { loss: () => 'Are you sure that you want to go back without saving the data ?', isEager: true },
  )

  private files = new Attachments(this, file => this.upload(file), {
    takes: submittable,
    hint: t('PDF, Office or text, up to 5 MB'),
    photo: false,
    // Answers true even when the deletion fails, since dropUpload swallows the failure, so the
    // file can be taken off the form in any case.
    mayRemove: () => this.dropUpload().then(() => true),
  })

  override init() {
    if (!this.given) return
    this.files.set(this.given.ongoingAssignment.file_url.map(submittedFile))
  }

  /**
   * After a save has been sent fileBuffer is empty, so this deletes nothing then.
   */
  override onClose() {
    this.dropUpload()
  }

  private async upload(file: File) {
    this.fileBuffer = await uploadAssignmentFile(this.assignment.id, file)
    return this.fileBuffer
  }

  /** A file that stays behind on the server harms nobody, so a failure holds nobody up. */
  private async dropUpload() {
    const file = this.fileBuffer
    // Emptied before the request goes out, so that a second call during the wait, such as from
    // onClose, doesn't delete the file twice.
    this.fileBuffer = undefined
    if (file)
      await deleteFile(file)
        .catch(() => {})
        .finally(loading())
  }

  private leave() {
    // These details date from before the save.
    learningState().currentAssignment = undefined
    this.leaveFor('back')
  }

  private save = oneAtATime(async () => {
    const { id, submissiondrafts } = this.assignment
    // The check comes first, so nobody is asked about a text that can't be sent. After a No the
    // upload is still held, and closing the page still deletes it.
    if (!this.form.check() || !(await askYesOrNo(saveQuestion(this.assignment)))) return
    // It may belong to the submission from here on, also where no clear answer comes.
    this.fileBuffer = undefined
    // A file known only by its address has no itemid, so the address goes in its place. Files 12
    // and 15 are sent as "12,15".
    await this.form.send(({ onlinetext }) =>
      saveAssignment({
        assignmentid: id,
        onlinetext: onlinetext.trim(),
        itemids: this.files.data.map(({ itemid, url }) => itemid || url).join(),
      }),
    )
    const message = submissiondrafts ? 'Draft saved successfully.' : 'Assignment submitted successfully.'
    lmsToast(message, 'Assignment', 'success')
    this.leave()
  })

  private onlineText() {
    const { wordlimit } = this.handed
    const left = wordlimit && Math.max(0, wordlimit - this.form.values.onlinetext.length)
    return field({
      label: t('Online text'),
      type: 'textarea',
      // Without a limit, slice gets undefined as its end and keeps the whole text.
      typing: text => text.slice(0, wordlimit),
      note: wordlimit ? `${t('Characters left:')} ${left}` : undefined,
      ...this.form.bind('onlinetext'),
    })
  }

  override render() {
    return html`
      <main class="app-main">
        <section class="card card-body form">
          <h2>${this.assignment.name}</h2>
          ${lastTeacherComment(this.handed.prevSubmittedAssignment)}
          ${this.handed.onlinetext_enabled ? this.onlineText() : nothing} ${this.files.show()}
        </section>
      </main>
      <section class="app-actions"><button class="btn btn-primary w-100" @click=${this.save}>${t('Save')}</button></section>`
  }
}
