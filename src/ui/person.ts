import { html, type TemplateResult } from 'lit'
import { keyed } from 'lit/directives/keyed.js'
import { isOwnCode } from '#base/identity'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { apisController } from '#server/addresses'

declare global {
  interface SessionVars {
    /** The photos of colleagues that the app has shown, by their employee codes in small letters. */
    faces: Map<string, string>
  }
}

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

const isPhoto = (photo?: string | null): photo is string => !!photo && !/(^|\/)NA\.jpg$/i.test(photo)

/**
 * An employee's photo for `avatar`. It is kept by the employee's code, for the screens whose own reply brings none; one's
 * own is known from the login.
 */
export function faceOf(code: string, photo?: string | null): string | null | undefined {
  const key = code.trim().toLowerCase()
  // Some servers have a word for nobody.
  if (/^(na|n\/a|null|[0-]*)$/.test(key)) return photo
  if (isOwnCode(key)) return user?.EmployeePhoto || photo
  if (!isPhoto(photo)) return sessionVars.faces?.get(key)
  sessionVars.faces ??= new Map()
  sessionVars.faces.set(key, photo)
  return photo
}

/** A person's picture; the initials take its place where there is none or it fails, until there is another. */
export function avatar(
  name?: string | null,
  photo?: string | null,
  size: '' | 'lg' | 'sm' = '',
): TemplateResult {
  return html`<span class="avatar ${size && `avatar-${size}`}" aria-hidden="true"
    >${
      isPhoto(photo)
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
