/*
 * Holds the background drawings of the identity card and picks a pair by template code. The code
 * is lowercased first, so "T3" finds the rings; a code outside the table, such as "t1", gets the
 * wave.
 */
import { svg, type TemplateResult } from 'lit'

/**
 * Either half may be missing; the card then shows no drawing at that edge.
 */
interface Art {
  top?: TemplateResult
  bottom?: TemplateResult
}

/**
 * The drawing is 320 units wide whatever the card measures, and "none" lets it stretch to its box
 * instead of keeping its proportions. The shapes must be svg templates too, or the browser would
 * create them as unknown HTML elements.
 */
const draw = (height: number, shapes: TemplateResult) =>
  svg`<svg class="art" aria-hidden="true" viewBox="0 0 320 ${height}" preserveAspectRatio="none">${shapes}</svg>`

const wave: Art = {
  top: draw(
    120,
    svg`<path class="primary-fill" opacity="0.4" d="M0 0h320v96c-70 34-130-22-200-4-50 13-90 26-120 16z"/>
      <path class="primary-fill" d="M0 0h320v74c-80 34-140-16-210 2-50 13-80 22-110 10z"/>`,
  ),
  bottom: draw(
    40,
    svg`<path class="secondary-fill" d="M0 24c80-30 160 16 320-14v30H0z"/>
      <path class="primary-fill" d="M0 32c90-22 190 12 320-10v18H0z"/>`,
  ),
}

const slope: Art = {
  top: draw(
    120,
    svg`<path class="primary-fill" opacity="0.5" d="M0 0h320v64L0 120z"/><path class="primary-fill" d="M0 0h320v40L0 104z"/>
      <path class="secondary-fill" d="M320 40v10L0 114v-10z"/>`,
  ),
  bottom: draw(40, svg`<path class="primary-fill" d="M0 40l320-28v28z"/>`),
}

const rings: Art = {
  top: draw(
    120,
    svg`<path class="primary-fill" d="M0 0h320v96H0z"/><circle class="secondary-fill" cx="320" cy="0" r="64"/>
      <circle class="primary-fill" opacity="0.6" cx="0" cy="96" r="40"/>`,
  ),
  bottom: draw(
    40,
    svg`<path class="primary-fill" d="M0 24h320v16H0z"/><path class="secondary-fill" d="M0 18h320v4H0z"/>`,
  ),
}

const arch: Art = {
  top: draw(
    120,
    svg`<path class="primary-fill" opacity="0.3" d="M0 0h320v80q-160 64-320 0z"/><path class="primary-fill" d="M0 0h320v62q-160 64-320 0z"/>`,
  ),
}

/**
 * Serves t5 and t7. It has no bottom, and for t7 the card puts a coloured band there.
 */
const block: Art = {
  top: draw(
    120,
    svg`<path class="primary-fill" d="M0 0h320v104H0z"/><path class="primary-fill" opacity="0.7" d="M0 104h320v6H0z"/>`,
  ),
}

/** The drawings behind each template's card. */
export const artOf = (templateCode: string): Art =>
  ({ t2: slope, t3: rings, t4: arch, t5: block, t7: block })[templateCode.toLowerCase()] ?? wave
