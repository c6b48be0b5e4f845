import { keyed } from 'lit/directives/keyed.js'
import { today } from '#base/days'
import { sessionVars } from '#base/vars'
import { hasAssessmentYears, holdAssessmentYears } from '#features/home/menu/assessmentYears'
import { type AssessmentYear, getYearMasterApi } from '#features/home/menu/menu.server'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { orNone } from '#server/servers'
import { select } from '#ui/choices'
import { Fetched } from '#ui/states'

export const chosenYear = () => sessionVars.cdsAssessmentYearId ?? 0

const entryOfYear = () => sessionVars.finYearList?.find(({ id }) => id === chosenYear())

export const yearName = () => entryOfYear()?.finYear ?? ''

/** Whether anything may be changed in the chosen year. */
export const showEmpCDSActionsItems = () => !!entryOfYear()?.isactive

/** Whether a day began within a window, whose ends are points in time. */
export function isInWindow(from: number | undefined, to: number | undefined, day = today()) {
  const start = Date.parse(`${day}T00:00`)
  return from !== undefined && to !== undefined && from <= start && start <= to
}

async function heldYears() {
  if (!hasAssessmentYears()) holdAssessmentYears((await getYearMasterApi(orNone)).data)
  const years = sessionVars.finYearList ?? []
  sessionVars.cdsAssessmentYearId ??= years[0]?.id
  return years
}

/** The assessment years of a page. One that is opened by its address has to fetch them first. */
export class Years {
  readonly #host: AnyView
  readonly #years: Fetched<AssessmentYear[]>
  readonly #onChange?: () => unknown

  constructor(host: AnyView, onChange?: () => unknown) {
    this.#host = host
    this.#years = new Fetched(host, heldYears)
    this.#onChange = onChange
  }

  #choose = (id: string) => {
    sessionVars.cdsAssessmentYearId = Number(id)
    this.#onChange?.()
    this.#host.requestUpdate()
  }

  #selector(years: AssessmentYear[]) {
    const choices = years.map(({ id = 0, finYear }) => ({ value: id, label: finYear || '-' }))
    return html`<div class="mb-2">
      ${select({ id: 'fin_year_h', label: t('Year'), value: chosenYear(), choices, onChange: this.#choose })}
    </div>`
  }

  /** The page: the choice of the year, and below it what belongs to the chosen one, made anew for each. */
  show(content: () => unknown): TemplateResult {
    return html`<main class="app-main">
      ${this.#years.show(years => html`${this.#selector(years)}${keyed(chosenYear(), content())}`, {
        empty: { title: t('Data not found') },
      })}
    </main>`
  }
}
