/*
 * Reads KRAs with their twelve monthly scores and draws them as a table that scrolls sideways. One
 * list of months serves both: it names the fields to read and heads the columns, so scores and
 * headings are matched by position.
 */
import '../roleAppraisal.css'
import { html, t } from '#frame/view'
import { number, type Read, record, text } from '#server/read'
import { table } from '#ui/table'

/**
 * The order is that of the financial year: `scores[0]` is April's and `scores[11]` March's. Moving
 * an entry moves its column.
 */
export const finYearMonthsArray = [
  'Apr',
  'May',
  'Jun',
  'Jul',
  'Aug',
  'Sep',
  'Oct',
  'Nov',
  'Dec',
  'Jan',
  'Feb',
  'Mar',
]

const kra = record({ kraId: text, kraDescription: text, measureDesc: text, defaultWeightage: number })
/**
 * The field names are made from the titles, “Apr” giving `aprScore`, so rewording a title would
 * read a different field.
 */
const months = record(
  Object.fromEntries(finYearMonthsArray.map(title => [`${title.toLowerCase()}Score`, number])),
)

/** A KRA with its score for each month of the financial year. */
export const monthlyRow = (row: unknown) => ({ ...kra(row), scores: Object.values(months(row)) })
export type MonthlyRow = Read<typeof monthlyRow>

/** `name` draws the first cell of a row. */
export const monthlyTable = (
  rows: MonthlyRow[],
  name = (row: MonthlyRow): unknown => row.kraDescription,
) => html`
  <div class="monthly-scores">
    ${table({
      label: t('Monthly scores'),
      rows,
      columns: [
        { label: t('KRA Description'), cell: name },
        { label: t('UOM'), cell: row => row.measureDesc || '-' },
        { label: t('Weightage'), cell: row => row.defaultWeightage ?? '-', isNumber: true },
        ...finYearMonthsArray.map((title, month) => ({
          label: t(title),
          cell: ({ scores }: MonthlyRow) => scores[month] ?? '-',
          isNumber: true,
        })),
      ],
    })}
    <small class="d-block py-2">${t('Scroll sideways for all months.')}</small>
  </div>`
