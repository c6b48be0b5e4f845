/*
 * A base for popups that choose one position from a list with search, pages and radio buttons. A
 * subclass brings the positions and builds its render from frame and rows; filtering and paging
 * then work on the full list in memory. The search text, the offset and the selection are reactive
 * state, so changing one renders the list anew. Select waits for the optional take and then closes
 * with the chosen position.
 */
import { live } from 'lit/directives/live.js'
import { dotted } from '#base/lines'
import { holding } from '#base/plainText'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { searchBox } from '#ui/searchBox'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { TargetPosition } from './targets.server'

export interface PositionListOptions {
  /** What the choice needs before the list closes. Where it fails, the list stays. */
  take?: (position: TargetPosition) => Promise<unknown>
}

const pageSize = 10

/**
 * Used both for display and for the search, so what can be read on a row can also be found.
 */
const placeOf = ({ branch, department }: TargetPosition) => dotted(branch, department)

/** Positions to choose one from, ten a page; gives the chosen one. */
export abstract class PositionList<Options extends PositionListOptions> extends View<
  Options,
  TargetPosition
> {
  override className = 'h-100'
  @state() private searchText = ''
  @state() private offset = 0
  @state() private selectedposition?: TargetPosition

  /**
   * The offset goes back to 0 because a shorter result could end before it and show an empty page.
   * The selection is cleared so that a position that no longer matches can't be confirmed unseen.
   */
  private search = (text: string) => {
    this.searchText = text
    this.offset = 0
    this.selectedposition = undefined
  }

  /**
   * Turning the page keeps the selection; the button in the foot still names it when its row is
   * out of sight.
   */
  private onClickPrevNext(offset: number) {
    this.offset = offset
    this.querySelector('.offcanvas-body')?.scrollTo(0, 0)
  }

  private onClickSelect = async () => {
    // Held in a constant, so that a tap on another row while take is running doesn't change what
    // the list gives back.
    const chosen = this.selectedposition
    if (!chosen) return tell('Please select any position code.', textMessages.messageTitle.alert)
    // A rejection ends the method here, before close, and that is what keeps the list open.
    await this.options.take?.(chosen)
    this.close(chosen)
  }

  private found(all: TargetPosition[]) {
    const isFound = holding(this.searchText)
    return all.filter(one => isFound(`${one.positionCode} ${one.positionDescription} ${placeOf(one)}`))
  }

  private row = (position: TargetPosition) => {
    const { positionCode, positionDescription, positionStatus } = position
    const choose = () => {
      this.selectedposition = position
    }
    // A click ticks a radio button without the template knowing, and rows are reused from page to
    // page. Comparing with the live state of the input keeps an old tick from staying on a new
    // row. The selection is matched by identity, so the position objects must stay the same
    // between renders.
    return html`<label class="item px-0">
      <input class="form-check-input" type="radio" name="selectedposition"
        .checked=${live(position === this.selectedposition)} @change=${choose} />
      <span><b>${positionCode}</b><small>${positionDescription}</small><small>${placeOf(position)}</small></span>
      ${positionStatus ? badge(positionStatus === 'Vacant' ? 'success' : 'warning', positionStatus) : nothing}
    </label>`
  }

  /**
   * With 23 found and an offset of 20, the slice holds 3 rows, the caption reads 21–23 of 23, and
   * Next is disabled because 30 is past the end.
   */
  protected rows(all: TargetPosition[]): TemplateResult {
    const found = this.found(all)
    const { offset } = this
    const shown = found.slice(offset, offset + pageSize)
    // A function, so that it is built only when something was found; an empty result would
    // otherwise read 1–0.
    const list = () => html`
      <div class="d-flex align-items-center">
        <small class="flex-fill" role="status">${t('{count} of {total}', { count: `${offset + 1}–${offset + shown.length}`, total: found.length })}</small>
        <button class="btn btn-icon" aria-label=${t('Previous')} ?disabled=${!offset}
          @click=${() => this.onClickPrevNext(offset - pageSize)}><i class="bi bi-chevron-left"></i></button>
        <button class="btn btn-icon" aria-label=${t('Next')} ?disabled=${offset + pageSize >= found.length}
          @click=${() => this.onClickPrevNext(offset + pageSize)}><i class="bi bi-chevron-right"></i></button>
      </div>
      <div class="list-group" role="radiogroup" aria-label=${t('Position code')}>${shown.map(this.row)}</div>`
    return html`
      ${searchBox({ label: t('Search positions'), text: this.searchText, onInput: this.search })}
      ${found.length ? list() : emptyState({ title: t('No positions found') })}`
  }

  protected frame(title: string, body: TemplateResult) {
    return sheet(this, {
      title,
      body,
      foot: html`<button class="btn btn-primary w-100" @click=${this.onClickSelect}>
        ${t('Select')} ${this.selectedposition?.positionCode}
      </button>`,
    })
  }
}
