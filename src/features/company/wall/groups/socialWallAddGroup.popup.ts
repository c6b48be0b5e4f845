/*
 * Shows a sheet with two sides: the list of groups, and a form that makes or changes one.
 * `isInForm` says which side is drawn, and `changed` holds the group being edited, or nothing for
 * a new one. `openForm` sets both and fills the form; saving or going back turns to the list
 * again. The list is loaded anew after a save or a deletion.
 */
import { today } from '#base/days'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, state, t, View } from '#frame/view'
import { getAttributeTypes } from '#server/attributes'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { previewsFor } from '../previews'
import { groupDraftOf, groupFaults } from './groupDraft'
import { groupFields } from './groupFields'
import {
  deleteGroup,
  type GroupDetails,
  saveGroup,
  searchGroupList,
  searchGroupListOnSocialWall,
} from './groups.server'

/** The wall's groups, and on its second side the form of one. */
export default class SocialWallAddGroup extends View {
  @staying @state() private isInForm = false
  /** The group that the form changes; none for a new one. */
  @staying @state() private changed?: GroupDetails

  private groups = new Fetched(this, searchGroupListOnSocialWall)
  private attributeTypes = new Fetched(this, getAttributeTypes)
  private previewOf = previewsFor(this)
  /**
   * The start date is read from `changed` at each check, not once, so the rule about past dates
   * follows whichever group is open.
   */
  private form = new Form(this, groupDraftOf(), draft => groupFaults(draft, today(), this.changed?.startDate))

  /**
   * The form begins with an empty draft, so when the view starts on its form side the fields must
   * be filled again from the group kept in `changed`.
   */
  override init() {
    if (this.isInForm) this.form.reset(groupDraftOf(this.changed))
  }

  /**
   * `changed` is set first because the form's check compares the start date with the one stored
   * there.
   */
  private openForm(group?: GroupDetails) {
    this.changed = group
    this.form.reset(groupDraftOf(group))
    this.turnTo(true)
  }

  private async turnTo(isInForm: boolean) {
    this.isInForm = isInForm
    await this.updateComplete
    // The button that was pressed is gone.
    this.focus()
  }

  /**
   * An arrow function, as it is handed to the sheet without its object. If sending rejects, the
   * form stays open with what was entered, and neither the message nor the reload follows.
   */
  private save = async () => {
    await this.form.send(draft => saveGroup(draft, this.changed))
    toastrMessage({ type: 'success', message: t('The group has been saved.') })
    this.turnTo(false)
    this.groups.load()
  }

  /**
   * Declining ends it here. The list is reloaded only after the server has accepted the deletion.
   */
  private async askBeforeDelete(groupID: string, name: string) {
    const question = { title: t('Delete this group?'), message: name, btnText: t('Delete'), isDanger: true }
    if (!(await confirm(question))) return
    await deleteGroup(groupID)
    await this.groups.load()
  }

  override render() {
    if (!this.isInForm) return this.list()
    return sheet(this, {
      title: this.changed ? `${t('Edit group')}: ${this.changed.groupName}` : t('New group'),
      body: groupFields(this.form, this.attributeTypes, this.previewOf),
      foot: html`<button class="btn btn-primary w-100">${t('Save')}</button>`,
      onSubmit: this.save,
      // Going back saves nothing, and the next `openForm` overwrites what was entered.
      onBack: () => this.turnTo(false),
    })
  }

  /**
   * The rows carry only id, name and icon, so Edit first fetches the whole group, and the form
   * opens once that has arrived.
   */
  private list() {
    return sheet(this, {
      title: t('Groups'),
      body: this.groups.show(
        groups =>
          html`${groups.map(
            ({ groupID, groupName, groupImage }) => html`<div class="item px-0">
              ${avatar(groupName, groupImage)}<span><b>${groupName}</b></span>
              <button
                class="btn btn-icon"
                aria-label="${t('Edit')} ${groupName}"
                @click=${async () => this.openForm(await searchGroupList(groupID))}
              >
                <i class="bi bi-pencil"></i>
              </button>
              <button
                class="btn btn-icon"
                aria-label="${t('Delete')} ${groupName}"
                @click=${() => this.askBeforeDelete(groupID, groupName)}
              >
                <i class="bi bi-trash"></i>
              </button>
            </div>`,
          )}`,
        { empty: { icon: icon('people'), title: t('No groups yet') } },
      ),
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.openForm()}>${t('New group')}</button>`,
    })
  }
}
