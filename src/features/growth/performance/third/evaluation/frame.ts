import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { loading } from '#frame/loader'
import { alert, confirm } from '#frame/popups'
import { view } from '#frame/slot'
import { lossUnder } from '#frame/unsent'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { endStep } from '#ui/sending'
import type { Fetched } from '#ui/states'
import { isReadOnly, leaveFor } from '../../shared/container'
import { sheetHeading } from '../../shared/sheetHeading'
import { stepComment } from '../../shared/stepComment'
import { stillOpen } from '../../shared/stillOpen'
import { isAtAddress, type OpenSheet, openedSheet } from '../openSheet'
import type { Actor } from '../sheet.server'
import { workflow } from '../workflow'
import {
  getAllDevelopmentNeeds,
  getPotentialData,
  getProgressPathData,
  potentialRating,
} from './development/development.server'
import type { LevelSettings } from './evaluation.server'
import { type EvaluationTab, tabBar, tabsOf, tabTitle, type Variant } from './tabs'
import { unsavedTab } from './unsavedEntries'

/** The tab that the evaluator finds again after a visit to a goal or the questionnaire. */
const lastTabs = new WeakMap<OpenSheet, EvaluationTab>()

/** How a template arranges the page. */
export interface Setup {
  switches?: Partial<Record<EvaluationTab, boolean>>
  settings?: LevelSettings
}

type Part = TemplateResult | typeof nothing

/** One level's evaluation of the open sheet: the tabs, the workflow, the overall comment and the final submit. */
export abstract class EvaluationFrame<Loaded extends Setup> extends HandedPage<OpenSheet> {
  protected readonly given = openedSheet(this, isAtAddress)
  protected readonly list = 'pmsV3dashboard'
  /** Goes with the final submit. */
  protected comment = stepComment(this, this.given)
  protected abstract readonly variant: Variant
  protected abstract setup: Fetched<Loaded>
  protected abstract actors: Fetched<Actor[]>

  protected abstract goalsTab(sheet: OpenSheet, setup: Loaded): Part
  protected abstract scoringTab(sheet: OpenSheet, setup: Loaded): Part
  /** Stands above the tabs, and below them once the evaluation is submitted: others have given scores since. */
  protected abstract summary(sheet: OpenSheet, setup: Loaded): Part
  protected abstract overallComment(sheet: OpenSheet): Part
  /** Whether all that the final checks read has come. */
  protected abstract get isReady(): boolean
  protected abstract refreshScore(): void
  /** Whether the evaluation is whole. Where not, the user is told what it lacks. */
  protected abstract passesChecks(sheet: OpenSheet, setup: Loaded): Promise<boolean>
  /** Names the competencies that this submission leaves unrated, where no check has done so. */
  protected unratedCompetencies?(sheet: OpenSheet): Promise<string | undefined>
  /** Takes the comment along. */
  protected abstract submitFinalEvaluation(sheet: OpenSheet): Promise<unknown>

  /** What the page goes by. */
  protected get arranged() {
    return this.setup.value
  }

  /** A template's own titles of the tabs. */
  protected get tabTitles(): Partial<Record<EvaluationTab, string>> {
    return {}
  }

  /** The level at which the user rates the potential; without one there is no such tab. */
  protected get potentialLevelId(): number | undefined {
    return this.handed.LevelId
  }

  /** For a `Fetched`. */
  protected ofSheet<T>(ask: (sheet: OpenSheet) => Promise<T>) {
    return () => ask(this.handed)
  }

  /** Tells of a gap, and leads to its tab. */
  protected async hasNo(gap: string | undefined, tab: EvaluationTab = 'goals') {
    if (!gap || this.signal.aborted) return !gap
    await alert({ title: t(textMessages.messageTitle.alert), message: gap })
    this.selectTabView(this.handed, tab)
    return false
  }

  private submit = oneAtATime(async () => {
    const sheet = this.handed
    if (!(await this.passesChecks(sheet, this.arranged!)) || this.signal.aborted) return
    const unsaved = unsavedTab(sheet)
    const message = [...(await this.leftOpen(sheet)), t('It cannot be changed afterwards.')].join('\n')
    if (!(await confirm({ title: t('Submit the evaluation?'), message, btnText: t('Submit') }))) return
    const tab = unsaved && tabTitle(unsaved, this.tabTitles)
    await endStep(this, () => this.submitFinalEvaluation(sheet), {
      sent: [this.comment],
      loss: lossUnder(tab),
    })
    sheet.Status = 3
    if (!this.signal.aborted) leaveFor(this.list)
  })

  /** What may stay empty, and can't be made up for later. Its tabs lie outside of a phone's screen. */
  private async leftOpen(sheet: OpenSheet) {
    const shown = this.tabsOf(this.arranged!)
    const gapOf = async (tab: EvaluationTab, find: () => Promise<string | false | undefined>) =>
      shown.includes(tab) ? find().catch(() => undefined) : undefined
    const gaps = await Promise.all([
      gapOf('comp_eval', async () => this.unratedCompetencies?.(sheet)),
      gapOf(
        'development_needs',
        async () => !(await getAllDevelopmentNeeds(sheet)).length && t('No development need is recorded.'),
      ),
      gapOf('progress_path', async () => {
        const open = (await getProgressPathData(sheet)).filter(one => one.promotionFlag === undefined)
        const questions = open.map(({ question }) => `“${question}”`)
        return stillOpen('No saved answer under “Progress paths”:', questions)
      }),
      gapOf('potential', async () => {
        const all = await getPotentialData(sheet, this.potentialLevelId!)
        const open = all.filter(one => potentialRating(one) === undefined)
        return stillOpen(
          'No rating under “Potential”:',
          open.map(({ potentialName }) => potentialName),
        )
      }),
    ]).finally(loading())
    return gaps.filter(gap => !!gap)
  }

  private tabsOf({ switches }: Loaded) {
    return tabsOf(this.variant, { potential: this.potentialLevelId !== undefined, ...switches })
  }

  protected selectTabView(sheet: OpenSheet, tab: EvaluationTab) {
    lastTabs.set(sheet, tab)
    this.requestUpdate()
  }

  private tabView(tab: EvaluationTab, sheet: OpenSheet, setup: Loaded): Part {
    switch (tab) {
      case 'goals':
        return this.goalsTab(sheet, setup)
      case 'comp_eval':
        return view('pmsV3GECompEvalView', {
          sheet,
          settings: setup.settings,
          onScored: () => this.refreshScore(),
        })
      case 'development_needs':
        return view('pmsV3GEDevelopmentNeeds', { sheet })
      case 'progress_path':
        return view('pmsv3GEProgressPathsView', { sheet })
      case 'potential':
        return view('pmsV4PotentialView', { sheet, levelId: this.potentialLevelId! })
      case 'scoring':
        return this.scoringTab(sheet, setup)
    }
  }

  private content(sheet: OpenSheet, setup: Loaded) {
    const shown = this.tabsOf(setup)
    // Who comes back to a sheet that was submitted looks for its result.
    const first = isReadOnly(sheet) && shown.includes('scoring') ? 'scoring' : shown[0]!
    const chosen = shown.find(tab => tab === lastTabs.get(sheet)) ?? first
    const summary = (place: string) => html`<div class="stack ${place}">${this.summary(sheet, setup)}</div>`
    return html`
      ${isReadOnly(sheet) ? nothing : summary('mb-2')}
      ${tabBar(shown, chosen, tab => this.selectTabView(sheet, tab), this.tabTitles)}
      ${this.tabView(chosen, sheet, setup)} ${isReadOnly(sheet) ? summary('mt-2') : nothing} ${this.overallComment(sheet)}`
  }

  override render() {
    const { handed: sheet, arranged } = this
    return html`
      <main class="app-main">
        ${sheetHeading(sheet)} ${arranged ? this.content(sheet, arranged) : this.setup.show(() => html``)} ${workflow(this.actors)}
      </main>
      ${
        arranged && !isReadOnly(sheet)
          ? html`<section class="app-actions">
              <button class="btn btn-primary w-100" ?disabled=${!this.isReady} @click=${this.submit}>${t('Submit')}</button>
            </section>`
          : nothing
      }`
  }
}
