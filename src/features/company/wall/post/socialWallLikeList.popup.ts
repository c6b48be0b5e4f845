/*
 * Lists the people who liked the post given in the options, each with picture, name and
 * designation. The list is fetched for the view, and the same object that fetches it decides
 * between showing the rows and the note that there are no likes yet.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { longList } from '#ui/longList'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { getLikeList, type WallPost } from './post.server'

/** Who liked a post. */
export default class SocialWallLikeList extends View<{ post: WallPost }> {
  private people = new Fetched(this, () => getLikeList(this.options.post))

  override render() {
    return sheet(this, {
      title: t('Liked by'),
      body: this.people.show(
        people =>
          longList(
            people,
            ({ employeeName, profilePic, designation }) => html`<div class="item px-0">
              ${avatar(employeeName, profilePic)}<span><b>${employeeName}</b><small>${designation}</small></span>
            </div>`,
            { className: '' },
          ),
        { empty: { icon: icon('heart'), title: t('No likes yet') } },
      ),
    })
  }
}
