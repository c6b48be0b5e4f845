import { html, nothing, type TemplateResult } from 'lit'
import { dotted } from '#base/lines'
import { avatar, faceOf } from '#ui/person'
import { wholeYears } from '#ui/wholeYears'
import type { Container } from './container'

/** Whose sheet is open, and of which cycle; `more` stands below in the same card. */
export const sheetHeading = (
  { GoalForWhomName, EmployeeCode, CycleDescription }: Container,
  more: TemplateResult | typeof nothing = nothing,
): TemplateResult => html`<section class="card mb-2">
  <div class="item">
    ${avatar(GoalForWhomName, faceOf(EmployeeCode))}
    <span><b>${GoalForWhomName}</b><small>${wholeYears(dotted(EmployeeCode, CycleDescription))}</small></span>
  </div>
  ${more}
</section>`
