/*
 * Draws the family members fetched for one type of certificate as tick boxes and keeps the ids of
 * those that are ticked. The form holds the choice: the ticks are drawn from its ids, and a change
 * of a tick writes a new list back to it. The certificate type decides what is fetched, how many
 * must be ticked and whether the card starts open.
 */
import { type AnyView, html, t } from '#frame/view'
import type { Id } from '#server/read'
import { dayText } from '#ui/dayName'
import { faultText, tick } from '#ui/field'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import { type CertificateMember, getPassportMemberDetails } from './certificate.server'

/** The family members whom a certificate may name. */
export class Members {
  readonly #form: Form<{ ids: Id[] }>
  readonly #members: Fetched<CertificateMember[]>
  readonly #isOpenAtFirst: boolean

  constructor(host: AnyView, masterType: string) {
    const needsOne = masterType === 'IdentityCertificate'
    // The count must be exactly one for an IdentityCertificate, so no tick and two ticks both give
    // the text. For another type the result is `false`, even with nothing ticked.
    this.#form = new Form(host, { ids: [] as Id[] }, ({ ids }) => ({
      ids: needsOne && ids.length !== 1 && 'Please select one family member.',
    }))
    this.#members = new Fetched(host, () => getPassportMemberDetails(masterType))
    this.#isOpenAtFirst = masterType !== 'PrivateVisitAbroad'
  }

  get ids() {
    return this.#form.values.ids
  }

  check() {
    return this.#form.check()
  }

  show() {
    const rows = this.#members.show(members =>
      members.length
        ? html`<div class="form">${members.map(member => this.#row(member))}</div>`
        : html`<p class="mb-0">${t('No family member is on record.')}</p>`,
    )
    return html`<section class="card card-body" aria-label=${t('Family members')}>
      ${fold(t('Family members'), rows, this.#isOpenAtFirst)} ${faultText(this.#form.error('ids'))}
    </section>`
  }

  #row({ id, name, born, relationship }: CertificateMember) {
    // The member's own id is taken out before it may be added, so it can't stand twice. With ids 3
    // and 5, ticking 7 gives 3, 5, 7, and unticking 3 gives 5.
    const others = this.ids.filter(other => other !== id)
    return tick({
      label: html`<span>
        ${name || '-'}
        <small class="d-block">${t(relationship) || '-'} · ${dayText(born) || '-'}</small>
      </span>`,
      isOn: this.ids.includes(id),
      onChange: isOn => this.#form.set({ ids: isOn ? [...others, id] : others }),
    })
  }
}
