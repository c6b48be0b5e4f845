/*
 * Fetches the user's own competencies and draws them as cards for reading. The caller owns the
 * Fetched and passes it in, so any view can place the cards within its own layout.
 */
import type { TemplateResult } from 'lit'
import { t } from '#base/translate'
import { showPopup } from '#frame/popups'
import { quiet } from '#server/servers'
import type { Fetched } from '#ui/states'
import { type Cluster, clusters } from '../shared/competencies.server'
import { competencyCards } from '../shared/competencyCards'
import { pms } from '../shared/request'

export const pmsGetMyCompetencies = () => pms.get('pmsGetMyCompetencies', undefined, clusters, quiet)

/** What the user is expected to be good at; each competency opens its legend. */
export const myCompetencies = (fetched: Fetched<Cluster[]>): TemplateResult =>
  fetched.show(
    all =>
      competencyCards(all, {
        label: () => t('Rating levels'),
        // The same popup serves for rating; isReadOnly turns it into a legend, and its result is
        // not used.
        run: competency => showPopup('pmsEvaluateRating', { competency, isReadOnly: true }),
      }),
    { empty: { title: t('No competencies'), text: t('The competencies of your role appear here.') } },
  )
