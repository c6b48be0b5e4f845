/*
 * Keeps a working copy of one type's nominees and sends it only when the shares total 100%. The
 * popup has two sides: the list, and a form for a single nominee that replaces the list while it
 * is open. Until something changes, `nominations` reads what the server gave; the first addition,
 * change or removal puts a new array into `edited`, and nothing is sent before `save`. Nominees
 * are told apart by object identity, so an untouched one has to remain the same object.
 */
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { askBeforeLoss } from '#frame/entered'
import { mayDiscard, tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import { html, nothing, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import type { Approval } from '../../approval'
import { rowButton } from '../rowButton'
import {
  getMaritalStatus,
  getNominationDetails,
  getSubSectionEDFieldConfig,
  type Nomination,
  type Nominee,
  saveEmployeesPFNominationDetails,
} from './nominations.server'
import { NomineeForm } from './nomineeForm'
import { calculateTotalShare, shareText } from './shares'

const { messages, messageButton, messageTitle } = textMessages

/** Lists the nominees of one type, changes them, and sends the whole set. */
export default class ApplyNomination extends View<{ nomination: Nomination; approval: Approval }> {
  /** None while the list is the server's. */
  @state() private edited?: Nominee[]
  /**
   * Holds a single nominee, so opening the details of another closes those of the first.
   */
  @state() private viewed?: Nominee

  private saved = new Fetched(this, () => getNominationDetails(this.options.nomination))
  private configuration = new Fetched(this, () => getSubSectionEDFieldConfig(this.options.nomination))
  private maritalStatus = new Following(this, () => true, getMaritalStatus)

  /**
   * The form gets a function instead of values because the configuration, the list and the marital
   * status arrive after it is constructed.
   */
  private form = new NomineeForm(this, () => ({
    configured: this.configuration.value?.fields ?? [],
    nominees: this.nominations,
    maritalStatus: this.maritalStatus.value ?? '',
  }))

  override init() {
    stays<Nominee[]>(this, 'nominees', {
      isEntered: true,
      // After a save the flags are all false, so nothing is handed over to be kept.
      get: () => (this.edited?.some(one => one.isUpdatedOrNew) ? this.edited : undefined),
      set: edited => {
        this.edited = edited
      },
    })
    askBeforeLoss(this, this)
  }

  /** The form on the other side asks for itself. */
  get isUnsent() {
    return !this.form.isOpen && !!this.edited?.some(one => one.isUpdatedOrNew)
  }

  readonly loss = messages.cancelWithoutSavingUnsavedNominations

  letGo() {
    // Without `edited`, the list falls back to the one loaded from the server.
    this.edited = undefined
  }

  private get nominations() {
    // An empty `edited` still counts as the working copy: once the last nominee is deleted, the
    // server's list must not come back.
    return this.edited ?? this.saved.value ?? []
  }

  private openForm(changed?: Nominee) {
    this.viewed = undefined
    this.form.open(changed)
  }

  private list = async () => {
    // Without an entry the form stays open and the list is left alone.
    const entered = await this.form.entered()
    if (!entered) return
    // With no `changed` nominee the entry is an addition and goes to the end. An entry that is the
    // very object being changed means nothing was altered, so `edited` stays as it is; otherwise
    // the new object takes the old one's place in the order.
    const { changed } = this.form
    if (!changed) this.edited = [...this.nominations, entered]
    else if (entered !== changed) this.edited = this.nominations.map(one => (one === changed ? entered : one))
    this.form.close()
  }

  private onDeleteNomination(nominee: Nominee) {
    // Removes the nominee from the working copy only. If shares of 60 and 40 lose the 40, `save`
    // refuses the remaining 60 until the rest is given out again.
    this.edited = this.nominations.filter(one => one !== nominee)
  }

  private save = async () => {
    // The total is checked before the question whether anything changed, so an untouched list with
    // a wrong total is told about the total.
    if (!calculateTotalShare(this.nominations).eq(100))
      return tell('The shares must total 100%.', messageTitle.alert)
    if (!this.edited) return tell('No Changes were made!', messageTitle.alert)
    const { nomination, approval } = this.options
    // Taken before the waits below, so that the set sent is also the set marked as saved.
    const { edited } = this
    // The marital status may still be loading when the button is pressed, so the save waits for it
    // and stops if it failed.
    const nominationType = await this.maritalStatus.answer()
    if (this.maritalStatus.error) return tell('Your marital status did not load', messageTitle.alert)
    // Each row starts from the nominee as it came. `nominationType` is overwritten only if a
    // marital status is known, and a missing flag is sent as false.
    const nominees = edited.map(({ asCame, isUpdatedOrNew = false }) => ({
      ...asCame,
      ...(nominationType && { nominationType }),
      isUpdatedOrNew,
    }))
    const { message } = await saveEmployeesPFNominationDetails(nomination, approval, nominees)
    // Lowering the flags before the message and `close` makes `isUnsent` false, so closing does
    // not warn of losing what was just saved.
    this.edited = edited.map(one => ({ ...one, isUpdatedOrNew: false }))
    await tell(message || 'Details saved successfully', 'Success')
    this.close()
  }

  private back = async () => (await mayDiscard(this)) && this.form.close()

  override render() {
    const title = t('{name} Nomination Details', { name: t(this.options.nomination.description) })
    const failure = failedLine(this.maritalStatus, t('Your marital status did not load'))
    // Saving is disabled until the server's list is there, as the total would otherwise be counted
    // over no nominees.
    if (!this.form.isOpen)
      return sheet(this, {
        title,
        body: html`<div class="form">${failure} ${this.saved.show(() => this.nominees())}</div>`,
        foot: buttons(
          () => this.close(),
          html`<button class="btn btn-primary flex-fill" ?disabled=${!this.saved.value} @click=${this.save}>${t('Save')}</button>`,
        ),
      })
    // The main button on this side has no click handler: it submits the form, and `onSubmit` runs
    // `list`. Both ways back go through `back`, which asks before an entry is dropped.
    return sheet(this, {
      onBack: this.back,
      title: (!settings.isSelvaneCustomer && this.configuration.value?.heading) || title,
      body: html`${failure} ${this.form.show()}`,
      foot: buttons(
        this.back,
        html`<button class="btn btn-primary flex-fill">${t(this.form.changed ? 'Update' : messageButton.add)}</button>`,
      ),
      onSubmit: this.list,
    })
  }

  private nominees() {
    // A nominee without the flag counts as saved. The total below covers both groups.
    const unsaved = this.nominations.filter(one => one.isUpdatedOrNew)
    const saved = this.nominations.filter(one => !one.isUpdatedOrNew)
    return html`
      ${failedLine(this.configuration, t('The form for changes did not load'))}
      ${this.nominations.length ? nothing : html`<p class="box mb-0">${t(messages.noSavedNominations)}</p>`}
      ${this.rows(t('Saved nominations'), saved)} ${this.rows(t('Unsaved nominations'), unsaved)}
      <p class="box justify-content-between mb-0" role="status">
        ${t('Total share')} <b>${calculateTotalShare(this.nominations)}%</b>
      </p>
      <button class="btn btn-light" ?disabled=${!this.configuration.value?.fields.length} @click=${() => this.openForm()}>
        <i class="bi bi-plus-lg"></i>${t('Add nominee')}
      </button>`
  }

  private rows(title: string, nominees: Nominee[]) {
    if (!nominees.length) return nothing
    return html`<section aria-label=${title}>
      <h2>${title}</h2>
      <ul class="list-group">${nominees.map(one => this.row(one))}</ul>
    </section>`
  }

  private row(nominee: Nominee) {
    // Until the configuration has come, or if it has no entry for the list, a row offers no
    // buttons.
    const { viewFlag, editFlag, deleteFlag } = this.configuration.value?.actions ?? {}
    const name = nominee.nameOfNominee || '-'
    const isViewed = this.viewed === nominee
    const view = () => {
      // A second press on the same row closes its details.
      this.viewed = isViewed ? undefined : nominee
    }
    return html`<li class="list-group-item flex-wrap px-0">
      <span><b>${name}</b><small>${nominee.nominationRelation || '-'} · ${shareText(nominee.share)}</small></span>
      <div class="d-flex">
        ${viewFlag ? rowButton('View', name, view) : nothing}
        ${editFlag ? rowButton('Edit', name, () => this.openForm(nominee)) : nothing}
        ${deleteFlag ? rowButton('Delete', name, () => this.onDeleteNomination(nominee)) : nothing}
      </div>
      ${isViewed ? html`<div class="form profile-record w-100">${this.form.read(nominee)}</div>` : nothing}
    </li>`
  }
}

/**
 * Cancel has the type `button` because a button inside a form submits it by default.
 */
const buttons = (onCancel: () => unknown, main: unknown) => html`<div class="d-flex gap-2">
  <button class="btn btn-light flex-fill" type="button" @click=${onCancel}>${t(messageButton.cancel)}</button>
  ${main}
</div>`
