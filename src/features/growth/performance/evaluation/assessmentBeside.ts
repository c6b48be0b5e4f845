import { sessionVars } from '#base/vars'
import { alert } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { Fetched } from '#ui/states'
import { showContainer } from '../dashboard/openers'
import { assessmentOf, type Container, type ContainerList, isReadOnly, leaveFor } from '../shared/container'
import { inLines } from '../shared/stillOpen'
import { stepActions } from '../shared/toWork'

/**
 * The competencies of who is evaluated, where the lists say that they wait for the user, too. Comments on how somebody works
 * belong there, and nothing else on the evaluation's page tells of them.
 */
export class AssessmentBeside {
  readonly #host: AnyView
  readonly #road: Parameters<typeof showContainer>[1]
  readonly #found: Fetched<Container | undefined>

  constructor(host: AnyView, evaluation: Container | undefined, road: Parameters<typeof showContainer>[1]) {
    this.#host = host
    this.#road = road
    this.#found = new Fetched(host, async () =>
      evaluation && !isReadOnly(evaluation) ? assessmentOf(evaluation) : undefined,
    )
  }

  hint() {
    return this.#found.value
      ? html`<p class="box py-2 mt-2">
          ${t('Comments on how somebody works belong in the competency assessment, which waits for you, too.')}
        </p>`
      : nothing
  }

  /** Tells that the evaluation is done. Then the list follows, or in its place the assessment. */
  async leave(message: string, list: ContainerList) {
    const assessment = this.#found.value
    const answer = await alert({
      title: t('Success'),
      message: inLines(
        t(message),
        assessment &&
          t('The competency assessment of {name} still waits for you.', { name: assessment.GoalForWhomName }),
      ),
      ...(assessment && { btnText: t(stepActions[assessment.Type]!), secondBtnTxt: t('Ok') }),
    })
    if (this.#host.signal.aborted) return
    if (!assessment || answer !== 'main') return leaveFor(list)
    const from = sessionVars.pmsOpenedFrom
    showContainer(assessment, this.#road, { replace: true })
    // Its end leads to the list, as the evaluation's would have.
    sessionVars.pmsOpenedFrom = from
  }
}
