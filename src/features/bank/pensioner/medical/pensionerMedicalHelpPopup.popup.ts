import { after } from '#base/scope'
import { html, nothing, state, t, View } from '#frame/view'
import { Paged } from '#ui/paged'
import { searchBox } from '#ui/searchBox'
import { sheet } from '#ui/sheet'
import { tabs } from '#ui/tabs'
import { hospitalCard, officerCard } from './cards'
import { getHospitals, getNodalOfficers, medicalPageSize } from './medical.server'

declare global {
  interface Popups {
    pensionerMedicalHelpPopup: MedicalHelp
  }
}

const paging = { size: medicalPageSize, first: 1 }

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
