import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import type { CardHolder } from './identity.server'

declare global {
  interface Popups {
    scanDigitalIdSuccess: ScanDigitalIdSuccess
  }
}

interface ScanSuccess {
  title: string
  userDetails: CardHolder
  /** Offers to scan another card. */
  nextQRScanOn?: boolean
  /** The closing button's label. */
  btn1Name: string
}

/** Whose identity card was scanned; gives true where the user wants to scan the next one. */
export default class ScanDigitalIdSuccess extends View<ScanSuccess, boolean> {
  override render() {
    const { title, userDetails: holder, nextQRScanOn, btn1Name } = this.options
    const details = [
      [t('Employee code'), holder.employeeCode],
      [t('Department'), holder.department],
      [t('Location'), holder.location],
    ].filter(([, value]) => value)
    return sheet(this, {
      title,
      body: html`
        <div class="item p-0">
          ${avatar(holder.employeeName, holder.employeePhoto, 'lg')}
          <span><b>${holder.employeeName}</b><small>${holder.designation}</small></span>
          ${badge('success', 'Valid')}
        </div>
        <div class="my-3">${facts(details)}</div>
        ${holder.message ? html`<p class="box"><i class="bi bi-patch-check"></i>${t(holder.message)}</p>` : nothing}`,
      foot: html`
        <div class="d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${() => this.close()}>${btn1Name}</button>
          ${
            nextQRScanOn
              ? html`<button class="btn btn-primary flex-fill" @click=${() => this.close(true)}>
                  <i class="bi bi-qr-code-scan"></i>${t('Scan next')}
                </button>`
              : nothing
          }
        </div>`,
    })
  }
}
