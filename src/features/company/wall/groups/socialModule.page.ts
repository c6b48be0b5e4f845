/*
 * Lists the groups to which the user belongs as cards, each a link to the wall of that group. The
 * list is fetched through `Fetched`, which also shows the page's empty state.
 */
import { trackView } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { getGroupList, type OwnGroup } from './groups.server'

/**
 * The id is encoded because it becomes part of the address. An unknown member count is left out,
 * whereas 0 still reads "0 members" and 1 reads "1 member".
 */
const groupCard = ({ groupID, groupName, groupImage, description, memberCount }: OwnGroup) => html`
  <a class="list-group-item list-group-item-action" href="#socialWallLayout/${encodeURIComponent(groupID)}">
    ${avatar(groupName, groupImage)}
    <span>
      <b>${groupName}</b><small>${description}</small>
      ${memberCount === undefined ? nothing : html`<small>${memberCount} ${t(memberCount === 1 ? 'member' : 'members')}</small>`}
    </span>
    <i class="bi bi-chevron-right"></i>
  </a>`

/** The user's groups; each leads to its part of the wall. */
export default class SocialModule extends View {
  private groups = new Fetched(this, getGroupList)

  override init() {
    trackView('chat_layout')
  }

  override render() {
    return html`<main class="app-main">
      ${this.groups.show(groups => html`<div class="list-group">${groups.map(groupCard)}</div>`, {
        empty: { icon: icon('people'), title: t('You are in no group yet') },
      })}
    </main>`
  }
}
