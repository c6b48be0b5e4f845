import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { emptyState } from '#ui/states'
import { badgeOf } from '../../shared/peerBadges'
import type { PanelEvaluation } from './evaluation.server'

/** The badges that peers have given the employee. */
export const peersStep = ({ lstOtherFeedback }: PanelEvaluation) =>
  lstOtherFeedback.length
    ? html`<div class="list-group">
        ${lstOtherFeedback.map(
          ({ FeedbackProviderEmployeeCode, FeedbackProviderEmployeeName: name, Reason, BadgeID }) => {
            const given = badgeOf(BadgeID)
            return html`<div class="list-group-item">
            ${avatar(name, faceOf(FeedbackProviderEmployeeCode))}<span><b>${name}</b><small>${Reason}</small></span>
            ${given ? badge('success', given.name) : nothing}
          </div>`
          },
        )}
      </div>`
    : emptyState({ icon: icon('people'), title: t('No feedback from peers') })
