/*
 * Lists the wall's categories in a popup and lets the user add one or delete one. Adding ends the
 * popup: the description goes from the form to the server and the popup closes with true, which
 * makes the wall page show its posts anew. Deleting asks first, then reads the list again and
 * leaves the popup open. The list and the form are separate states of the same view, so a
 * half-typed name does not depend on the list being there.
 */
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { createCategory, deleteCategory, getCategoryList, type WallCategory } from './settings.server'

/** Adds and deletes the wall's categories; gives true where one was added. */
export default class SocialWallCategoryPopup extends View<unknown, boolean> {
  private categories = new Fetched(this, getCategoryList, { isAddedTo: true })
  private form = new Form(this, { description: '' })

  private create = async () => {
    await this.form.send(({ description }) => createCategory(description))
    // The order matters: the category is sent first, so the caller hears true once the sending has
    // gone through.
    this.close(true)
    toastrMessage({ type: 'success', message: t('The category has been added.') })
  }

  private async confirmDeleteCategory(category: WallCategory) {
    const isSure = await confirm({
      title: t(textMessages.messageTitle.alert),
      message: t('Are you sure you want to delete this category?'),
      btnText: t('Delete'),
      isDanger: true,
    })
    if (!isSure) return
    await deleteCategory(category)
    // The popup stays open, so the row goes away by reading the list again. No result tells the
    // wall page of a deletion; it compares its chosen category with a fresh list itself.
    await this.categories.load()
  }

  override render() {
    return sheet(this, {
      title: t('Categories'),
      body: html`
        ${this.categories.show(
          categories => html`<div>${categories.map(category => this.row(category))}</div>`,
          {
            empty: { icon: icon('tags'), title: t('No categories yet') },
          },
        )}
        ${field({ label: t('New category'), ...this.form.bind('description') })}`,
      foot: html`<button class="btn btn-primary w-100">${t('Add')}</button>`,
      onSubmit: this.create,
    })
  }

  private row(category: WallCategory) {
    // The icon is the first character, cut by spreading the string so that an emoji stays whole:
    // "sports" gives "S". An empty name has no first character, which the optional call allows
    // for.
    const name = category.categoryDescription
    return html`<div class="item px-0">
      <span class="icon" aria-hidden="true">${[...name][0]?.toUpperCase()}</span>
      <span><b>${name}</b></span>
      <button
        class="btn btn-icon"
        type="button"
        aria-label="${t('Delete')} ${name}"
        @click=${() => this.confirmDeleteCategory(category)}
      >
        <i class="bi bi-trash"></i>
      </button>
    </div>`
  }
}
