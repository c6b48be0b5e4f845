/*
 * Shows the deduction slabs of a sick leave as a table, one row for each text in the options.
 */
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { table } from '#ui/table'

/** The pay that is deducted for each stretch of a sick leave: "from days,to days,percent". */
export default class SickLeaveDetails extends View<{ content?: string[] }> {
  override render() {
    const { content = [] } = this.options
    // "1,30,50" as the first text becomes "Slab 1", 1, 30, 50. A text without a comma gives two
    // cells and is dropped; numbering comes before that, so later slabs keep their numbers.
    const slabs = content
      .map((slab, index) => [`${t('Slab')} ${index + 1}`, ...slab.split(',')])
      .filter(cells => cells.length > 2)
    const columns = ['', t('From Days'), t('To Days'), t('Deduction in %')].map((label, index) => ({
      label,
      cell: (cells: string[]) => cells[index],
      isNumber: index > 0,
    }))
    return sheet(this, {
      title: t('Sick leave details'),
      body: table({ label: t('Sick leave details'), rows: slabs, columns }),
    })
  }
}
