import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { getAmountInrFraction } from '#ui/money'
import { Fetched } from '#ui/states'
import { stayText } from '../dateFields'
import { takesBed } from '../houseTypes'
import type { StaySearch } from './search'
import { getGuestHouseList, type House } from './search.server'

/** The houses that a search has found. */
export default class StayList extends HandedPage<StaySearch> {
  protected given = sessionVars.welfare
  protected readonly list = 'welfareDashboardLayout'

  private houses = new Fetched(this, () => getGuestHouseList(this.handed))

  private changeSearch = async () => {
    const search = await showPopup('changeStaySearch', { earlier: this.handed })
    if (!search) return
    this.given = sessionVars.welfare = search
    this.houses.loadAnew()
  }

  private async book(house: House) {
    const isBooked = await showPopup('guestHouseDetailsView', { search: this.handed, house })
    if (isBooked) navigate(this.list, { replace: true })
  }

  private card = (house: House) => {
    const name = house.guestHouseName || this.handed.houseTypeName
    const isFull = house.availableRooms === 0
    return html`<article class="card card-body gap-3" aria-label=${name}>
      <div><h2>${name}</h2><small>${house.address}</small></div>
      ${facts({
        [takesBed(this.handed) ? 'A bed per night' : 'A room per night']: getAmountInrFraction(
          house.pricePerday,
        ),
        'Rooms free': isFull ? undefined : house.availableRooms,
      })}
      ${isFull ? html`<div>${badge('warning', 'No room is free on these dates')}</div>` : nothing}
      ${isFull ? nothing : html`<button class="btn btn-light" @click=${() => this.book(house)}>${t('Select')}</button>`}
    </article>`
  }

  override render() {
    const search = this.handed
    const empty = {
      icon: icon('house'),
      title: t('No house found'),
      text: t('Try another place or other dates.'),
    }
    return html`<main class="app-main stack">
      <section class="px-1" aria-label=${t('Your search')}>
        <b class="d-block">${search.houseTypeName}, ${search.locationName}</b>
        <small class="d-block">${stayText(search)}</small>
        <small class="d-block">${dotted(search.purposeName, search.reasonName)}</small>
        <button class="btn btn-link" @click=${this.changeSearch}><i class="bi bi-pencil"></i>${t('Change search')}</button>
      </section>
      ${this.houses.show(houses => html`${houses.map(this.card)}`, { empty })}
    </main>`
  }
}
