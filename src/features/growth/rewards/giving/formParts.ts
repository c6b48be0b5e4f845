import { hasSpecialCharacters } from '#base/checkText'
import { inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { backButtonHandler } from '#frame/back'
import { confirm, tell } from '#frame/popups'
import { view } from '#frame/slot'
import { toastrMessage } from '#frame/toast'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { approverRows, type ListedApprover } from '#ui/approverRows'
import { type Fetched, failedLine } from '#ui/states'
import { allowing } from '#ui/typing'
import { badgePicture } from '../badgePicture'
import type { Badge } from './giving.server'

/** Why somebody gets a badge. */
export const reasonText = allowing({ test: char => !hasSpecialCharacters(char) })

export const badgeRow = ({ badgeName, BadgeDescription, badgeImage }: Badge): TemplateResult => html`
  <div class="box py-2">
    ${badgePicture(badgeImage)}
    <span><b>${badgeName}</b>${BadgeDescription ? html`<small>${BadgeDescription}</small>` : nothing}</span>
  </div>`

/** Who will decide; nothing where the badge counts at once. */
export const approvalProcess = (details: Fetched<{ approvers: ListedApprover[] } | undefined>) => html`
  ${failedLine(details, t('The approvers did not load'))}
  ${approverRows(details.value?.approvers ?? [], t('Approval process'))}`

/** The page around a form's fields. Without `give` there is nothing to fill in, and no button. */
export const givingPage = (fields: TemplateResult, give?: () => unknown, { canGive = true } = {}) => html`
  <main class="app-main">${view('rnrNavigationView')}<div class="form">${fields}</div></main>
  ${
    give
      ? html`<div class="app-actions d-flex gap-2">
          <button class="btn btn-light flex-fill" @click=${backButtonHandler}>${t('Cancel')}</button>
          <button class="btn btn-primary flex-fill" ?disabled=${!canGive} @click=${give}>${t('Give')}</button>
        </div>`
      : nothing
  }`

/** Asks first, and says who has to agree. True once the badge is given, which the user is told. */
export async function askAndGive(
  send: () => Promise<{ message: string; refusal: string }>,
  approvers: ListedApprover[] = [],
) {
  const names = inOneLine(...approvers.map(({ name, code }) => name || code))
  const question = {
    title: t('Are you sure you want to award this badge?'),
    message: names && t('It has to be approved first, by {names}.', { names }),
    btnText: t('Give'),
  }
  if (!(await confirm(question))) return false
  const { message, refusal } = await send()
  if (refusal) {
    tell(refusal, textMessages.messageTitle.errorTitle)
    return false
  }
  toastrMessage({ type: 'success', message: t(message || 'Success') })
  return true
}
