import { live } from 'lit/directives/live.js'
import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { holding } from '#base/plainText'
import { after } from '#base/scope'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import type { FileRule } from '#device/chosenFiles'
import { getDeviceInformation } from '#device/information'
import { backButtonHandler } from '#frame/back'
import { loading } from '#frame/loader'
import { afterNavigation, navigate } from '#frame/pages'
import { alert, confirm, mayDiscard, showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { starRating } from '#ui/stars'
import { Fetched } from '#ui/states'
import { atMost, digits } from '#ui/typing'
import { type FeedbackLog, getAppFeedbackLogs, saveAppFeedback, uploadFeedbackFile } from './feedback.server'
import { rateOurApplication } from './rating'

declare global {
  interface Settings {
    /** The parts of the app about which an issue can be. */
    mobileAppModules: { Name: string }[]
    /** The longest description. */
    characterCount: number
  }
}

const { messageTitle, messages } = textMessages

function emptyDraft(kind: 'Feedback' | 'Issue') {
  const { sqlDate, time } = getDateTime(now(), { sqlDate: true, time: true })
  return {
    kind,
    /** 0 while none is given. */
    rating: kind === 'Issue' ? 1 : 0,
    email: user?.Email ?? '',
    mobile: user?.MobileNo ?? '',
    date: sqlDate,
    time,
    module: '',
    comment: '',
  }
}

type Draft = ReturnType<typeof emptyDraft>

const required = (value: string | number, name: string) =>
  !value && `${t(name)}: ${t('This field is required.')}`

const faultsOf = ({ kind, rating, date, time, module, comment }: Draft) =>
  kind === 'Feedback'
    ? { rating: required(rating, 'Rate the experience') }
    : {
        module: required(module, 'Module name'),
        date: required(date, 'Issue date'),
        time: required(time, 'Issue time'),
        comment: required(comment.trim(), 'Feedback description'),
      }

export const feedbackFiles: FileRule = {
  endings: ['pdf', 'txt', 'doc', 'docx', 'jpg', 'png'],
  most: 5 * 1024 * 1024,
  typeText: () => t('Valid file extensions are pdf, txt, jpeg, doc, docx, jpg & png.'),
}

export default class AppFeedback extends View {
  private form = new Form(this, emptyDraft('Feedback'), faultsOf)
  @state() private searched = ''

  private logs = new Fetched(this, getAppFeedbackLogs)
  private files = new Attachments(this, uploadFeedbackFile, {
    limit: 5,
    label: t('Add attachments'),
    hint: t('Up to 5 MB'),
    takes: feedbackFiles,
  })

  search(text: string) {
    this.searched = text
  }

  cancelSearch() {
    this.searched = ''
  }

  private start(kind: Draft['kind']) {
    this.form.reset()
    this.form.preset(emptyDraft(kind))
    this.files.clear()
  }

  private async changeFeedbackControls(kind: Draft['kind']) {
    const goesOn = this.files.list.length
      ? await confirm({
          title: t(messageTitle.alert),
          message: t('Uploaded files will be discarded are you sure you want to change the tab ?'),
        })
      : await mayDiscard(this)
    if (goesOn) this.start(kind)
    else this.requestUpdate()
  }

  private send = async () => {
    const { version, model } = await getDeviceInformation().finally(loading())
    const { isSaved, data } = await this.form.send(
      ({ kind, rating, email, mobile, date, time, module, comment }) =>
        saveAppFeedback({
          flag: kind,
          userRating: String(rating),
          emailId: email,
          ...(kind === 'Issue' && {
            phoneNumber: mobile,
            issueDate: getDateTime(date, { date: true }).date,
            issueTime: time,
            modulename: module,
            attachments: this.files.data,
          }),
          comment,
          applicationVersion: settings.application_version,
          osVersion: version,
          mobileModel: model,
        }),
    )
    if (isSaved) this.start(this.form.values.kind)
    await alert({
      title: t(isSaved ? messageTitle.thanks : messageTitle.error),
      message: t(isSaved ? messages.feedSuccess : messages.feedFail),
      icon: icon('star'),
    })
    if (isSaved && this.isConnected) {
      navigate('settings')
      await afterNavigation()
    }
    // Not before: the prompt would replace the thanks, and end with this page, whose successor may be slow to come.
    if ((data?.userRating ?? 0) >= 4) after(2000, rateOurApplication)
  }

  private async cancel() {
    if (!(await mayDiscard(this))) return
    this.start(this.form.values.kind)
    backButtonHandler()
  }

  override render() {
    const { kind } = this.form.values
    return html`
      <main class="app-main">
        <form class="form" id="app_feedback" novalidate @submit=${submitting(this.send)}>
          <p>
            ${
              kind === 'Issue'
                ? t(
                    'Report bugs everytime you encounter problems to help us solve them faster and also feel free to tell suggestions.',
                  )
                : `${t('This form is regarding the application feedback.')} ${t('To send a picture, choose “Issue / Suggestion”.')}`
            }
          </p>
          <div class="d-flex gap-4" role="radiogroup" aria-label=${t('Type')}>
            ${this.kindChoice('Feedback', t('Feedback'))} ${this.kindChoice('Issue', t('Issue / Suggestion'))}
          </div>
          ${kind === 'Feedback' ? starRating({ label: t('Rate the experience'), ...this.form.bind('rating') }) : this.issueFields()} ${this.description()}
          ${field({
            label: t('Email Id'),
            type: 'email',
            maxLength: 50,
            ...this.form.bind('email'),
          })}
          ${kind === 'Issue' ? this.issueContact() : nothing}
        </form>
        ${this.previous()}
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.cancel}>${t('Cancel')}</button>
        <button class="btn btn-primary flex-fill" form="app_feedback">${t('Send')}</button>
      </section>`
  }

  private kindChoice(kind: Draft['kind'], label: string) {
    return html`<label class="form-check"
      ><input
        class="form-check-input"
        type="radio"
        name="feedback_kind"
        .checked=${live(this.form.values.kind === kind)}
        @change=${() => this.changeFeedbackControls(kind)}
      />${label}</label
    >`
  }

  private issueFields() {
    const modules = settings.mobileAppModules ?? []
    return html`
      ${select({
        label: t('Select the module'),
        empty: t('Select Module'),
        choices: modules.length
          ? modules.map(({ Name }) => ({ value: Name, label: t(Name) }))
          : [{ value: 'none', label: t('None') }],
        ...this.form.bind('module'),
      })}
      <div class="row">
        <div class="col-6">
          ${field({
            label: t('Issue date'),
            type: 'date',
            max: getDateTime(now(), { sqlDate: true }).sqlDate,
            ...this.form.bind('date'),
          })}
        </div>
        <div class="col-6">
          ${field({
            label: t('Issue time'),
            type: 'time',
            ...this.form.bind('time'),
          })}
        </div>
      </div>`
  }

  private description() {
    const { kind, comment } = this.form.values
    const limit = settings.characterCount || 1000
    return html`
      <div>
        ${field({
          label:
            kind === 'Issue' ? t("Describe the issue you've encountered") : t('Describe your experience'),
          type: 'textarea',
          typing: atMost(limit),
          ...this.form.bind('comment'),
        })}
        <small>${t('Characters remaining')} ${limit - comment.length}</small>
      </div>`
  }

  private issueContact() {
    return html`
      ${field({
        label: t('Mobile Number'),
        type: 'tel',
        inputMode: 'numeric',
        maxLength: 10,
        typing: digits,
        ...this.form.bind('mobile'),
      })}
      ${this.files.show()}
      <small>
        ${t('Attachment size limit is 5MB.')} ${t('Maximum of five attachments are allowed.')}
        ${t('Valid file extensions are pdf, txt, jpeg, doc, docx, jpg & png.')}
      </small>`
  }

  private previous() {
    const isFound = holding(this.searched)
    const found = (logs: FeedbackLog[]) =>
      logs.filter(({ time: _, ...log }) => isFound(Object.values(log).join('\n')))
    return html`
      <details class="mt-3" open>
        <summary class="head"><h2>${t('Previous feedback log(s)')}</h2><i class="bi bi-chevron-expand"></i></summary>
        ${this.logs.show(
          logs => html`<div class="list-group">${found(logs).map(log => this.row(log))}</div>`,
          {
            empty: {
              icon: icon('chat-square-text'),
              title: t('No feedback yet'),
              text: t('What you send appears here.'),
            },
          },
        )}
      </details>`
  }

  private row(log: FeedbackLog) {
    const { flag, issueDate, time, userRating, modulename, comment } = log
    const title = flag === 'Issue' ? modulename : `${t('Feedback')}${userRating ? `, ${userRating}/5` : ''}`
    return html`
      <button
        class="list-group-item list-group-item-action"
        @click=${() => showPopup('showFeedbackLogPopup', { log })}
      >
        <span class="icon"
          >${flag === 'Issue' ? html`<i class="bi bi-bug"></i>` : html`<i class="bi bi-star"></i>`}</span
        >
        <span
          ><b>${title}</b
          ><small class="text-truncate"
            >${time ? dayText(time) : issueDate}${comment ? ` · ${comment}` : ''}</small
          ></span
        >
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
