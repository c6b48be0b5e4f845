/*
 * Reads the list of sections and gives each to a `pensionerDetailsItemView`, in the order of the
 * list. No records are read here: an item gets just its section and asks for the rest itself.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { getTabSections } from './details.server'

/** The pensioner's own profile, in the sections that the server lists. */
export default class PensionerDetails extends View {
  private sections = new Fetched(this, getTabSections)

  override render() {
    return this.sections.show(
      sections =>
        html`<div class="stack">${sections.map(section => view('pensionerDetailsItemView', { section }))}</div>`,
      { empty: { title: t('No details'), text: t("A pensioner's details appear here.") } },
    )
  }
}
