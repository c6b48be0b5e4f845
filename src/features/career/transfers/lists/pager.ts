import { html, nothing } from 'lit'
import { repeat } from 'lit/directives/repeat.js'
import { t } from '#base/translate'

const mostNumbers = 5

/** The pages that are offered: the present one, and those around it. */
export function pagesOffered(page: number, last: number) {
  const length = Math.min(mostNumbers, last)
  const first = Math.max(1, Math.min(page - Math.floor(mostNumbers / 2), last - length + 1))
  return Array.from({ length }, (_, index) => first + index)
}

interface Pager {
  /** Counted from 1. */
  page: number
  last: number
  onChange: (page: number) => void
}

/** The numbers of a list's pages; nothing where there is only one. */
export const pager = ({ page, last, onChange }: Pager) =>
  last > 1
    ? html`<nav class="d-flex justify-content-center gap-1 mt-3" aria-label=${t('Pages')}>
        ${repeat(
          pagesOffered(page, last),
          number => number,
          number => html`<button
            class="btn btn-icon fs-6 ${number === page ? 'btn-primary' : 'btn-light'}"
            type="button"
            aria-label="${t('Page')} ${number}"
            aria-current=${number === page ? 'page' : nothing}
            @click=${() => onChange(number)}
          >
            ${number}
          </button>`,
        )}
      </nav>`
    : nothing
