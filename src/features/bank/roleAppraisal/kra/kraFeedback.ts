import { type AnyView, html, nothing, t } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { answerBox } from '../parts'
import { type KraFeedback, type OfRequest, saveRepaFeedbackReply } from './kra.server'

/** What the employee wants changed, and the RepA's answer. */
export const feedbackBoxes = ({ employeeFeedback, repaFeedBack }: KraFeedback) => html`
  ${answerBox(t("Employee's feedback"), employeeFeedback)}
  ${repaFeedBack ? answerBox(t("Reporting authority's reply"), repaFeedBack) : nothing}`

/** True once the RepA's answer is sent. */
export const askReply = (host: AnyView, role: OfRequest) =>
  askRemark(
    host,
    { title: t('Reply on feedback'), btnText: t('Submit'), remarkLabel: t('Your answer'), remarkLimit: 2000 },
    remark => saveRepaFeedbackReply(role, remark),
  )
