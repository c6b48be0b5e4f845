/*
 * Shows a sheet with hospitals and nodal officers under two tabs, or the officers alone when
 * `isForOfficers` is set. The city search and the paged hospital list work as a pair: the search
 * makes the list load, and each load reads the search's current text. The officers are fetched as
 * a whole and narrowed to a circle on the screen, without another request.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { Paged } from '#ui/paged'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import { hospitalCard, officersByCircle } from './cards'
import { getHospitals, getNodalOfficers, medicalPageSize } from './medical.server'

/**
 * The size has to match the `PageSize` that `getHospitals` sends, so both use the same constant.
 * Pages are counted from 1.
 */
const paging = { size: medicalPageSize, first: 1 }

/**
 * Whom to call and where to go in a medical emergency. Or the nodal officers alone, who help with other things too: those
 * of the user's own circle, where it has any.
 */
export default class MedicalHelp extends View<{ isForOfficers?: boolean }> {
  @state() private shown: 'hospitals' | 'officers' = 'hospitals'
  /**
   * The arrow function looks up `hospitals` when it is called. That field is set after this one,
   * so it could not be passed directly.
   */
  private city: TypedSearch = new TypedSearch(this, () => this.hospitals.load(), { leastLength: 3 })
  private hospitals = new Paged(this, page => getHospitals(page, this.city.text), paging)
  /**
   * An empty answer for the own circle leads to a second request, for all officers. A failed first
   * request does not: its error ends the function before the fallback.
   */
  private officers = new Fetched(this, async () => {
    const own = this.options.isForOfficers ? await getNodalOfficers(true) : []
    return own.length ? own : getNodalOfficers()
  })
  @state() private circle = ''

  private hospitalList() {
    const { typed } = this.city
    // The limit of 3 must stay equal to `leastLength` above. Spaces at the ends don't count: "ko "
    // still shows the hint, and an untouched field shows none.
    const isShort = !!typed && typed.trim().length < 3
    return html`
      ${this.city.show(t('Search by city'))}
      ${isShort ? html`<p><small>${t('Type at least 3 letters of the city.')}</small></p>` : nothing}
      ${this.hospitals.show(hospitalCard, {
        className: '',
        empty: {
          title: t('No hospital found'),
          text:
            this.city.text && t('Try another name of the city, or clear the search to see all hospitals.'),
        },
      })}`
  }

  private officerList() {
    const choose = (circle: string) => {
      this.circle = circle
    }
    return this.officers.show(all => officersByCircle(all, this.circle, choose), {
      empty: { title: t('No nodal officer found') },
    })
  }

  override render() {
    if (this.options.isForOfficers)
      return sheet(this, { title: t('Nodal officers'), body: this.officerList() })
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
        ${this.shown === 'hospitals' ? this.hospitalList() : this.officerList()}`,
    })
  }
}
