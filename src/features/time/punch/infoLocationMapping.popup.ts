/*
 * Explains in a sheet how to request a work location, with fixed, translated steps and no data to
 * load.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** How to ask for a work location. */
export default class InfoLocationMapping extends View {
  override render() {
    // The order counts: each entry becomes one numbered item of the list.
    const steps = [
      t('Tap the place on the map, search its address, type its coordinates or take where you are now.'),
      t('Enter the date from which you work there, and how far from that place you can punch.'),
      t('Send the request. Once it is approved, you can punch there.'),
    ]
    return sheet(this, {
      title: t('Request a work location'),
      body: html`<ol class="stack">${steps.map(step => html`<li>${step}</li>`)}</ol>`,
    })
  }
}
