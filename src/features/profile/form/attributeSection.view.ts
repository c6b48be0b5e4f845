import { View } from '#frame/view'
import { Fetched } from '#ui/states'
import type { SectionOptions } from '../sectionPage'
import { attributeCard } from './attributeCard'
import { getAttributeLevelDetails } from './section.server'

/** A section that can only be read. `tabId` is what its request names, where that isn't the page's own tab. */
export default class AttributeSection extends View<SectionOptions & { tabId?: string }> {
  private rows = new Fetched(this, () => {
    const { tab, section, tabId = tab.tabId } = this.options
    return getAttributeLevelDetails(tabId, section.sectionId)
  })

  override render() {
    return this.rows.show(attributeCard)
  }
}
