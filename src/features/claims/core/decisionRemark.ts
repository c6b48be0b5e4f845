import { html, nothing, t } from '#frame/view'

/** Why a claim was returned, rejected or cancelled, at the foot of its card. */
export const decisionRemark = (remark: string) =>
  remark
    ? html`<p class="box mx-3 mb-3 py-2"><span><small>${t('Remarks')}</small>${remark}</span></p>`
    : nothing
