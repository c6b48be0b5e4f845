/*
 * Makes PDFs of the monthly scores and of the formula, each headed with the employee's name and
 * the year, then saves and opens them. Both go through `save`, which differs only in title and
 * content.
 */
import { getEmployeeName } from '#base/identity'
import { saveAndOpen } from '#device/files'
import { loading } from '#frame/loader'
import { html, type TemplateResult, t } from '#frame/view'
import { paper } from '#ui/paper'
import { yearName } from '../years'
import { finYearMonthsArray, type MonthlyRow } from './monthlyScores'

export const formula = '(Actual - Hurdle / Target - Hurdle) * Weightage'

async function save(title: string, content: TemplateResult) {
  const head = html`<header><h2>${t(title)}</h2><p>${getEmployeeName()}, ${yearName()}</p></header>`
  // The PDF code is loaded only when a download is asked for. The loading indicator covers both
  // that and the drawing, and ends even if either fails; nothing is saved then.
  const blob = await import('#ui/makePdf')
    .then(({ makePdf }) => makePdf(paper('', html`${head}${content}`)))
    .finally(loading())
  await saveAndOpen({ blob, name: `${title} ${yearName()}.pdf` })
}

/** The months stand below each other: side by side they would not fit the page. */
export function saveScores(rows: MonthlyRow[]) {
  // Makes one table row with a cell per KRA, so the KRAs run across the page. A score of 0 is
  // kept, and only a missing one becomes a dash.
  const line = (label: string, cell: (row: MonthlyRow) => unknown) =>
    html`<tr><th>${t(label)}</th>${rows.map(row => html`<td>${cell(row) ?? '-'}</td>`)}</tr>`
  return save(
    'KRA Score',
    html`<table>
      <thead><tr><th>${t('KRA')}</th>${rows.map(row => html`<th>${row.kraDescription}</th>`)}</tr></thead>
      <tbody>
        ${line('UOM', row => row.measureDesc)} ${line('Weightage', row => row.defaultWeightage)}
        ${finYearMonthsArray.map((title, month) => line(title, ({ scores }) => scores[month]))}
      </tbody>
    </table>`,
  )
}

export const saveFormula = () => save('Score Calculation Formula', html`<p>${t(formula)}</p>`)
