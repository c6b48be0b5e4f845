/*
 * Draws a card for each cab of the request and lets the user add or remove cabs. The sections are
 * built anew from the request at each drawing, and every change goes back through set.
 * validateCabData judges the step.
 */
import { keyed } from 'lit/directives/keyed.js'
import { html, t } from '#frame/view'
import { validateCabData } from './checks'
import type { TravelField } from './configuration'
import { cabSections, type TravelSection } from './request'
import { inIndia, placesWithin, TravelStep } from './step'

/** The cabs of a trip. */
export default class CabStep extends TravelStep {
  protected faults = validateCabData

  /**
   * The new card exists only after the next drawing, so scrolling waits for updateComplete.
   */
  private manageMultipleCabs = async () => {
    this.set(this.request, { cabs: [...this.request.cabs, {}] })
    await this.updateComplete
    ;[...this.querySelectorAll('section')].at(-1)?.scrollIntoView({ block: 'center' })
  }

  private cab(section: TravelSection, index: number) {
    const { request } = this
    const choices = placesWithin(request.travelType === 'domestic' ? inIndia : { isCitiesOnly: true })
    const places = (field: TravelField) =>
      field.kind === 'place' ? this.placeControl(section, field, { choices }, true) : undefined
    const remove = () => this.set(request, { cabs: request.cabs.toSpliced(index, 1) })
    const title = index ? `Cab Details ${index + 1} (Optional)` : t('Travel details')
    // Keyed by the object with the entries, so that after a removal the next cab doesn't take over
    // the controls of the removed one. The first cab can't be removed.
    return keyed(section.entered, this.card(title, this.fields(section, places), index ? remove : undefined))
  }

  protected content() {
    const sections = cabSections(this.request, this.configuration)
    return html`${this.sponsoredNote('cab')} ${sections.map((section, index) => this.cab(section, index))}
    ${this.addButton(t('Add a cab'), this.manageMultipleCabs)}`
  }
}
