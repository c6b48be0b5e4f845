/*
 * Lets the reporting authority change the KRAs of a role and sends the result as its revision.
 * Three reads feed one editor: the role, the KRAs assigned to it, and the further ones that could
 * be added. The editor holds what is typed, draws the fields and the foot, and checks the entries
 * before anything is sent. Where the opener passes `onReset`, the sheet also offers that way out
 * and asks for confirmation before the revision is used up.
 */
import { dropEntered } from '#frame/entered'
import { confirm, tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { isSameId } from '#server/read'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { dataNotFound } from '../roleList'
import {
  getAssignedKraList,
  getKRAListForRevision,
  getRoleDetails,
  submitRevision,
  type TeamRole,
} from './kra.server'
import { KraEditor } from './kraEditor'
import { kraRoleSummary } from './kraList'

interface Options {
  details: TeamRole
  /** Assigns them anew instead, where that is still possible, beginning with what was typed. It asks first. */
  onReset?: (typed: Record<string, string>, onMeant: () => void) => unknown
}

/** The one revision of a role's KRAs. True once it is saved. */
export default class KraRevisedDetailsPopup extends View<Options, boolean> {
  private roleDetails = new Fetched(this, () => getRoleDetails(this.options.details))
  private assigned = new Fetched(this, () => getAssignedKraList(this.options.details))
  private further = new Fetched(this, () => getKRAListForRevision(this.options.details))
  private editor = new KraEditor(this, () => {
    // Without the role or without assigned KRAs the editor gets nothing to work on. The further
    // KRAs are not waited for: until they are there, or if they fail, the assigned ones can be
    // edited alone.
    const [role, assigned] = [this.roleDetails.value, this.assigned.value]
    if (!role || !assigned?.length) return undefined
    // A further KRA counts only once it is given a weightage.
    const further = (this.further.value ?? [])
      .filter(({ id }) => !assigned.some(kra => isSameId(kra.id, id)))
      .map(kra => ({ ...kra, userWeightage: undefined, defaultWeightage: undefined }))
    // Assigned KRAs come first and keep their weightages. With 1 and 2 assigned and 2 and 3
    // offered, the list is 1, 2, 3, and only 3 starts without a weightage.
    return { role, kras: [...assigned, ...further] }
  })

  /**
   * The order matters: an unchanged form is told so before its entries are checked, and the
   * confirmation comes last, so nobody is asked about entries that can't be sent.
   */
  private submit = async () => {
    if (!this.editor.isChanged) return tell(t('Nothing has been changed yet.'))
    if (!this.editor.check() || (this.options.onReset && !(await this.isRevisionMeant()))) return
    await this.editor.send(chosen => submitRevision(this.options.details, chosen))
    // Reached only when sending did not throw, so the opener gets true for a saved revision alone.
    this.close(true)
  }

  /** Only while a mistake can still be corrected without it. */
  private isRevisionMeant = () =>
    confirm({
      title: t('Use the only revision?'),
      message: t('To put a mistake right, choose “Correct a mistake instead”.'),
      btnText: t('Submit'),
    })

  /**
   * The `!` holds because the button that calls this is drawn only where `onReset` was passed.
   * What was typed goes along, so it can be carried over.
   */
  private correct = () =>
    this.options.onReset!(this.editor.typed, () => {
      // Runs only once the opener calls back. The entries are dropped before closing, and closing
      // without true tells the opener that no revision was saved.
      dropEntered(this)
      this.close()
    })

  override render() {
    return sheet(this, {
      title: t('Revise KRAs'),
      body: html`
        ${this.roleDetails.show(role => kraRoleSummary(role, this.options.details))}
        <p class="box m-0 d-block py-2">
          ${t('The KRAs of a role can be revised only once.')}
          ${
            this.options.onReset
              ? html`<button class="btn btn-link p-0 d-block" type="button" @click=${this.correct}>
                  ${t('Correct a mistake instead')}
                </button>`
              : nothing
          }
        </p>
        ${failedLine(this.further, t('The further KRAs did not load'))}
        ${this.assigned.show(() => this.editor.fields(), { empty: dataNotFound() })}`,
      foot: this.editor.foot(),
      onSubmit: this.submit,
    })
  }
}
