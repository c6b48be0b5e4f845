/*
 * Puts fetched content into a card that is closed at first. reimbursementHistory passes its
 * columns to foldedTable, which passes a table to foldedCard, and there the choice between
 * failure, loading and content is made.
 */
import './foldedCard.css'
import { html, type TemplateResult, t } from '#frame/view'
import { fold } from '#ui/fold'
import { type Fetched, failedLine, loadingRows } from '#ui/states'
import { type Column, table } from '#ui/table'

/** What stands beside a claim, closed at first. A failure shows without opening it. */
export function foldedCard<T>(
  title: string,
  fetched: Fetched<T>,
  content: (value: T | undefined) => TemplateResult,
) {
  const failure = failedLine(fetched, `${title}: ${t('This did not load')}`)
  if (fetched.error) return failure
  // Placeholder rows stand for a first load only. When a value is loaded again, the former one
  // stays in sight.
  const isAwaited = fetched.isLoading && !fetched.value
  return html`${failure}
    <section class="card folded-card" aria-label=${title}>
      ${fold(title, isAwaited ? loadingRows(1) : content(fetched.value), false)}
    </section>`
}

/**
 * Serves for undefined rows as well as for an empty list, since foldedTable tests the length.
 */
export const noRows = () => html`<p class="text-body-secondary mb-0">${t('No data found')}</p>`

/** A table in a closed card, within which it scrolls sideways. */
export const foldedTable = <Row>(
  title: string,
  rows: Fetched<Row[] | undefined>,
  columns: Column<Row>[],
  below?: TemplateResult,
) =>
  foldedCard(
    title,
    rows,
    all => html`${all?.length ? table({ label: title, rows: all, columns }) : noRows()}${below}`,
  )

export const reimbursementHistory = <Row>(rows: Fetched<Row[] | undefined>, columns: Column<Row>[]) =>
  foldedTable(t('Reimbursement History'), rows, columns)
