import { inOneLine } from '#base/lines'
import { html, t } from '#frame/view'

/** How long a day's corrected times last. Whoever took am for pm reads that they end on the next day. */
export const totalBox = (length = '', inTime = '', outTime = '') =>
  html`<p class="box bg-primary-subtle text-primary justify-content-between" role="status">
    ${t('Total')}<b>${
      length ? inOneLine(`${length} ${t('Hrs')}`, outTime <= inTime && t('until the next day')) : '–'
    }</b>
  </p>`
