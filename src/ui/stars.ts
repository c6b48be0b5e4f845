/*
 * Draws ratings as a row of star icons, once as an image with a spoken text and once as a group of
 * radio buttons. Both build their row from the same helpers, so a value looks the same in either.
 * No rating is kept here: a change goes to `onChange`, and the icons follow when the caller
 * renders with the new value.
 */
import './stars.css'
import { html, nothing, type TemplateResult } from 'lit'
import { live } from 'lit/directives/live.js'
import { t } from '#base/translate'
import { faultText } from './field'

const upTo = (most: number) => Array.from({ length: most }, (_, index) => index + 1)

const said = (value: number, most: number) => t('{value} out of {most} stars', { value, most })

function star(number: number, value: number) {
  // The bounds lie a quarter below each half step. For 3.3, star 3 is full, star 4 is half since
  // 3.3 >= 3.25, and star 5 stays empty.
  if (value >= number - 0.25) return html`<i class="bi bi-star-fill"></i>`
  return value >= number - 0.75 ? html`<i class="bi bi-star-half"></i>` : html`<i class="bi bi-star"></i>`
}

/** A rating to read, to the nearest half star. */
export const stars = (value: number | undefined, most = 5): TemplateResult =>
  html`<span class="stars" role="img" aria-label=${value === undefined ? t('Not rated') : said(value, most)}
    >${upTo(most).map(number => star(number, value ?? 0))}</span
  >`

interface StarRating {
  /**
   * Also the `name` that joins the radios into one group, so two ratings in a form need different
   * ids.
   */
  id: string
  label: string
  /** 0 while none is given. */
  value: number
  most?: number
  error?: string
  onChange: (value: number) => void
}

/** A rating to give. */
export const starRating = ({
  id,
  label,
  value,
  most = 5,
  error,
  onChange,
}: StarRating): TemplateResult => html`
  <div>
    <div
      class="box flex-wrap justify-content-between py-2"
      role="radiogroup"
      aria-label=${label}
      aria-describedby=${error ? `${id}_error` : nothing}
    >
      <span>${label}</span>
      <span class="stars">
        ${upTo(most).map(
          number => html`<label>
            <input
              class=${error ? 'is-invalid' : ''}
              id=${number === 1 ? id : nothing}
              type="radio"
              name=${id}
              aria-label=${said(number, most)}
              .checked=${live(number === value)}
              @change=${() => onChange(number)}
            />${star(number, value)}
          </label>`,
        )}
      </span>
    </div>
    ${faultText(error, id)}
  </div>`
