/*
 * Draws the referral form from the fields that the server names, checks what is entered and sends
 * it. Texts and choices live in form and uploads in files; the referral getter joins the two anew
 * for each check and for the submission. An e-mail address whose field has been left also starts a
 * search for an earlier referral, which is shown as a note and doesn't block Submit. After a
 * success the user returns to the list.
 */
import { today } from '#base/days'
import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { dotted } from '#base/lines'
import { returnTo } from '#frame/pages'
import { forgetLastPlace } from '#frame/scrollPlace'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { toldDay } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { searchSeveral } from '#ui/searchList'
import { Fetched } from '#ui/states'
import { digits } from '#ui/typing'
import { candidateFiles } from './candidateFiles'
import {
  emptyReferral,
  type FileKey,
  type Referral,
  referralFaults,
  submissionOf,
  usualCountryCode,
} from './referral'
import { candidateWith, type FormField, getFieldConfiguration, uploadCandidate } from './referrals.server'

/**
 * Whatever emptyReferral lacks counts as an upload. A new text field must be added there, or
 * renderField looks for it among the files.
 */
const isFile = (key: FormField['key']): key is FileKey => !(key in emptyReferral)

/** The referral form, whose fields the server names. */
export default class ReferCandidate extends View {
  /**
   * The country code can be preset only with the answer, since it depends on whether the form asks
   * for one and on the choices it offers.
   */
  private fields = new Fetched(this, getFieldConfiguration, {
    onAnswer: fields => this.form.preset({ countrycode: usualCountryCode(fields) }),
  })
  private files = candidateFiles(this)
  /**
   * Until the fields have come the list is empty and nothing is at fault; Submit is disabled for
   * that time.
   */
  private form: Form<typeof emptyReferral> = new Form(this, emptyReferral, () =>
    referralFaults(this.fields.value ?? [], this.referral, today()),
  )

  /** The e-mail address, once its field has been left. */
  @state() private email = ''
  /**
   * Follows the address that was left and not the one being typed, so half an address isn't
   * searched for.
   */
  private known = new Following(this, () => this.email, candidateWith)

  private get referral(): Referral {
    const { personphoto_path: photo, personvideo_path: video, personresume_path: resumes } = this.files
    return {
      ...this.form.values,
      personphoto_path: photo.data,
      personvideo_path: video.data,
      personresume_path: resumes.data,
    }
  }

  private uploadCandidate = async () => {
    const referrer = { name: getEmployeeName(), code: getEmployeeCode() }
    const message = await this.form.send(() => uploadCandidate(submissionOf(this.referral, referrer)))
    toastrMessage({ type: 'success', message: message || t('Your referral has been sent.') })
    // If the page was given up while the request ran, the success is still told, but the user
    // isn't taken to the list.
    if (this.signal.aborted) return
    // Otherwise the list could open where it was last scrolled to, with the new candidate out of
    // sight.
    forgetLastPlace()
    this.cancelUpload()
  }

  private cancelUpload() {
    returnTo('referralEmployees')
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.fields.show(
          fields =>
            html`<div class="card card-body form">${fields.map(entry => this.renderField(entry))}</div>`,
          {
            empty: {
              title: t('No data found'),
              text: t('Your company has not set up the referral form yet.'),
            },
          },
        )}
      </main>
      <div class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.cancelUpload}>${t('Cancel')}</button>
        ${
          this.fields.value?.length || this.fields.isLoading
            ? html`<button class="btn btn-primary flex-fill" ?disabled=${!this.fields.value} @click=${this.uploadCandidate}>${t('Submit')}</button>`
            : nothing
        }
      </div>`
  }

  /** Told before the rest is entered, which the server would refuse. */
  private get knownNote() {
    const { value } = this.known
    return value && dotted(t('You have referred this person already'), toldDay(value.CreatedDate))
  }

  /**
   * The order of the cases matters. Files come first, because form holds no value for them; tags
   * and age come before the kinds, because they need their own control whatever kind the server
   * gives.
   */
  private renderField({ key, kind, isRequired, ...entry }: FormField) {
    const label = t(entry.label) || key
    if (isFile(key))
      return html`<div role="group" aria-label=${label}>
        <small class="d-block mb-1 ${isRequired ? 'is-required' : ''}">${label}</small>
        ${this.files[key].show(this.form.mark(key))}
      </div>`
    // A choice without a text shows its value.
    const choices = entry.choices.map(({ value, label }) => ({ value, label: label || value }))
    if (key === 'tags') return searchSeveral({ label, choices, ...this.form.bind(key) })
    const bound = { label, ...this.form.bind(key) }
    if (key === 'age') return field({ ...bound, type: 'date', max: today() })
    if (kind === 'select') return select({ ...bound, choices, empty: t('Select') })
    if (key === 'email')
      return field({
        ...bound,
        type: kind,
        note: this.form.values.email.trim() === this.email ? this.knownNote : undefined,
        // The note belongs to the address stored here. As soon as the typed one differs from it,
        // the note is hidden until the field is left again.
        onLeave: email => {
          this.email = email.trim()
        },
      })
    return field({ ...bound, type: kind, typing: key === 'mobilenumber' ? digits : undefined })
  }
}
