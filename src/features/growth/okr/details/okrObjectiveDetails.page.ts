/*
 * Shows one objective and lets the user walk down into its key results and up again on the same
 * page. The ids walked through form a path in the shared OKR state; the last one is on show, and
 * okr loads the objective it names. Each step passes through show, which spares an open check-in,
 * and then through the path's setter, which calls off the requests of the objective left behind. A
 * deletion ends in the same walk, one level up, or leaves the page when the path is at its top.
 */
import { repeat } from 'lit/directives/repeat.js'
import { lines } from '#base/lines'
import { onBack } from '#frame/back'
import { dropEntered } from '#frame/entered'
import { navigate, type QuickAction } from '#frame/pages'
import { confirm, mayDiscard, showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { emptyState, failedLine } from '#ui/states'
import { fitted } from '#ui/tiles'
import { deleteOkr, getKRAById, type Okr } from '../okr.server'
import { okrBadge, okrTitle, ownerOf, periodOf, progressBar } from '../parts'
import { isLeaf } from '../rules'
import { okrState, openCheckIn, openEditor } from '../state'
import { navigateKRA, showActivities, showComments, showTeams, viewAlignment } from './actions'

/** One objective with its key results. A key result opens in its place. */
export default class OkrObjectiveDetails extends HandedPage<Id> {
  /**
   * The id that the path ended with when the page was made. It doesn't follow later steps; for the
   * objective on show, use path.
   */
  protected readonly given = okrState().drillDownData.at(-1)
  protected readonly list = 'okrDashboard'
  /**
   * Reads the last id each time, so a step down or up leads to another objective being loaded.
   */
  private okr = new Following(this, () => this.path.at(-1), getKRAById)
  /** Ends with the objective on show. */
  private asking = new AbortController()

  private get path() {
    return okrState().drillDownData
  }

  /**
   * Running requests hold the old signal, so the old controller is aborted before a new one takes
   * its place; the next objective needs a signal that is not yet aborted. The path lies outside
   * the page's own state, so the redraw must be asked for.
   */
  private set path(path) {
    okrState().drillDownData = path
    this.asking.abort()
    this.asking = new AbortController()
    this.requestUpdate()
    scrollTo(0, 0)
  }

  override init() {
    // The result of goUp tells whether the step back was handled here; at the top it is false and
    // the page can be left.
    onBack(this.goUp, this.signal)
  }

  override onClose() {
    // This controller is the page's own and must be ended separately, or a late answer could still
    // open a popup.
    this.asking.abort()
  }

  quickActions(): QuickAction[] {
    // Each of these actions works on the loaded objective, so there are none before it has
    // arrived.
    const okr = this.okr.value
    if (!okr) return []
    return [
      { label: t('Add key result'), icon: icon('plus-circle'), run: () => navigateKRA(okr) },
      {
        label: t('Activities'),
        icon: icon('clock-history'),
        // The signal is read on the tap and not when the list is built: asking is replaced at each
        // step, and the older signal would be aborted already.
        run: () => showActivities(okr, this.asking.signal),
      },
      { label: t('Team members'), icon: icon('people'), run: () => showTeams(okr, this.asking.signal) },
    ]
  }

  /** A key result's open check-in goes with the objective on show. */
  private async show(path: Id[]) {
    if (await mayDiscard(this)) this.path = path
  }

  /** False at the top of the path. */
  private goUp = () => {
    if (this.path.length < 2) return false
    // From [4, 9, 12] this leads to [4, 9]. It is not awaited: true means that the step was
    // handled here, even if the user then decides to keep an open check-in and stays.
    this.show(this.path.slice(0, -1))
    return true
  }

  private navigateSubObjective = ({ id }: Okr) => this.show([...this.path, id])

  /**
   * Asks, deletes, and then finds out where the user is. If the objective is still on the path,
   * the page goes up or is left: deleting 12 on [4, 9, 12] shows 9, and deleting 4 on [4] leaves
   * the page. If the user has already gone up, only the objective on show is loaded again. Ids are
   * compared with isSameId because one reply may give a number where another gives a text.
   */
  private async delete(okr: Okr) {
    const message = okr.okRs.length ? t('Its key results are deleted with it.') : undefined
    const title = `${t('Delete')} “${okrTitle(okr)}”?`
    if (!(await confirm({ title, message, btnText: t('Delete'), isDanger: true }))) return
    await deleteOkr(okr.id)
    toastAlert(t('Deleted.'))
    // The page was closed while the deletion ran, so the path and the history now serve another
    // page and must be left alone.
    if (this.signal.aborted) return
    // The user may have gone up meanwhile.
    if (!this.path.some(id => isSameId(id, okr.id))) return this.okr.load()
    // An open check-in here belongs to what was just deleted. Unless it is dropped, going up would
    // first ask whether it may be discarded.
    dropEntered(this)
    if (this.goUp()) return
    // No level is left to show, so the path is emptied before the page is left.
    okrState().drillDownData = []
    if (okrState().isFromFullList) navigate('okrDashboard', { replace: true })
    else history.back()
  }

  /**
   * Between two and five tiles: comments and alignment are there for everyone, the history needs a
   * leaf, and editing and deleting need canEdit. The entries that && turned into false are taken
   * out before counting. An editable leaf has 5 tiles and gets 3 columns; one that isn't editable
   * has 3 tiles in 3 columns.
   */
  private actions(okr: Okr) {
    const offered = [
      { label: 'Comments', sign: icon('chat'), run: showComments },
      { label: 'Alignment', sign: icon('diagram-2'), run: () => viewAlignment(okr, this.asking.signal) },
      isLeaf(okr) && {
        label: 'Check-in history',
        sign: icon('graph-up'),
        run: () => showPopup('checkinHistoryView', { okrId: okr.id }),
      },
      okr.canEdit && { label: 'Edit', sign: icon('pencil'), run: () => openEditor({ mode: 'edit', okr }) },
      okr.canEdit && { label: 'Delete', sign: icon('trash'), run: () => this.delete(okr) },
    ].filter(action => !!action)
    // Five in a row would break their names.
    const columns = offered.length > 4 ? 3 : offered.length
    return html`<div class="tiles mt-2" ${fitted} style="--columns: ${columns}">
      ${offered.map(({ label, sign, run }) => html`<button class="tile" @click=${() => run(okr)}>${sign}${t(label)}</button>`)}
    </div>`
  }

  private keyResults({ okRs }: Okr) {
    if (!okRs.length) return emptyState({ icon: icon('bullseye'), title: t('No key results') })
    const { navigateSubObjective: onOpen } = this
    // A row writes a sent check-in into its own okr at once; loading the objective again then
    // brings the figures that the server holds for it and its key results.
    const row = (okr: Okr) => view('okrKeyResult', { okr, onOpen, onCheckedIn: this.okr.load })
    // Keyed by id, so a row with an open check-in keeps its element, and with it what was entered,
    // when the list is loaded again.
    return html`<div class="stack">${repeat(okRs, ({ id }) => id, row)}</div>`
  }

  private details = (okr: Okr) => html`
    ${failedLine(this.okr, t('The latest figures did not load'))}
    <section class="card card-body form" aria-label=${t('Objective')}>
      <div class="d-flex align-items-start justify-content-between gap-2">
        <h2>${okrTitle(okr)}</h2>
        ${okrBadge(okr.okrStatus)}
      </div>
      ${okr.longDescription ? html`<p class="m-0">${lines(okr.longDescription)}</p>` : nothing}
      ${progressBar(okr)}
      ${facts({ Owner: ownerOf(okr), Period: periodOf(okr), Visibility: okr.isPrivate && t('Private') })}
      ${
        isLeaf(okr) && okr.canEdit
          ? html`<button class="btn btn-primary" @click=${() => openCheckIn(okr)}>${t('Check in')}</button>`
          : nothing
      }
    </section>
    ${this.actions(okr)} ${section({ title: t('Key results') }, this.keyResults(okr))}`

  override render() {
    // Once there is a value it is drawn directly, and a failed reload merely adds a line above it.
    // Waiting, failure and emptiness are left to show only while there is none.
    const { value } = this.okr
    const empty = { icon: icon('bullseye'), title: t('This objective was not found') }
    // After a failure, too: its rows may hold what somebody is entering.
    return html`<main class="app-main">${value ? this.details(value) : this.okr.show(this.details, { empty })}</main>`
  }
}
