import './rewards.css'
import { html, type TemplateResult } from 'lit'

/** Tiles that stand for those on their way, as high as they will be: what lies below stays where it is. */
export const loadingTiles = (height: string): TemplateResult => html`
  <div class="strip rnr-tiles placeholder-glow mb-3" style="min-height:${height}" aria-hidden="true">
    ${Array.from({ length: 4 }, () => html`<span class="tile"><span class="icon placeholder"></span></span>`)}
  </div>`
