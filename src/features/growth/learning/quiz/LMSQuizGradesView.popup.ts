/*
 * Shows a learner's attempts at one quiz as a table in a sheet. The quiz comes in as the view's
 * options: its id selects the attempts and its name is the title, with a general one if the name
 * is empty. A date, result or mark that is empty shows the text for `na`, and a quiz without
 * attempts gets a message in place of the table.
 */
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { table } from '#ui/table'
import type { QuizTopic } from '../courses/course'
import { fetchGrades } from './quiz.server'

/** The learner's earlier attempts at a quiz. */
export default class LMSQuizGradesView extends View<QuizTopic> {
  private attempts = new Fetched(this, () => fetchGrades(this.options.id))

  override render() {
    return sheet(this, {
      title: this.options.name || t('Attempts'),
      body: this.attempts.show(
        rows =>
          table({
            label: t('Attempts'),
            rows,
            columns: [
              { label: t('Date'), cell: row => row.attempted_date || t('na') },
              { label: t('Result'), cell: row => row.result || t('na') },
              { label: t('Marks'), cell: row => row.marks_obtained || t('na'), isNumber: true },
            ],
          }),
        { empty: { title: t('No attempts yet') } },
      ),
    })
  }
}
