import { live } from 'lit/directives/live.js'
import { getDeviceInformation } from '#device/information'
import { getDateTime } from '#frame/dates'
import { backButtonHandler, navigate } from '#frame/pages'
import { alert, confirm, showPopup } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { now } from '#server/clock'
import { after } from '#session/scope'
import { settings } from '#session/settings'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import { type Attachment, Attachments } from '#ui/attachments'
import { field, select } from '#ui/field'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { type FeedbackLog, getAppFeedbackLogs, saveAppFeedback, uploadFeedbackFile } from './feedback.server'
import { rateOurApplication } from './rating'

declare global {
  interface Pages {
    AppFeedbackLayout: AppFeedback
  }
  interface SessionVars {
    /** What was typed and not sent yet. */
    feedbackDraft: Draft
  }
  interface Settings {
    /** The parts of the app about which an issue can be. */
    mobileAppModules: { Name: string }[]
    /** The longest description. */
    characterCount: number
  }
}

interface Draft {
  kind: 'Feedback' | 'Issue'
  starRating: string
  email: string
  mobile: string
  /** YYYY-MM-DD */
  date: string
  /** HH:MM */
  time: string
  module: string
  comment: string
  files: Attachment<string>[]
}

const { messageTitle, messages } = textMessages

function emptyDraft(kind: Draft['kind']): Draft {
  const { sqlDate, time } = getDateTime(now(), { sqlDate: true, time: true })
  return {
    kind,
    starRating: kind === 'Issue' ? '1' : '',
    email: user?.Email ?? '',
    mobile: user?.MobileNo ?? '',
    date: sqlDate,
    time,
    module: '',
    comment: '',
    files: [],
  }
}

/** What is wrong with a file to attach. */
export function faultOf({ name, size }: Pick<File, 'name' | 'size'>) {
  if (size > 5 * 1024 * 1024) return messages.file_size_5mb
  if (!/\.(pdf|txt|jpe?g|docx?|png)$/i.test(name))
    return 'Valid file extensions are pdf, txt, jpeg, doc, docx, jpg & png.'
}

export default class AppFeedback extends View {
  @state() private draft = sessionVars.feedbackDraft ?? emptyDraft('Feedback')
  /** The first thing that is missing. */
  @state() private missing?: string
  @state() private searched = ''

  private logs = new Fetched(this, getAppFeedbackLogs)
  private files = new Attachments(this, uploadFeedbackFile, {
    limit: 5,
    label: t('Add attachments'),
    hint: t('Up to 5 MB'),
    accept: '.pdf,.txt,.jpeg,.jpg,.png,.doc,.docx',
    check: faultOf,
  })

  override connectedCallback() {
    super.connectedCallback()
    this.files.list = this.draft.files
  }

  /** What was begun is still there when the user comes back, but not for the next one. */
  override onClose() {
    if (user && (sessionVars.feedbackDraft || this.files.list.length))
      sessionVars.feedbackDraft = { ...this.draft, files: this.files.list }
  }

  search(text: string) {
    this.searched = text.toLowerCase()
  }

  cancelSearch() {
    this.searched = ''
  }

  private start(kind: Draft['kind']) {
    this.missing = undefined
    this.draft = emptyDraft(kind)
    this.files.clear()
    sessionVars.feedbackDraft = undefined
  }

  private set(change: Partial<Draft>) {
    this.missing = undefined
    this.draft = { ...this.draft, ...change }
    sessionVars.feedbackDraft = this.draft
  }

  private async changeFeedbackControls(kind: Draft['kind']) {
    const goesOn =
      !this.files.list.length ||
      (await confirm({
        title: t(messageTitle.alert),
        message: t('Uploaded files will be discarded are you sure you want to change the tab ?'),
      }))
    if (goesOn) this.start(kind)
    else this.requestUpdate()
  }

  private findMissing() {
    const { kind, starRating, date, time, module, comment } = this.draft
    const needed: [value: string, name: string][] =
      kind === 'Feedback'
        ? [[starRating, 'Rate the experience']]
        : [
            [date, 'Issue date'],
            [time, 'Issue time'],
            [module, 'Module name'],
            [comment.trim(), 'Feedback description'],
          ]
    return needed.find(([value]) => !value)?.[1]
  }

  private async send(event: Event) {
    event.preventDefault()
    this.missing = this.findMissing()
    if (this.missing) {
      await this.updateComplete
      this.querySelector<HTMLElement>('.is-invalid')?.focus()
      return
    }
    const { kind, starRating, email, mobile, date, time, module, comment } = this.draft
    const { version, model } = await getDeviceInformation()
    const { code, data } = await saveAppFeedback({
      flag: kind,
      userRating: starRating,
      emailId: email,
      ...(kind === 'Issue' && {
        phoneNumber: mobile,
        issueDate: getDateTime(date, { date: true }).date,
        issueTime: time,
        modulename: module,
        attachments: this.files.list.map(({ data }) => data),
      }),
      comment,
      applicationVersion: settings.application_version,
      osVersion: version,
      mobileModel: model,
    })
    if (code) this.start(kind)
    await alert({
      title: t(code ? messageTitle.thanks : messageTitle.error),
      message: t(code ? messages.feedSuccess : messages.feedFail),
      icon: icon('star'),
    })
    navigate('settings')
    // Not before: the prompt would replace the thanks, and end with this page.
    if ((data?.userRating ?? 0) >= 4) after(2000, rateOurApplication)
  }

  private cancel() {
    this.start(this.draft.kind)
    backButtonHandler()
  }

  /** Entries are known by their date alone. */
  private showFeedbackLogDetail(issueDate: string) {
    const log = this.logs.value?.find(log => log.issueDate === issueDate)
    if (issueDate && log) showPopup('showFeedbackLogPopup', { log })
  }

  override render() {
    const { kind } = this.draft
    return html`
      <main class="app-main">
        <form class="form" id="app_feedback" novalidate @submit=${this.send}>
          <p>
            ${
              kind === 'Issue'
                ? t(
                    'Report bugs everytime you encounter problems to help us solve them faster and also feel free to tell suggestions.',
                  )
                : t('This form is regarding the application feedback.')
            }
          </p>
          <div class="d-flex gap-4" role="radiogroup" aria-label=${t('Type')}>
            ${this.kindChoice('Feedback', t('Feedback'))} ${this.kindChoice('Issue', t('Issue / Suggestion'))}
          </div>
          ${kind === 'Feedback' ? this.stars() : this.issueFields()} ${this.description()}
          ${field({
            id: 'feedback_email',
            label: t('Email Id'),
            type: 'email',
            value: this.draft.email,
            maxLength: 50,
            onInput: email => this.set({ email }),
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
        .checked=${live(this.draft.kind === kind)}
        @change=${() => this.changeFeedbackControls(kind)}
      />${label}</label
    >`
  }

  private error(name: string) {
    return this.missing === name ? `${t(name)}: ${t('This field is required.')}` : undefined
  }

  private stars() {
    const error = this.error('Rate the experience')
    const chosen = Number(this.draft.starRating)
    return html`
      <div class="box flex-wrap justify-content-between py-2" role="group" aria-label=${t('Rate the experience')}>
        <span>${t('Rate the experience')}</span>
        <span class="d-flex">
          ${[1, 2, 3, 4, 5].map(
            star => html`<button
              class="btn btn-icon text-primary ${error ? 'is-invalid' : ''}"
              type="button"
              title="${star} ${t('out of 5 stars')}"
              aria-label="${star} ${t('out of 5 stars')}"
              aria-pressed=${star === chosen}
              @click=${() => this.set({ starRating: String(star) })}
            >
              ${star <= chosen ? html`<i class="bi bi-star-fill"></i>` : html`<i class="bi bi-star"></i>`}
            </button>`,
          )}
        </span>
        ${error ? html`<p class="text-danger-emphasis small w-100" role="alert">${error}</p>` : nothing}
      </div>`
  }

  private issueFields() {
    const { date, time, module } = this.draft
    const modules = settings.mobileAppModules ?? []
    return html`
      ${select({
        id: 'feedback_module',
        label: t('Select the module'),
        value: module,
        empty: t('Select Module'),
        choices: modules.length
          ? modules.map(({ Name }) => ({ value: Name, label: t(Name) }))
          : [{ value: 'none', label: t('None') }],
        error: this.error('Module name'),
        isRequired: true,
        onChange: module => this.set({ module }),
      })}
      <div class="row">
        <div class="col-6">
          ${field({
            id: 'feedback_date',
            label: t('Issue date'),
            type: 'date',
            value: date,
            max: getDateTime(now(), { sqlDate: true }).sqlDate,
            error: this.error('Issue date'),
            isRequired: true,
            onInput: date => this.set({ date }),
          })}
        </div>
        <div class="col-6">
          ${field({
            id: 'feedback_time',
            label: t('Issue time'),
            type: 'time',
            value: time,
            error: this.error('Issue time'),
            isRequired: true,
            onInput: time => this.set({ time }),
          })}
        </div>
      </div>`
  }

  private description() {
    const { kind, comment } = this.draft
    const limit = settings.characterCount || 1000
    return html`
      <div>
        ${field({
          id: 'feedback_comment',
          label:
            kind === 'Issue' ? t("Describe the issue you've encountered") : t('Describe your experience'),
          type: 'textarea',
          value: comment,
          maxLength: limit,
          error: this.error('Feedback description'),
          isRequired: kind === 'Issue',
          onInput: comment => this.set({ comment: comment.slice(0, limit) }),
        })}
        <small>${t('Characters remaining')} ${limit - comment.length}</small>
      </div>`
  }

  private issueContact() {
    return html`
      ${field({
        id: 'feedback_mobile',
        label: t('Mobile Number'),
        type: 'tel',
        inputMode: 'numeric',
        value: this.draft.mobile,
        maxLength: 10,
        onInput: mobile => this.set({ mobile: mobile.replace(/\D/g, '') }),
      })}
      ${this.files.show()}
      <small>
        ${t('Attachment size limit is 5MB.')} ${t('Maximum of five attachments are allowed.')}
        ${t('Valid file extensions are pdf, txt, jpeg, doc, docx, jpg & png.')}
      </small>`
  }

  private previous() {
    const isFound = ({ time: _, ...log }: FeedbackLog) =>
      Object.values(log).some(value =>
        String(value ?? '')
          .toLowerCase()
          .includes(this.searched),
      )
    return html`
      <details class="mt-3" open>
        <summary class="head"><h2>${t('Previous feedback log(s)')}</h2><i class="bi bi-chevron-expand"></i></summary>
        ${this.logs.show(
          logs => html`<div class="list-group">${logs.filter(isFound).map(log => this.row(log))}</div>`,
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
        @click=${() => this.showFeedbackLogDetail(issueDate)}
      >
        <span class="icon"
          >${flag === 'Issue' ? html`<i class="bi bi-bug"></i>` : html`<i class="bi bi-star"></i>`}</span
        >
        <span
          ><b>${title}</b
          ><small class="text-truncate"
            >${time ? getDateTime(time, { month: true }).date : issueDate}${comment ? ` · ${comment}` : ''}</small
          ></span
        >
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
