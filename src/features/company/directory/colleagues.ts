/*
 * Holds the parts that directory pages share: a row for a colleague, a paged list of such rows,
 * and the bar around a search box. State and requests stay with the page, which passes in its
 * list, its box and what the buttons do.
 */
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import type { DirectoryEntry } from '#ui/directory.server'
import { icon } from '#ui/icon'
import type { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'

export const colleagueRow = (colleague: DirectoryEntry) => {
  // The whole entry goes on to the popup, which therefore needs no request of its own. Somebody
  // without a name is listed by their code.
  const { name, code, photo, designation, department } = colleague
  return html`<button class="list-group-item list-group-item-action" @click=${() => showPopup('colleague', { colleague })}>
    ${avatar(name, faceOf(code, photo))}
    <span>
      <b>${name || code}</b>
      <small>${dotted(code, designation)}</small>
      <small>${department}</small>
    </span>
    <i class="bi bi-chevron-right"></i>
  </button>`
}

/**
 * The list itself asks for further pages; here it only learns how to draw a row and what to say
 * when there are none.
 */
export const colleagueList = (list: Paged<DirectoryEntry>) =>
  list.show(colleagueRow, { empty: { icon: icon('person-lines-fill'), title: t('Nobody found') } })

/** The box of a directory, with its two buttons; `cancel` only where there is something to cancel. */
export const searchBar = (box: unknown, search: () => unknown, cancel?: () => unknown) => html`
  <div class="d-flex align-items-start gap-1">
    <div class="flex-fill">${box}</div>
    ${
      cancel &&
      html`<button class="btn btn-icon" aria-label=${t('Cancel')} @click=${cancel}><i class="bi bi-x-lg"></i></button>`
    }
    <button class="btn btn-light btn-icon" aria-label=${t('Find')} @click=${search}><i class="bi bi-arrow-right"></i></button>
  </div>`
