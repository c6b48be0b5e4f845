import { html, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'

/** The score that the server computes from the whole sheet. */
export const scoreLine = (score: Pick<Fetched<string | undefined>, 'value' | 'error' | 'load'>) =>
  score.error
    ? failedLine(score, t('The score did not load'))
    : html`<p class="box" role="status"><i class="bi bi-speedometer2"></i><b>${t('Goal Score:')} ${score.value || '–'}</b></p>`
