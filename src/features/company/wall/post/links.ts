import { html } from 'lit'
import { lines } from '#base/lines'

const web = /\b(?:https?|ftp):\/\/[-\w+&@#/%?=~|!:,.;]*[-\w+&@#/%=~|]/
const www = /www\.\S+\b/
const mail = /[\w.]+@[a-z_-]+(?:\.[a-z]{2,})+(?!\.?[\w-])/
const anyAddress = new RegExp(`(${web.source})|(${www.source})|${mail.source}`, 'gi')

type Piece = string | { text: string; address: string }

/** A text cut into its web and mail addresses and what stands between them. */
export function splitLinks(text: string): Piece[] {
  const pieces: Piece[] = []
  let end = 0
  for (const { 0: found, 1: isWeb, 2: isWww, index } of text.matchAll(anyAddress)) {
    if (isWww && text[index - 1] === '/') continue
    const address = isWeb ? found : isWww ? `https://${found}` : `mailto:${found}`
    pieces.push(text.slice(end, index), { text: found, address })
    end = index + found.length
  }
  return [...pieces, text.slice(end)].filter(Boolean)
}

/** What somebody has written, with its addresses as links. */
export const linkedText = (text: string) =>
  splitLinks(text).map(piece =>
    typeof piece === 'string'
      ? lines(piece.replaceAll('\t', '\u00a0'.repeat(4)))
      : html`<a href=${piece.address}>${piece.text}</a>`,
  )
