import { repeat } from 'lit/directives/repeat.js'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import type { SectionOptions } from '../../sectionPage'
import { getNominationMaster } from './nominations.server'

declare global {
  interface Views {
    nominationDetails: NominationDetails
  }
}

/** A card for each type of nomination. */
export default class NominationDetails extends View<SectionOptions> {
  private types = new Fetched(this, () => getNominationMaster(this.place))

  private get place() {
    const { tab, section } = this.options
    return { tabId: tab.tabId, sectionId: section.sectionId, role: tab.role }
  }

  override render() {
    return this.types.show(
      types => html`<div class="stack">
        ${repeat(
          types,
          ({ nominationTypeID }) => nominationTypeID,
          type =>
            view('nominationCard', {
              nomination: { ...this.place, ...type },
              approval: this.options.approval,
              onPopupClosed: this.types.load,
            }),
        )}
      </div>`,
      { empty: { title: t('No data found') } },
    )
  }
}
