/*
 * Shows the form as a preview and makes a PDF of it on request. Both come from the same template
 * and the same dataModel, so they agree in content.
 */
import { oneAtATime } from '#base/oneAtATime'
import { openFile } from '#device/files'
import { loading } from '#frame/loader'
import { alert } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { InvestmentDeclaration } from '../records'
import { form12bb } from './form12bb'

export default class Form12bb extends View<{ dataModel: InvestmentDeclaration }> {
  private printForm12BB = oneAtATime(async () => {
    // The PDF code is loaded on the first press only. A failed import and a failed drawing both
    // end as undefined, which leads to the alert below.
    const pdf = await import('#ui/makePdf')
      .then(({ makePdf }) => makePdf(form12bb(this.options.dataModel)))
      .catch(() => undefined)
      .finally(loading())
    // Once the view is gone, neither the file nor the alert should appear.
    if (this.signal.aborted) return
    if (pdf) await openFile(pdf, 'form12BB.pdf')
    else await alert({ title: t('File download error') })
  })

  override render() {
    return sheet(this, {
      title: t('Form 12BB'),
      body: html`<div role="group" aria-label=${t('Preview')} tabindex="0">${form12bb(this.options.dataModel)}</div>`,
      foot: html`<button class="btn btn-primary w-100" @click=${this.printForm12BB}>
        <i class="bi bi-download"></i>${t('Download PDF')}
      </button>`,
    })
  }
}
