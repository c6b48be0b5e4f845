import { html, type TemplateResult } from 'lit'
import { keyed } from 'lit/directives/keyed.js'
import { apisController } from '#server/addresses'

/** "PN" for "Priya Nair (E1001)". */
const initials = (name?: string | null) => {
  const words = (name ?? '')
    .replace(/\(.*?\)/g, ' ')
    .trim()
    .split(/\s+/)
  return (words.length > 1 ? words[0]![0]! + words.at(-1)![0]! : words[0]!.slice(0, 2)).toUpperCase()
}

export const photoAddress = (photo: string) =>
  /^(https?:|data:|blob:|\/)/.test(photo) ? photo : apisController.base('_image_path') + photo

/** A person's picture; the initials take its place where there is none or it fails, until there is another. */
export function avatar(
  name?: string | null,
  photo?: string | null,
  size: '' | 'lg' | 'sm' = '',
): TemplateResult {
  const hasPhoto = !!photo && !/(^|\/)NA\.jpg$/i.test(photo)
  return html`<span class="avatar ${size && `avatar-${size}`}" aria-hidden="true"
    >${
      hasPhoto
        ? keyed(
            photo,
            html`<img
              src=${photoAddress(photo)}
              alt=""
              loading="lazy"
              @error=${(event: Event) => (event.target as HTMLElement).replaceWith(initials(name))}
            />`,
          )
        : initials(name)
    }</span
  >`
}

/** For a list's row: two people may have the same name. */
export const nameAndCode = (name: string, code: string): TemplateResult =>
  html`<b class="d-inline">${name}</b> <small class="d-inline">${code}</small>`
