import { html, nothing, type TemplateResult, t } from '#frame/view'
import { coming, type Fetched, failedLine } from '#ui/states'

/** More would push what can be claimed out of sight. All of them stand in the history. */
const mostShown = 5

/** Who would claim the same anew sees that it has been begun, or has come back. */
export function openClaimList<Claim>(
  { value, error, isLoading, load }: Fetched<Claim[]>,
  content: (claim: Claim) => TemplateResult,
  open: (claim: Claim) => unknown,
) {
  const row = (claim: Claim) => html`
    <button class="list-group-item list-group-item-action" @click=${() => open(claim)}>
      ${content(claim)}<i class="bi bi-chevron-right"></i>
    </button>`
  return html`
    ${value?.length ? html`<div class="list-group">${value.slice(0, mostShown).map(row)}</div>` : nothing}
    ${isLoading ? coming : nothing} ${failedLine({ error, load }, t('Your open claims did not load'))}`
}
