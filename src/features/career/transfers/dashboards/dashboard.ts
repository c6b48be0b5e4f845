/*
 * Shows the employee's details above a list of cards, keeping just the cards whose types the
 * server names. A subclass supplies its cards and the way to read the types; pressing a card marks
 * it and opens its list as a popup over the page. Details and cards are fetched separately, so a
 * failure of the details leaves the cards usable.
 */
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { beside, emptyState, Fetched } from '#ui/states'
import { type ListName, openList } from '../lists/lists'
import { employeeLine, listTitle } from '../pieces'
import { getTransferEmployeeDetails } from './dashboards.server'

export interface DashboardCard {
  type: string
  title: string
  detail: string
  icon: TemplateResult
  list: ListName
}

/** Who is at work, and a card for each list that they may open. */
export abstract class Dashboard extends View {
  protected abstract readonly cards: DashboardCard[]
  protected abstract readCardTypes(): Promise<string[]>

  /** The type of the card that was pressed last. */
  @state() protected selected?: string
  /**
   * The arrow function matters: subclasses assign readCardTypes as a field, which is set after
   * this one, so passing this.readCardTypes directly would hand over undefined.
   */
  private cardTypes = new Fetched(this, () => this.readCardTypes())
  private employee = new Fetched(this, getTransferEmployeeDetails)

  private onCardPressHandler({ type, list, title }: DashboardCard) {
    this.selected = type
    // The page's signal goes along so that the list ends with the page.
    openList({ list, title, page: this.signal })
  }

  private card = (card: DashboardCard) => {
    const isSelected = card.type === this.selected
    return html`<button
      class="list-group-item list-group-item-action"
      aria-current=${isSelected ? 'true' : nothing}
      @click=${() => this.onCardPressHandler(card)}
    >
      <span class="icon ${isSelected ? 'text-bg-primary' : ''}">${card.icon}</span>
      <span><b>${listTitle(card.title)}</b><small>${t(card.detail)}</small></span>
      <i class="bi bi-chevron-right"></i>
    </button>`
  }

  private offered = (types: string[]) => {
    // The server's types arrive in small letters, hence the conversion: "transferInitiation"
    // matches "transferinitiation".
    const cards = this.cards.filter(({ type }) => types.includes(type.toLowerCase()))
    return cards.length
      ? html`<div class="list-group">${cards.map(this.card)}</div>`
      : emptyState({ title: t('Nothing to work on'), text: t('Your role has no part in transfers.') })
  }

  override render() {
    return html`<main class="app-main">
      <div class="stack">
        ${beside(
          this.employee,
          employee => html`<div class="card"><div class="item">${employeeLine(employee)}</div></div>`,
          t('Your details did not load'),
        )}
        ${this.cardTypes.show(this.offered)}
      </div>
    </main>`
  }
}
