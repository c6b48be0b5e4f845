import type { TemplateResult } from 'lit'
import { html } from 'lit'
import { unsafeHTML } from 'lit/directives/unsafe-html.js'

/** An icon by its name, for tables; in a template write `<i class="bi bi-sun"></i>`. The build puts in the drawing. */
export const icon = (_name: string, drawing = ''): TemplateResult => html`${unsafeHTML(drawing)}`
