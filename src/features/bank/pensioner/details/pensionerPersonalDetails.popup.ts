/*
 * Shows the personal details in a sheet, for reading only. The records of the section run together
 * into one list of labels and values. No heading is passed to `pensionerFacts`, so no field is
 * held back as a title.
 */
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { getSectionDetails, type PensionerPart } from './details.server'
import { pensionerFacts } from './fields'

export default class PersonalDetails extends View<{ section: PensionerPart }> {
  private records = new Fetched(this, () => getSectionDetails(this.options.section))

  override render() {
    return sheet(this, {
      title: t('Personal Details'),
      body: this.records.show(
        records =>
          html`${facts(
            records.flatMap(fields => pensionerFacts(fields)),
            { missing: t('Not given') },
          )}`,
        { empty: { title: t('No data found') } },
      ),
    })
  }
}
