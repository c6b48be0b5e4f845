import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Kept } from '#ui/kept'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import type { WallFilter } from './filter'
import { getGroupList } from './groups/groups.server'
import { getCategoryList, offered } from './settings/settings.server'
import { getConfigApi } from './wall.server'

declare global {
  interface Popups {
    socialWallFilter: SocialWallFilter
  }
}

type Chosen = Pick<WallFilter, 'categoryId' | 'groupID'>

/** Chooses the category and the group of the posts on the wall. */
export default class SocialWallFilter extends View<Chosen, Chosen> {
  @state() private chosen: Chosen = { categoryId: '', groupID: '' }

  private config = new Kept(this, getConfigApi)
  private categories = new Kept(this, getCategoryList)
  private groups = new Kept(this, getGroupList)

  override connectedCallback() {
    super.connectedCallback()
    const { categoryId, groupID } = this.options
    this.chosen = { categoryId, groupID }
  }

  override render() {
    const groups = (this.groups.value ?? []).map(({ groupID, groupName }) => ({
      value: groupID,
      label: groupName,
    }))
    return sheet(this, {
      title: t('Filter'),
      onSubmit: () => this.close(this.chosen),
      body: html`
        ${select({
          id: 'wallCategory',
          label: t('Category'),
          value: this.chosen.categoryId,
          empty: t('All Categories'),
          choices: offered(this.categories.value, this.config.value),
          onChange: categoryId => {
            this.chosen = { ...this.chosen, categoryId }
          },
        })}
        ${failedLine(this.categories, t('The categories did not load.'))}
        ${select({
          id: 'wallGroup',
          label: t('Group'),
          value: this.chosen.groupID,
          empty: t('All groups'),
          choices: groups,
          onChange: groupID => {
            this.chosen = { ...this.chosen, groupID }
          },
        })}
        ${failedLine(this.groups, t('The groups did not load.'))}`,
      foot: html`<button class="btn btn-primary w-100">${t('Show posts')}</button>`,
    })
  }
}
