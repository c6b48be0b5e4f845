import './paper.css'
import { html, type TemplateResult } from 'lit'

/** A document as it is printed: to look at, and for `makePdf`. */
export const paper = (className: string, content: TemplateResult): TemplateResult =>
  html`<article class="paper ${className}">${content}</article>`
