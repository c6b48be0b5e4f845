import { html, type TemplateResult } from 'lit'
import { keyed } from 'lit/directives/keyed.js'
import { isOwnCode } from '#base/identity'
import { user } from '#base/user'
import { apisController } from '#server/addresses'
import { isPhoto, knownFaces, lateFace } from './faces'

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

/** An address; or the code of a colleague whom a reply only names. */
type Photo = string | null | undefined | { code: string }

/**
 * An employee's photo for `avatar`. It is kept by the employee's code, for the screens whose own reply brings none; one's
 * own is known from the login.
 */
export function faceOf(code: string, photo?: string | null): Photo {
  const key = code.trim().toLowerCase()
  // Some servers have a word for nobody.
  if (/^(na|n\/a|null|[0-]*)$/.test(key)) return photo
  if (isOwnCode(key)) return user?.EmployeePhoto || photo
  if (isPhoto(photo)) knownFaces().set(key, photo)
  return photo === undefined ? { code: key } : knownFaces().get(key)
}

/** Of an upright photo the circle shows the upper part, where the face is: by the photo's quarter turns to the right. */
export const facePlaces = ['50% 25%', '25% 50%', '50% 75%', '75% 50%']

/** A person's picture; the initials take its place where there is none or it fails, until there is another. */
export function avatar(name?: string | null, photo?: Photo, size: '' | 'lg' | 'sm' = ''): TemplateResult {
  const draw = (address?: string | null) =>
    isPhoto(address)
      ? keyed(
          // The initials of a name that comes later take the place of those before.
          `${name} ${address}`,
          html`<img
            alt=""
            loading="lazy"
            style="object-position: ${facePlaces[0]}"
            src=${photoAddress(address)}
            @error=${(event: Event) => (event.target as HTMLElement).replaceWith(initials(name))}
          />`,
        )
      : initials(name)
  return html`<span class="avatar ${size && `avatar-${size}`}" aria-hidden="true"
    >${photo && typeof photo === 'object' ? lateFace(photo.code, draw) : draw(photo)}</span
  >`
}

/** For a list's row: two people may have the same name. */
export const nameAndCode = (name: string, code: string): TemplateResult =>
  html`<b class="d-inline">${name}</b> <small class="d-inline">${code}</small>`
