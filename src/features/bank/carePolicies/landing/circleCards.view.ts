/*
 * Shows two folding cards, whose lists are loaded while they are open, for the user's own circle
 * or for all. The state of each card is one object in `cards`, which `whileOpen` hands to the
 * loader as its key, or false when the card is folded. `change` replaces that object, so one
 * assignment both redraws the card and changes what its list follows.
 */
import { hospitalCard, officersByCircle } from '#features/bank/pensioner/medical/cards'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { FollowingList } from '#ui/followingList'
import { chips } from '#ui/tabs'
import { getCashlessHospitals, getNodalOfficer, hospitalPaging } from './landing.server'

type Name = 'officers' | 'hospitals'

interface Card {
  isOpen: boolean
  isMyCircle: boolean
}

/**
 * Both cards start from this same object, so it must be copied and not changed in place, as
 * `change` does.
 */
const closed: Card = { isOpen: false, isMyCircle: true }

/** The nodal officers and the cashless hospitals, of the user's own circle or of all. */
export default class CircleCards extends View {
  @state() private cards: Record<Name, Card> = { officers: closed, hospitals: closed }

  /**
   * Narrows the officers already loaded and asks the server for nothing. It is kept apart from
   * `cards`, so it outlasts folding and a change between own and all circles.
   */
  @state() private officerCircle = ''

  private officers = new Following(
    this,
    () => this.whileOpen('officers'),
    ({ isMyCircle }) => getNodalOfficer(isMyCircle),
  )
  /**
   * `getCashlessHospitals` takes its page size from `hospitalPaging` too, so the list and the
   * request agree on it.
   */
  private hospitals = new FollowingList(
    this,
    () => this.whileOpen('hospitals'),
    ({ isMyCircle }, page) => getCashlessHospitals(isMyCircle, page),
    hospitalPaging,
  )

  /**
   * Opening a card again gives a new object, and so a new request, with the circle chosen before.
   */
  private whileOpen(name: Name) {
    return this.cards[name].isOpen && this.cards[name]
  }

  private change(name: Name, change: Partial<Card>) {
    this.cards = { ...this.cards, [name]: { ...this.cards[name], ...change } }
  }

  private card(name: Name, title: string, list: TemplateResult) {
    const { isOpen, isMyCircle } = this.cards[name]
    const circles = chips({
      label: t('Circle'),
      value: isMyCircle,
      choices: [
        { value: true, label: t('My circle') },
        { value: false, label: t('All circles') },
      ],
      onChange: isMyCircle => this.change(name, { isMyCircle }),
    })
    return html`<section class="card px-3 pb-1" aria-label=${title}>
      ${fold(title, html`${isOpen ? [circles, list] : nothing}`, isOpen, () => this.change(name, { isOpen: !isOpen }))}
    </section>`
  }

  override render() {
    const choose = (circle: string) => {
      this.officerCircle = circle
    }
    const officers = this.officers.show(all => officersByCircle(all, this.officerCircle, choose), {
      empty: { title: t('No nodal officer found') },
    })
    const hospitals = this.hospitals.show(hospitalCard, {
      className: '',
      empty: { title: t('No hospital found') },
    })
    return html`<div class="stack mt-2">
      ${this.card('officers', t('List of nodal officers'), officers)}
      ${this.card('hospitals', t('Cashless hospitals'), hospitals)}
    </div>`
  }
}
