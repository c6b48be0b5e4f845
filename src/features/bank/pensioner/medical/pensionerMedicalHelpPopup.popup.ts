import { html, nothing, state, t, View } from '#frame/view'
import { after } from '#session/scope'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { searchBox } from '#ui/searchBox'
import { sheet } from '#ui/sheet'
import { Paged } from '#ui/states'
import { tabs } from '#ui/tabs'
import { getHospitals, getNodalOfficers, type Hospital, type NodalOfficer, pageSize } from './medical.server'

declare global {
  interface Popups {
    pensionerMedicalHelpPopup: MedicalHelp
  }
}

const paging = { size: pageSize, first: 1 }

const officerCard = ({
  circleName,
  firstName,
  lastName,
  employeeCode,
  email,
  mobileNumber,
}: NodalOfficer) => html`
  <article class="stack border-top py-3">
    ${circleName ? html`<div>${badge('primary', circleName)}</div>` : nothing}
    ${facts(
      {
        Name: `${firstName} ${lastName}`.trim(),
        'PF Index': employeeCode,
        Email: email,
        'Mobile Number': mobileNumber,
      },
      { missing: '-' },
    )}
  </article>`

const hospitalCard = ({ hospitalName, address, city, contactNumber }: Hospital) => html`
  <article class="border-top py-3">
    <h2>${hospitalName || t('Hospital')}</h2>
    <small class="d-block">${[address, city].filter(Boolean).join(', ')}</small>
    ${t('Phone')}: <b>${contactNumber || '-'}</b>
  </article>`

/** Whom to call and where to go in a medical emergency. */
export default class MedicalHelp extends View {
  @state() private shown: 'hospitals' | 'officers' = 'hospitals'
  @state() private typed = ''
  /** The text that the hospitals on show were read for. */
  private city = ''
  private cancelSearch?: () => void

  private hospitals = new Paged(this, page => getHospitals(page, this.city), paging)
  private officers = new Paged(this, getNodalOfficers, paging)

  private citySearch = (text: string) => {
    this.typed = text
    this.cancelSearch?.()
    if (text.trim().length >= 3) this.cancelSearch = after(500, () => this.read(text.trim()), this.signal)
    else if (!text && this.city) this.read('')
  }

  private read(city: string) {
    this.city = city
    this.hospitals.load()
  }

  private hospitalList() {
    const isShort = !!this.typed && this.typed.trim().length < 3
    return html`
      ${searchBox({ label: t('Search by city'), text: this.typed, onInput: this.citySearch })}
      ${isShort ? html`<p><small>${t('Type at least 3 letters of the city.')}</small></p>` : nothing}
      ${this.hospitals.show(hospitalCard, { className: '', empty: { title: t('No hospital found') } })}`
  }

  override render() {
    return sheet(this, {
      title: t('Medical emergency'),
      body: html`
        ${tabs({
          label: t('Medical emergency'),
          value: this.shown,
          choices: [
            { value: 'hospitals', label: t('Hospitals') },
            { value: 'officers', label: t('Nodal officers') },
          ],
          onChange: shown => {
            this.shown = shown
          },
        })}
        ${
          this.shown === 'hospitals'
            ? this.hospitalList()
            : this.officers.show(officerCard, {
                className: '',
                empty: { title: t('No nodal officer found') },
              })
        }`,
    })
  }
}
