/*
 * Assigns KRAs in two steps: the role's summary is shown first, and the weightages appear only
 * after the user has confirmed the role. A first assignment and a reset share the popup; `source`
 * decides the list to load, the title and the flag sent along. The editor holds what is typed and
 * checks it, while this popup supplies the role with its KRAs and closes with true after saving.
 */
import { confirm } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow } from '../../staffButtons'
import { dataNotFound } from '../roleList'
import { getKRAData, getRoleDetails, getSubmittedKraList, submitKras, type TeamRole } from './kra.server'
import { KraEditor } from './kraEditor'
import { kraRoleSummary } from './kraList'

interface Options {
  source: 'confirm' | 'reset'
  details: TeamRole
  /** The weightages that were typed before, by the KRA's id. */
  typed?: Record<string, string>
}

/** A RepA confirms a role and assigns its KRAs, for the first time or anew. True once they are saved. */
export default class KraDetailsPopup extends View<Options, boolean> {
  @state() private isRoleConfirmed = false
  private roleDetails = new Fetched(this, () => getRoleDetails(this.options.details))
  /**
   * Depends on the confirmation. A first assignment starts from the KRAs available for the role, a
   * reset from those already submitted.
   */
  private kras = new Following(
    this,
    () => this.isRoleConfirmed,
    () => (this.options.source === 'confirm' ? getKRAData : getSubmittedKraList)(this.options.details),
  )
  /**
   * An empty list counts as nothing to edit, so the editor then shows neither fields nor a submit
   * button.
   */
  private editor = new KraEditor(this, () => {
    const [role, kras] = [this.roleDetails.value, this.kras.value]
    return role && kras?.length ? { role, kras } : undefined
  })

  /**
   * The KRAs have not been loaded yet at this point. That does no harm, as the typed values are
   * kept by id and are looked up once the list is there.
   */
  override init() {
    if (this.options.typed) this.editor.take(this.options.typed)
  }

  private chooseKRAHandler = async () => {
    const question = {
      title: t('Role Confirmation'),
      message: t('Are you sure the selected role is correct?'),
    }
    this.isRoleConfirmed = !!(await confirm(question))
  }

  /**
   * Closing comes after the awaited send: if that throws, the popup stays open with what was
   * typed.
   */
  private submitKRAHandler = async () => {
    const { details, source } = this.options
    await this.editor.send(chosen => submitKras(details, chosen, source === 'reset'))
    this.close(true)
  }

  /**
   * The role can be confirmed only once its details are on the screen.
   */
  private foot() {
    if (this.isRoleConfirmed) return this.editor.foot()
    return buttonRow(this.roleDetails.value && button('Choose KRAs', this.chooseKRAHandler, 'main'))
  }

  override render() {
    const { source, details } = this.options
    return sheet(this, {
      title: t(source === 'reset' ? 'Reset KRAs' : 'Assign KRAs'),
      body: html`
        ${this.roleDetails.show(role => kraRoleSummary(role, details))}
        ${this.isRoleConfirmed ? this.kras.show(() => this.editor.fields(), { empty: dataNotFound() }) : nothing}`,
      foot: this.foot(),
      onSubmit: this.submitKRAHandler,
    })
  }
}
