/*
 * Draws the user's identity card as a sheet with a front and, where there is something for it, a
 * back. The card comes from sessionVars.digitalIDInformation, which showDigitalId fills before it
 * opens the popup. layOut sorts the data into fixed places and rows once, colorsOf turns the
 * server's colours into style values on drawing, and cardArt supplies the drawings. A click on the
 * card or on the button below turns it.
 */
import './digitalIdCard.css'
import { readColor } from '#base/colors'
import { sessionVars } from '#base/vars'
import { html, nothing, state, t, View } from '#frame/view'
import { avatar } from '#ui/person'
import { qrCode } from '#ui/qrCode'
import { sheet } from '#ui/sheet'
import { artOf } from './cardArt'
import type { CardField, DigitalCard } from './identity.server'

/** Where each datum stands: a place of its own, or a row on one of the two sides. */
export function layOut({ digitalIdData, templateCode }: DigitalCard) {
  const isFifth = templateCode === 't5'
  // These names have fixed places and never become rows. A Designation is therefore a row with t5,
  // and the code and address are rows with the other templates.
  const own = [
    'EmployeeName',
    'EmployeePhoto',
    'CompanyLogo',
    ...(isFifth ? ['EmployeeCode', 'CompanyAddress'] : ['Designation']),
  ]
  // A name without a place in this template gives undefined even where the datum exists, so
  // nothing stands on the card twice. Of several data with one name the last counts.
  const value = (name: string) =>
    own.includes(name) ? digitalIdData.findLast(({ fieldName }) => fieldName === name)?.fieldValue : undefined
  const rows = digitalIdData.filter(
    ({ fieldName, fieldValue, fieldDisplayText }) =>
      !own.includes(fieldName) && fieldValue && fieldDisplayText,
  )
  // With t5 the rows all go to the front, whatever isBack says; its back is for the address.
  const isBack = (row: CardField) => row.isBack && !isFifth
  const back = rows.filter(isBack)
  return {
    name: value('EmployeeName') ?? '',
    photo: value('EmployeePhoto'),
    logo: value('CompanyLogo'),
    code: value('EmployeeCode'),
    designation: value('Designation'),
    address: value('CompanyAddress'),
    front: rows.filter(row => !isBack(row)),
    back,
    hasBack: back.length > 0 || !!value('CompanyAddress'),
  }
}

/** A colour as digits, or in any other form that style sheets know. */
const readAnyColor = (text: string) => readColor(text) ?? (CSS.supports('color', text) ? text : undefined)

/** The colours of the artwork; of several entries for one part the last counts. */
export function colorsOf({ colorArray }: DigitalCard) {
  const colors: { primary?: string; secondary?: string; band?: string } = {}
  for (const { code, colorCode } of colorArray) {
    const part = code.toLowerCase()
    const color = readAnyColor(colorCode)
    // An unreadable colour is skipped and does not erase an earlier one. The band follows the last
    // accepted entry of either part: primary, then secondary, leaves it with the secondary colour.
    if (color && (part === 'primary' || part === 'secondary')) colors[part] = colors.band = color
  }
  return colors
}

export default class DigitalIdCard extends View {
  @state() private isFlipped = false
  /**
   * Read once on creation, so it must be set before the popup opens. It also has to stand before
   * places, because fields are set in order and layOut needs the card.
   */
  private card = sessionVars.digitalIDInformation!
  private places = layOut(this.card)

  private flipTheCard() {
    // Without a back the result stays false, so a click on such a card does nothing.
    this.isFlipped = !this.isFlipped && this.places.hasBack
  }

  override render() {
    const { primary, secondary } = colorsOf(this.card)
    const { hasBack } = this.places
    // Without a secondary colour the primary serves for both. Without a primary, --brand is not
    // set here and keeps the value it has outside the card.
    return sheet(this, {
      title: t('Digital ID card'),
      body: html`
        <div
          class="id-card ${this.isFlipped ? 'is-flipped' : ''}"
          data-bs-theme="light"
          style="${primary ? `--brand:${primary};` : ''}${secondary || primary ? `--second:${secondary ?? primary}` : ''}"
          @click=${this.flipTheCard}
        >
          ${this.front()} ${hasBack ? this.back() : nothing}
        </div>`,
      foot: hasBack
        ? html`<button class="btn btn-light w-100" @click=${this.flipTheCard}>
            <i class="bi bi-arrow-left-right"></i>${this.isFlipped ? t('Show the front') : t('Show the back')}
          </button>`
        : undefined,
    })
  }

  /**
   * The side turned away is inert, which keeps it from focus and screen readers while it stays in
   * the document. With t5 the designation has no place, so the code stands under the name.
   */
  private front() {
    const { name, photo, designation, code, front } = this.places
    return html`
      <section aria-label=${t('Front')} ?inert=${this.isFlipped}>
        ${this.top()} ${avatar(name, photo)}
        <div>
          <h2 class="h1">${name}</h2>
          <small>${designation || code}</small>
        </div>
        ${this.rows(front)}
        ${this.card.qrCode ? qrCode(this.card.qrCode, t('QR code of this card')) : nothing} ${this.bottom()}
      </section>`
  }

  private back() {
    const { name, designation, address, back } = this.places
    return html`
      <section aria-label=${t('Back')} ?inert=${!this.isFlipped}>
        ${this.top()}
        <div class="mt-5 pt-4">
          <h2>${name}</h2>
          <small>${designation}</small>
        </div>
        ${this.rows(back)} ${address ? html`<p>${t('Address:')} ${address}</p>` : nothing} ${this.bottom()}
      </section>`
  }

  /**
   * A logo that fails to load is removed, so no broken picture stays on the card.
   */
  private top() {
    const { logo } = this.places
    return html`${artOf(this.card.templateCode).top}${
      logo
        ? html`<img
            class="company"
            src=${logo}
            alt=${t('Company logo')}
            @error=${(event: Event) => (event.target as HTMLElement).remove()}
          />`
        : nothing
    }`
  }

  /**
   * For t7 a plain band replaces the drawing, in the last colour accepted or, without one, the
   * brand colour.
   */
  private bottom() {
    if (this.card.templateCode !== 't7') return artOf(this.card.templateCode).bottom ?? nothing
    return html`<div class="band" style="background:${colorsOf(this.card).band ?? 'var(--brand)'}"></div>`
  }

  private rows(rows: CardField[]) {
    return rows.length
      ? html`<dl class="facts">
          ${rows.map(row => html`<div><dt>${row.fieldDisplayText}</dt><dd>${row.fieldValue}</dd></div>`)}
        </dl>`
      : nothing
  }
}
