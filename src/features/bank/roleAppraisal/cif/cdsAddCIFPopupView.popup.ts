/*
 * Shows the user's CIF rows for one role in a sheet, and swaps that sheet for a form while a row
 * is added or edited. The field editing decides which of the two render draws. Ticks, statuses and
 * search text are state of the popup, and the statuses are also kept in a session variable so that
 * they outlast it. Saving, submitting and deleting end with a new load of the rows, so what is on
 * show comes from the server and not from a local guess.
 */
import { sessionVars } from '#base/vars'
import { mayDiscard, showSecondPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { filterButton, searchRow } from '#ui/filterButton'
import { icon } from '#ui/icon'
import { Selection } from '#ui/selection'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { TypedSearch } from '#ui/typedSearch'
import { button, buttonRow, isConfirmed, submitButton } from '../../staffButtons'
import { AppraisalList, periodText, searching } from '../roleList'
import { addEditCIF, type CifRole, type CifRow, deleteCIF, getEmployeeCIFList, submitCIF } from './cif.server'
import { CifForm } from './cifForm'
import { cifNumbers, cifRows, type RowControls } from './cifRows'
import { isCifWaiting, isCreated, mayChangeCif, selectionOf } from './rules'

declare global {
  interface SessionVars {
    /** The statuses to which the user's own CIF rows are narrowed. */
    cifStatusSelectedList: string[]
  }
}

/** The customers that the user has tagged to one role. */
export default class CdsAddCifPopup extends View<{ details: CifRole }> {
  /** The form is open, for a row or a new one. */
  @staying @state() private editing?: { row?: CifRow }
  /**
   * Starts from the statuses chosen earlier in this session, or from none.
   */
  @state() private statuses = sessionVars.cifStatusSelectedList ?? []
  private searchBox = new TypedSearch(this, () => this.requestUpdate(), searching)
  private ticked = new Selection<CifRow>(this, ({ id }) => id)
  private rows = new AppraisalList(
    this,
    () => ({ searchText: this.searchBox.text, statuses: this.statuses }),
    ({ searchText, statuses }, page) => getEmployeeCIFList(this.options.details, searchText, statuses, page),
  )
  /**
   * The last function gives the loaded rows against which an entry is checked. The row being
   * edited is left out, or it would be compared with itself; for a new row there is no id to leave
   * out and all loaded rows count.
   */
  private form = new CifForm(
    this,
    () => this.options.details,
    () => this.rows.rows.filter(({ id }) => id !== this.editing?.row?.id),
  )

  override init() {
    // If editing is already set when the view starts, the form must be started on its row here,
    // since openForm is not what led to it.
    if (this.editing) this.form.start(this.editing.row)
  }

  /** Only ticks on rows that are on show count. */
  private get selection() {
    return selectionOf(this.rows.rows.filter(this.ticked.has))
  }

  private tick(row: CifRow, isOn: boolean) {
    this.ticked.set(row, isOn)
    // The getter reads the ticks again, so it sees the change just made. Choosing its rows drops
    // the ticks that selectionOf leaves out: after created row 1, a tick on waiting row 2 takes
    // the tick off row 1.
    this.ticked.choose(this.selection.rows)
  }

  private openFilter = async () => {
    const chosen = await showSecondPopup('cifFilterPopupView', { statusSelectedList: this.statuses })
    // An empty array is truthy, so a cleared choice is stored too; a falsy answer changes nothing.
    if (chosen) this.statuses = sessionVars.cifStatusSelectedList = chosen
  }

  private openForm(row?: CifRow) {
    this.form.start(row)
    this.editing = { row }
  }

  private leaveForm = () => {
    this.form.reset()
    this.editing = undefined
  }

  private cancel = async () => (await mayDiscard(this)) && this.leaveForm()

  private save = async () => {
    // For a new row editing.row is undefined, which addEditCIF sends as id 0. If sending fails,
    // the lines below do not run and the form stays open with its entry.
    await this.form.send(entry => addEditCIF(this.options.details, entry, this.editing?.row))
    this.leaveForm()
    this.rows.load()
  }

  /**
   * Serves both the foot buttons, with all ticked rows, and the delete button of a single row. The
   * question names the CIF numbers concerned, and without a yes nothing is sent.
   */
  private async change(rows: CifRow[], verb: 'submit' | 'delete') {
    const isDelete = verb === 'delete'
    const question = `Are you sure you want to ${verb} CIF?`
    const about = cifNumbers(rows)
    if (!(await isConfirmed(question, isDelete ? 'Delete' : 'Submit', { isDanger: isDelete, about }))) return
    // After a refusal, too: an earlier try may be its cause.
    await (isDelete ? deleteCIF : submitCIF)(rows).finally(() => this.rows.load())
    // A failure is thrown on past this line, so the ticks are cleared only after success.
    this.ticked.choose([])
  }

  private controlsOf(row: CifRow, { rows, areCreatedLocked }: ReturnType<typeof selectionOf>): RowControls {
    // Rows that are neither created nor waiting get no box and no buttons. A created row can be
    // edited and deleted, a waiting one only deleted, and the buttons of the rows are hidden while
    // something is ticked.
    if (!isCreated(row) && !isCifWaiting(row)) return {}
    const edit = { label: 'Edit', sign: icon('pencil'), onClick: () => this.openForm(row) }
    const remove = { label: 'Delete', sign: icon('trash'), onClick: () => this.change([row], 'delete') }
    return {
      box: {
        isOn: rows.includes(row),
        isDisabled: areCreatedLocked && isCreated(row),
        onChange: isOn => this.tick(row, isOn),
      },
      buttons: isCreated(row) ? [edit, remove] : [remove],
      areButtonsHidden: !!rows.length,
    }
  }

  private tools(mayChange: boolean) {
    const add = html`<button class="btn btn-icon" type="button" aria-label=${t('Add CIF')} @click=${() => this.openForm()}>
      <i class="bi bi-plus-lg"></i>
    </button>`
    const filter = filterButton(this.statuses.length, this.openFilter)
    return searchRow(this.searchBox.show(t('Search')), filter, ...(mayChange ? [add] : []))
  }

  private formSide() {
    return sheet(this, {
      title: t(this.editing?.row ? 'Edit CIF' : 'Add CIF'),
      body: this.form.fields(),
      foot: buttonRow(button('Cancel', this.cancel), submitButton('Add CIF')),
      onSubmit: this.save,
      onBack: this.leaveForm,
    })
  }

  override render() {
    if (this.editing) return this.formSide()
    const { details } = this.options
    const mayChange = mayChangeCif(details)
    // Read once for the whole drawing, so that the boxes, the hidden tools and the foot buttons
    // agree.
    const { selection } = this
    // These rows are the ticked ones; this.rows.rows are all that are loaded.
    const { rows, maySubmit, mayDelete } = selection
    // The hint to tick a row is of use only while nothing is ticked and a created row is there to
    // be submitted.
    const isTickAwaited = !rows.length && this.rows.rows.some(isCreated)
    return sheet(this, {
      title: details.roleDescription || t('CIF tagging'),
      body: html`
        <p class="small mb-2">
          ${periodText(details.roleStartDate, details.roleEndDate)} ${mayChange ? nothing : html`· ${t('Tagging is closed')}`}
        </p>
        <div class=${rows.length ? 'invisible' : ''}>${this.tools(mayChange)}</div>
        ${cifRows(this.rows, row => (mayChange ? this.controlsOf(row, selection) : {}))}`,
      foot:
        mayChange && this.rows.rows.length
          ? html`${isTickAwaited ? html`<p class="small mb-2">${t('Tick a CIF to submit it to your manager.')}</p>` : nothing}
            ${buttonRow(
              button('Delete Row', () => this.change(rows, 'delete'), 'other', { isDisabled: !mayDelete }),
              button('Submit', () => this.change(rows, 'submit'), 'main', { isDisabled: !maySubmit }),
            )}`
          : undefined,
    })
  }
}
