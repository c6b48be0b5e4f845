/*
 * Shows the employee's present, permanent and domicile address and the emergency contacts, and
 * opens the popup that changes them. The tab brings the configured fields and the approvers, and
 * the records are read beside it; the cards need both. An answered save has the records and the
 * latest changes read again, and until the records are back no button opens anything. When a
 * profile is only viewed, the buttons are left out.
 */
import { sessionVars } from '#base/vars'
import { showPopup, tell } from '#frame/popups'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { profileCard } from '../card'
import { profileDocument } from '../form/documentField'
import { ProfileDocuments } from '../form/documents'
import { type FieldConfig, fieldType, type ProfileStoredRecord } from '../form/fields'
import { latestChanges, openChanges } from '../latestChanges'
import { pendingNotice } from '../notice'
import { ConfiguredTab } from '../openTab'
import { ofEmployee } from '../profile.server'
import { geCordinateDetails } from './addresses.server'
import { type AddressBlock, addressForm, blockFields, blocks } from './blocks'
import type { Mode } from './coordinatePopup.popup'

/** A list that has no choice yet reads "Select". */
const joined = (...parts: (string | undefined)[]) =>
  parts.filter(part => part && part !== 'Select').join(', ')

/**
 * Numbers that are missing are skipped: a mobile and a landline number give `9811122233, 0402345`.
 */
const numbersOf = ({ values }: ProfileStoredRecord) =>
  joined(values.mobileno, values.contactno, values.landlineno)

function addressLines(record?: ProfileStoredRecord) {
  if (!record) return html`<small>${t('No address yet')}</small>`
  // The keys are field codes in lower case. The parts run from the village to the country, and
  // gaps close up, as in `Bagmati, NP 44600, Nepal`.
  const { address, villagename, cityname, district, statename, pincode, countryname } = record.values
  return html`<div>
    <b class="d-block">${address}</b>
    <span class="d-block">${joined(villagename, cityname, district, statename, pincode, countryname)}</span>
    <small>${numbersOf(record)}</small>
  </div>`
}

const card = (content: TemplateResult) => html`<div class="card card-body form">${content}</div>`

/** The employee's addresses and emergency contacts. */
export default class Coordinates extends View {
  private tab = new ConfiguredTab(this, 'co_ordinates', ofEmployee)
  private details = new Fetched(this, geCordinateDetails)
  private changes = new Fetched(this, latestChanges)
  private documents = new ProfileDocuments(() => addressForm)

  /** Nothing opens without its approvers, or on a record that is being read again. */
  private get isBusy() {
    // The approvers may also be missing because reading them failed; then the buttons stay
    // disabled, while the addresses can still be read.
    return !this.tab.approverRows || this.details.isLoading
  }

  private open(
    sectionName: Mode,
    { name, sectionId }: AddressBlock,
    configured: FieldConfig[],
    dataModel?: ProfileStoredRecord,
  ) {
    // The buttons of a pending record stay enabled, so that a tap on them gives this reason. A new
    // contact has no record and passes.
    if (dataModel?.isPending)
      return tell(`Can not modify ${name} Details as previously modified details are pending for Approval.`)
    // The assertion rests on `isBusy`: the buttons that lead here are disabled until the approver
    // rows are there.
    const approval = this.tab.approvalOf(sectionId)!
    return showPopup('coordinatePopup', {
      sectionName,
      dataModel,
      configured,
      approval,
      // Runs after a refusal too. The fresh records carry the pending mark that the next `open`
      // checks, and the fresh changes are those listed above the cards.
      onAnswered: () => {
        this.details.load()
        this.changes.load()
      },
    })
  }

  override render() {
    // The failure to read the approvers is shown outside the tab's content, so it doesn't take the
    // place of the addresses.
    return html`<main class="app-main">
      ${profileCard()} ${this.tab.approversFailure()}
      ${this.tab.show(({ fields }) =>
        this.details.show(
          ({ presentAddress, permanentAddress, emergencyContacts, domicileAddress }) => html`
            ${this.address('presentAddress', fields, presentAddress)}
            ${this.address('permanentAddress', fields, permanentAddress)}
            ${domicileAddress ? section({ title: t('Domicile') }, card(addressLines(domicileAddress))) : nothing}
            ${this.contacts(fields, emergencyContacts)}`,
        ),
      )}
    </main>`
  }

  private address(
    mode: 'presentAddress' | 'permanentAddress',
    configured: FieldConfig[],
    record?: ProfileStoredRecord,
  ) {
    const block = blocks[mode]
    // Goes through the same merged fields as the form, so a proof shows up under whatever code the
    // configuration gives it. Only document fields with a stored name yield a link.
    const proofs = blockFields(block, configured).map(field => {
      const name = fieldType(field) === 'document' && record?.values[field.fieldCode.toLowerCase()]
      return name ? profileDocument(this.documents, t(field.fieldName), name) : nothing
    })
    // The pending notice is part of this piece, so it disappears together with the button when a
    // profile is only viewed.
    const change = html`
      ${record?.isPending ? pendingNotice() : nothing}
      <button
        class="btn btn-light"
        aria-label="${t('Edit')}: ${t(block.title)}"
        ?disabled=${this.isBusy}
        @click=${() => this.open(mode, block, configured, record)}
      >
        <i class="bi bi-pencil"></i>${t('Edit')}
      </button>`
    return section(
      { title: t(block.title) },
      html`<div class="stack">
        ${openChanges(this.changes, mode)}
        ${card(html`${addressLines(record)} ${proofs} ${sessionVars.viewProfile ? nothing : change}`)}
      </div>`,
    )
  }

  /**
   * Contacts differ from the addresses in that there may be many or none, and each one is opened
   * by its own row.
   */
  private contacts(configured: FieldConfig[], contacts: ProfileStoredRecord[]) {
    const block = blocks.emergencyContact
    const row = (contact: ProfileStoredRecord) => {
      const { contactpersonname: name, familyrelationname: relation } = contact.values
      const person = html`${avatar(name)}
        <span><b>${name}</b><small>${joined(relation, numbersOf(contact))}</small></span>`
      // A plain row, as there is nothing to open; the pending badge is left out too.
      if (sessionVars.viewProfile) return html`<div class="list-group-item">${person}</div>`
      // Passes the contact along, and with it the id that makes the save change this contact
      // instead of adding another.
      return html`<button
        class="list-group-item list-group-item-action"
        ?disabled=${this.isBusy}
        @click=${() => this.open('emergencyContactEdit', block, configured, contact)}
      >
        ${person} ${contact.isPending ? badge('warning', 'Pending') : nothing}
        <i class="bi bi-chevron-right"></i>
      </button>`
    }
    // Opens the same block without a record, so the save has no id and adds a contact.
    const add = html`<button
      class="btn btn-light"
      ?disabled=${this.isBusy}
      @click=${() => this.open('emergencyContact', block, configured)}
    >
      <i class="bi bi-plus-lg"></i>${t('Add emergency contact')}
    </button>`
    // Changes of added and of edited contacts are both looked up under the one name
    // `emergencyContact`.
    return section(
      { title: t('Emergency contacts') },
      html`<div class="stack">
        ${openChanges(this.changes, 'emergencyContact')}
        ${
          contacts.length
            ? html`<div class="list-group">${contacts.map(row)}</div>`
            : card(html`<small>${t('No emergency contact yet')}</small>`)
        }
        ${sessionVars.viewProfile ? nothing : add}
      </div>`,
    )
  }
}
