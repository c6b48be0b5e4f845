import { html, nothing, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'

const tones: [RegExp, Tone][] = [
  [/^approved/i, 'success'],
  [/^rejected/i, 'danger'],
  [/^(pending|returned)/i, 'warning'],
]

/** Where a claim stands, or what an approver made of it. */
export const claimStatusBadge = (status: string) =>
  status ? badge(tones.find(([word]) => word.test(status))?.[1] ?? 'secondary', status) : nothing

/** Why a claim was returned, rejected or cancelled, at the foot of its card. */
export const decisionRemark = (remark: string) =>
  remark
    ? html`<p class="box mx-3 mb-3 py-2"><span><small>${t('Remarks')}</small>${remark}</span></p>`
    : nothing
