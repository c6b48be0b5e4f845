/*
 * Lists who reacted to a post in a sheet, each name beside the icon and the word of their
 * reaction. The rows come from the options in the order given, and nothing is fetched.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { AgileReaction } from './posts'
import { agileReactionIcon } from './reactions'

export default class PeopleWhoReact extends View<{ peopleWhoReactOnSelectedPost: AgileReaction[] }> {
  override render() {
    return sheet(this, {
      title: t('Reactions'),
      body: this.options.peopleWhoReactOnSelectedPost.map(
        ({ EmployeeName, ReactDescription }) => html`<div class="item px-0">
          <span class="icon">${agileReactionIcon(ReactDescription)}</span>
          <span><b>${EmployeeName}</b><small>${t(ReactDescription)}</small></span>
        </div>`,
      ),
    })
  }
}
