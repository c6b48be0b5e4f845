import { html, type TemplateResult } from 'lit'

/** A text with its line breaks, also those written as `<br>`; everything else is shown as it stands. */
export const lines = (text: string): (string | TemplateResult)[] =>
  text.split(/<\/?br\s*\/?>|\r?\n/i).map((line, index) => (index ? html`<br />${line}` : line))
