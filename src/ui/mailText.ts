import { html } from 'lit'

/** An e-mail address, which breaks before its "@" if it has to. */
export const mailText = (address: string) =>
  address.split(/(?=@)/).map((part, index) => (index ? html`<wbr />${part}` : part))
