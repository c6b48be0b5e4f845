import { html, nothing, type TemplateResult } from 'lit'
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { avatar, faceOf } from '#ui/person'
import { wholeYears } from '#ui/wholeYears'
import { type Container, isDone } from './container'
import { pmsController } from './gates'

/** Whose sheet is open, and of which cycle, and why it can't be changed; `more` stands below in the same card. */
export const sheetHeading = (
  container: Container,
  more: TemplateResult | typeof nothing = nothing,
): TemplateResult => {
  const { GoalForWhomName, EmployeeCode, CycleDescription } = container
  const isFixed = !isDone(container) && pmsController.checkMRGCU()
  return html`<section class="card mb-2">
    <div class="item">
      ${avatar(GoalForWhomName, faceOf(EmployeeCode))}
      <span><b>${GoalForWhomName}</b><small>${wholeYears(dotted(EmployeeCode, CycleDescription))}</small></span>
    </div>
    ${isFixed ? html`<p class="small px-3 pb-3 m-0">${t(textMessages.messages.pelkModerationRating)}</p>` : nothing}
    ${more}
  </section>`
}
