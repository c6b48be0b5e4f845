import { html, nothing, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'

/** The score that the server computes from the whole sheet, and by whose ratings, where it says so. */
export const scoreLine = (
  score: Pick<Fetched<string | undefined>, 'value' | 'error' | 'load'>,
  by?: string,
) =>
  score.error
    ? failedLine(score, t('The score did not load'))
    : html`<p class="box" role="status"><i class="bi bi-speedometer2"></i><span><b>${t('Goal Score:')} ${score.value || '–'}</b>${by ? html`<small>${by}</small>` : nothing}</span></p>`
