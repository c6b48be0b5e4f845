/*
 * Shows the holder of a card that the server found valid, and asks whether to go on.
 * checkDigitalSignature opens it with the server's data and passes its result to
 * scanQRCodeDigitalSignature, which scans again on true.
 */
import './digitalIdCard.css'
import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import type { CardHolder } from './identity.server'

/** Whose identity card was scanned; gives true where the user wants to scan the next one. */
export default class ScanDigitalIdSuccess extends View<{ userDetails: CardHolder }, boolean> {
  override render() {
    const { userDetails: holder } = this.options
    // Rows without a value are dropped here, so a holder with just a code gets a single row.
    const details = [
      [t('Employee code'), holder.employeeCode],
      [t('Department'), holder.department],
      [t('Location'), holder.location],
    ].filter(([, value]) => value)
    // "Ok and Close" closes without a value, which ends the round of scans; "Scan next" gives
    // true. The message box appears only where the server sent a text.
    return sheet(this, {
      title: t('Success'),
      body: html`
        <div class="item p-0 scanned-holder">
          ${avatar(holder.employeeName, holder.employeePhoto, 'lg')}
          <span><b>${holder.employeeName}</b><small>${holder.designation}</small></span>
          ${badge('success', 'Valid')}
        </div>
        <div class="my-3">${facts(details)}</div>
        ${holder.message ? html`<p class="box"><i class="bi bi-patch-check"></i>${t(holder.message)}</p>` : nothing}`,
      foot: html`
        <div class="d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${() => this.close()}>${t('Ok and Close')}</button>
          <button class="btn btn-primary flex-fill" @click=${() => this.close(true)}>
            <i class="bi bi-qr-code-scan"></i>${t('Scan next')}
          </button>
        </div>`,
    })
  }
}
