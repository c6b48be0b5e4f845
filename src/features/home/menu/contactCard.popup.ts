/*
 * Shows the user's contact details on a sheet, with a QR code that holds them as a vCard. The view
 * merges the user with the session's designation and company, and buildVCard turns that into text
 * for the code. Below it a button leads on to the ID card, where that entry is offered.
 */
import { inOneLine, joinNames } from '#base/lines'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { html, t, View } from '#frame/view'
import { avatar } from '#ui/person'
import { qrCode } from '#ui/qrCode'
import { sheet } from '#ui/sheet'
import { entryOf, isOffered } from './entries'
import { launch } from './launch'

/**
 * Backslashes, semicolons and commas part the fields of a vCard, so 'Rao; Sons' becomes 'Rao\;
 * Sons'. Line breaks come second: the other way round the backslash of the new '\n' would be
 * doubled.
 */
const escape = (text = '') => text.replace(/[\\;,]/g, '\\$&').replace(/\r?\n/g, '\\n')

/** A person's contact details, as phones read them. */
export function buildVCard(person: User, company?: string) {
  const { FirstName, LastName, Designation, Email, WorkEmail, MobileNo } = person
  const name = joinNames(FirstName, LastName)
  // Missing details leave a falsy item that the filter drops, so no empty lines arise. Email is
  // written only without a WorkEmail, so there is at most one address.
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    name && `FN:${escape(name)}`,
    name && `N:${escape(LastName)};${escape(FirstName)};;;`,
    company && `ORG:${escape(company)}`,
    Designation && `TITLE:${escape(Designation)}`,
    Email && !WorkEmail && `EMAIL;TYPE=Official email:${Email}`,
    WorkEmail && `EMAIL;TYPE=Designation Email :${WorkEmail}`,
    MobileNo && `TEL;TYPE=CELL:${MobileNo}`,
    'END:VCARD',
  ]
    .filter(Boolean)
    .join('\n')
}

/** The user's own contact details, for another phone to scan. */
export default class ContactCard extends View {
  override render() {
    // Spreading an undefined user gives an empty object, so the sheet can still be drawn. An empty
    // designation in the session falls back to the user's own.
    const person = { ...user, Designation: sessionVars.designation || user?.Designation }
    const name = joinNames(person.FirstName, person.LastName)
    const company = settings.isAmbraApp ? 'Ambra Bank' : sessionVars.companyName
    return sheet(this, {
      title: t('My contact card'),
      body: html`
        <div class="item px-0">
          ${avatar(name, person.EmployeePhoto, 'lg')}
          <span><b>${name}</b><small>${inOneLine(person.Designation, company)}</small></span>
        </div>
        ${qrCode(buildVCard(person, company), t('QR code of your contact details'))}
        <p class="small text-center mt-2">${t('Let the other phone scan this code.')}</p>`,
      // A gate takes no contact card.
      foot: isOffered(entryOf('showDigitalId'))
        ? html`<button class="btn btn-light w-100" @click=${() => launch('showDigitalId')}>
            <i class="bi bi-person-vcard"></i>${t('For the gate: My ID card')}
          </button>`
        : undefined,
    })
  }
}
