import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import type { Address } from '#frame/pages'

interface Section {
  title: string
  /** Where all of it is shown: a page, or here. */
  all?: { label?: string; route?: Address; onClick?: () => void }
  /** The content is a strip with more cards than a wide window shows: buttons move it by one card. */
  hasArrows?: boolean
}

const move = (cards: number) => (event: Event) => {
  const strip = (event.currentTarget as HTMLElement).closest('section')!.querySelector('.cards_h')!
  strip.scrollBy({ left: cards * (strip.firstElementChild!.clientWidth + 8), behavior: 'smooth' })
}

const link = ({ label = t('See all'), route, onClick }: NonNullable<Section['all']>) =>
  route
    ? html`<a href="#${route}" @click=${onClick}>${label}</a>`
    : html`<button class="btn btn-link btn-sm px-0" @click=${onClick}>${label}</button>`

/** A part of a page under its own heading. */
export const section = (
  { title, all, hasArrows }: Section,
  content: TemplateResult | typeof nothing,
): TemplateResult => html`
  <section aria-label=${title}>
    <div class="head">
      <h2>${title}</h2>
      ${
        hasArrows
          ? html`<span class="arrows">
              <button class="btn btn-icon" aria-label=${t('Previous')} @click=${move(-1)}>
                <i class="bi bi-chevron-left"></i>
              </button>
              <button class="btn btn-icon" aria-label=${t('Next')} @click=${move(1)}>
                <i class="bi bi-chevron-right"></i>
              </button>
            </span>`
          : nothing
      }
      ${all ? link(all) : nothing}
    </div>
    ${content}
  </section>`
