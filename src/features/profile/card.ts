/*
 * Draws the card at the top of the profile's pages from the signed-in user's data, with variants
 * for a brief card, for the PF index and for a picture that can be changed.
 */
import './profile.css'
import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { dotted } from '#base/lines'
import { user } from '#base/user'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import type { ProfilePicture } from './aboutMe/picture'

interface Card {
  /** Leaves out designation and location. */
  isBrief?: boolean
  /** Names the code as the PF index. */
  hasPfIndex?: boolean
  /** Its button stands at the end of the name's row. */
  picture?: ProfilePicture
}

/**
 * A line without text is left out altogether, so a missing mobile number leaves no bare icon.
 */
const line = (sign: TemplateResult, text?: string) =>
  text ? html`<li>${sign}<span>${mailText(text)}</span></li>` : nothing

/** Whose profile this is. */
export function profileCard({ isBrief, hasPfIndex, picture }: Card = {}) {
  // The user may be missing; the card then still stands, with `--` for the mail address.
  const { EmployeePhoto, Email, MobileNo, Designation, Location } = user ?? {}
  const name = getEmployeeName()
  const code = getEmployeeCode().toUpperCase()
  // With the PF index the designation is shown even on a brief card, and as `--` where there is
  // none.
  const parts = hasPfIndex
    ? [`${t('PF Index')} - ${code}`, Designation || '--']
    : [code, !isBrief && Designation]
  const position = dotted(...parts, picture?.isPending && t('New picture pending'))
  // The photo is a label for `changePicture`, so a tap on it acts on the element with that id.
  return html`
    <section class="card profile-card" aria-label=${t('Profile card')}>
      <div class="item">
        <label for="changePicture">${avatar(name, EmployeePhoto, 'lg')}</label>
        <span><h2>${name}</h2><small>${position}</small></span>
        ${picture?.control()}
      </div>
      <ul class="small">
        ${line(html`<i class="bi bi-envelope"></i>`, Email || '--')}
        ${line(html`<i class="bi bi-telephone"></i>`, MobileNo)}
        ${isBrief ? nothing : line(html`<i class="bi bi-geo-alt"></i>`, Location)}
      </ul>
    </section>`
}
