/*
 * Lets the user choose a type of certificate and shows the form that belongs to it. The chosen
 * type drives the rest: its configuration is fetched, and that tells whether a form or the notice
 * of a pending request is shown. The basic details load alongside and are handed to the form,
 * which waits for their first outcome. Someone who is only viewing a profile gets none of this.
 */
import { keyed } from 'lit/directives/keyed.js'
import { sessionVars } from '#base/vars'
import { mayDiscard } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { emptyState, Fetched, failedLine, loadingRows } from '#ui/states'
import { staying } from '#ui/staying'
import { dropDownMaster, type MasterItem } from '../../form/masters'
import { pendingNotice } from '../../notice'
import type { SectionOptions } from '../../sectionPage'
import {
  type CertificateForm,
  getPassportCertificateBasicDetails,
  getSubSectionEDFieldConfig,
} from './certificate.server'

/** Asks for a letter to the passport office, or for leave to travel: the type chooses the form. */
export default class PassportCert extends View<SectionOptions> {
  @staying @state() private type?: MasterItem
  private basics = new Fetched(this, () => getPassportCertificateBasicDetails(this.options))
  private types = new Fetched(this, () =>
    dropDownMaster('TypeOfCertificate', { namesEmployee: true }).fetch(''),
  )
  /** From then on a form may hold what the user typed. */
  private hasHeard = false
  private configuration = new Following(this, () => this.type, getSubSectionEDFieldConfig)

  protected override willUpdate() {
    // Once true it stays true. A later reload of the basics would otherwise swap the form for
    // loading rows and take away what was typed.
    this.hasHeard ||= !this.basics.isLoading
  }

  override render() {
    if (sessionVars.viewProfile) return emptyState({ title: t('You can only view your profile') })
    return this.types.show(
      types => html`<div class="stack">
        <div class="card card-body">${this.typeList(types)}</div>
        ${failedLine(this.basics, t('Your passport details did not load'))}
        ${this.configuration.show(configuration => html`${this.form(configuration)}`)}
      </div>`,
      { empty: { title: t('No data found') } },
    )
  }

  private typeList(types: MasterItem[]) {
    return select({
      id: 'TypeOfCertificate',
      label: t('Type of certificate'),
      empty: t('Select {name}', { name: t('Type of certificate') }),
      value: this.type?.id,
      choices: types.map(({ id, description }) => ({ value: id, label: t(description) })),
      onChange: async chosen => {
        // The type changes only after the user has agreed to discard. If they decline, no state
        // has changed, so a new render has to be asked for to bring the list back to the old type.
        if (await mayDiscard(this)) this.type = types.find(({ id }) => id === chosen)
        else this.requestUpdate()
      },
    })
  }

  private form(configuration: CertificateForm) {
    const { type, basics } = this
    if (!type) return nothing
    // This comes before the wait for the basics, because the notice needs nothing from them.
    if (configuration.isPending) return pendingNotice()
    if (!this.hasHeard) return loadingRows()
    const onSaved = () => {
      // The configuration says whether a request is pending, so it is out of date as soon as one
      // is saved.
      this.configuration.loadAnew()
      this.options.onSaved?.()
    }
    // A new type id makes a new form element. Without the key the old element would be reused,
    // together with its state, for another certificate.
    return keyed(
      type.id,
      view('certificateForm', { ...this.options, type, configuration, basics: basics.value, onSaved }),
    )
  }
}
