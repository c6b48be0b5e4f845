/*
 * Lets the user pick a category and a group and hands both back when the sheet is submitted. The
 * form starts from the filter that the caller passes in. The choices come from three separate
 * readings, so one that fails shows its own line and leaves the other field usable.
 */
import { html, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Form } from '#ui/form'
import { Kept } from '#ui/kept'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import type { WallFilter } from './filter'
import { getGroupList, groupChoices } from './groups/groups.server'
import { getCategoryList, offered } from './settings/settings.server'
import { getConfigApi } from './wall.server'

type Chosen = Pick<WallFilter, 'categoryId' | 'groupID'>

/** Chooses the category and the group of the posts on the wall. */
export default class SocialWallFilter extends View<Chosen, Chosen> {
  private form = new Form<Chosen>(this, { categoryId: '', groupID: '' }, undefined, { isSearch: true })
  private config = new Kept(this, getConfigApi)
  private categories = new Kept(this, getCategoryList)
  private groups = new Kept(this, getGroupList)

  override init() {
    // The wall page passes its whole filter; taking just these two keeps the post type and the
    // author out of the result, so the caller's own values for them survive the merge.
    const { categoryId, groupID } = this.options
    this.form.reset({ categoryId, groupID })
  }

  override render() {
    return sheet(this, {
      title: t('Filter'),
      // Nothing is asked of the server here: the values go to the wall page, which merges them
      // into its filter. An empty id stands for all.
      onSubmit: () => this.close(this.form.values),
      body: html`
        ${select({
          label: t('Category'),
          empty: t('All Categories'),
          choices: offered(this.categories.value, this.config.value),
          ...this.form.bind('categoryId'),
        })}
        ${failedLine(this.categories, t('The categories did not load'))}
        ${select({
          label: t('Group'),
          empty: t('All groups'),
          choices: groupChoices(this.groups.value),
          ...this.form.bind('groupID'),
        })}
        ${failedLine(this.groups, t('The groups did not load'))}`,
      foot: html`<button class="btn btn-primary w-100">${t('Show posts')}</button>`,
    })
  }
}
