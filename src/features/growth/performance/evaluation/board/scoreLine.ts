import { html, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'

/** The score that the server computes from the whole sheet, and by whose ratings. */
export const scoreLine = (
  score: Pick<Fetched<string | undefined>, 'value' | 'error' | 'load'>,
  by = t('All goals, by your ratings'),
) =>
  score.error
    ? failedLine(score, t('The score did not load'))
    : html`<p class="box" role="status"><i class="bi bi-speedometer2"></i><span><b>${t('Goal Score:')} ${score.value || '–'}</b><small>${by}</small></span></p>`
