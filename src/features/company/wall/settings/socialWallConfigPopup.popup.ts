/*
 * Reads the wall's settings together with the roles, lets the user change them in one form, and
 * sends the whole form back. A single loader fills both: it resets the form to the settings it
 * read and hands on the roles as choices. Until it has succeeded there are neither fields nor a
 * save button, so blank values are not saved over real ones. The form keeps lists as
 * comma-separated text and flags as numbers, and the small helpers at the end translate these for
 * switches and search lists.
 */
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { refused } from '#server/errors'
import type { Choice } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { searchSeveral } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { entriesIn, switchKind } from './contentTypes'
import { blankConfig, getCategoryList, getConfigDetails, offered, saveConfigDetails } from './settings.server'

/**
 * Gives false where the list is fine and the message where it is not: 200 entries pass, 201 do
 * not.
 */
const tooMany = (list: string) => entriesIn(list).length > 200 && 'Please choose at most 200 entries.'

/** The wall's settings, which can be saved once they have been read. */
export default class SocialWallConfigPopup extends View {
  private form = new Form(this, blankConfig, ({ userAndRoles, postAccess, categories }) => ({
    userAndRoles: tooMany(userAndRoles),
    postAccess: tooMany(postAccess),
    categories: tooMany(categories),
  }))

  /**
   * Loaded apart from the settings: if the categories fail, the other fields can still be changed
   * and saved, and a line in the form tells of the failure.
   */
  private categories = new Fetched(this, getCategoryList)

  /** The roles to choose from, which come with the settings. */
  private roles = new Fetched(this, async () => {
    // No answer at all opens the form with blank settings and no roles. An answer that lacks its
    // settings is treated as a refusal, so the form stays hidden.
    const { config, roles } = (await getConfigDetails()) ?? { config: blankConfig, roles: [] }
    if (!config) throw refused()
    // Runs before the roles are returned, because their arrival is what shows the fields; these
    // then start from the settings just read.
    this.form.reset(config)
    return roles.map(({ roleId, roleName }) => ({ value: roleId, label: roleName }))
  })

  private save = async () => {
    await this.form.send(saveConfigDetails)
    this.close()
    toastrMessage({ type: 'success', message: t('The settings have been saved.') })
  }

  override render() {
    return sheet(this, {
      title: t('Wall settings'),
      body: this.roles.show(roles => this.fields(roles)),
      foot: this.roles.value && html`<button class="btn btn-primary w-100">${t('Save')}</button>`,
      onSubmit: this.save,
    })
  }

  private fields(roles: Choice[]) {
    return html`
      <div>
        ${this.kindSwitch('Image', t('Pictures in posts'))} ${this.kindSwitch('Video', t('Videos in posts'))}
        ${this.flagSwitch('commentOrg', t('Comments'))} ${this.flagSwitch('rnrConfig', t('Badges as posts'))}
      </div>
      <div class="mt-2"><h2>${t('Limits')}</h2><small>${t('Leave it empty for no limit.')}</small></div>
      ${field({ label: t('Spam reports that hide a post'), type: 'number', ...this.form.bind('spamLength') })}
      ${field({ label: t('Most posts of a person in a day'), type: 'number', ...this.form.bind('postLength') })}
      ${this.several('categories', t('Categories offered'), this.categories.value && offered(this.categories.value))}
      ${failedLine(this.categories, t('The categories did not load'))}
      <h2 class="mt-2">${t('Who sees the wall')}</h2>
      ${this.several('userAndRoles', t('Select Roles'), roles)}
      <h2 class="mt-2">${t('Who may post')}</h2>
      ${this.several('postAccess', t('Post access'), roles)}`
  }

  private kindSwitch(kind: 'Image' | 'Video', label: string) {
    const { contentTypes } = this.form.values
    return tick({
      label,
      isSwitch: true,
      isOn: entriesIn(contentTypes).includes(kind),
      onChange: isOn => this.form.set({ contentTypes: switchKind(contentTypes, kind, isOn) }),
    })
  }

  private flagSwitch(name: 'commentOrg' | 'rnrConfig', label: string) {
    // The form holds 0 or 1 for a flag, not a boolean: switching on stores 1, and the double
    // negation below turns it back.
    const onChange = (isOn: boolean) => this.form.set({ [name]: Number(isOn) })
    return tick({ label, isSwitch: true, isOn: !!this.form.values[name], onChange })
  }

  /** An id that is not among the choices stays chosen, under its own name. */
  private several(name: 'userAndRoles' | 'postAccess' | 'categories', label: string, choices?: Choice[]) {
    const { id, value: ids, error, onChange } = this.form.bind(name)
    return searchSeveral({
      id,
      label,
      error,
      choices,
      value: entriesIn(ids).map(id => choices?.find(({ value }) => value === id) ?? { value: id, label: id }),
      // Labels are dropped and the ids joined again: choices with the values 3 and 7 go back into
      // the form as "3,7". Choosing none gives an empty text.
      onChange: chosen => onChange(chosen.map(({ value }) => value).join(',')),
    })
  }
}
