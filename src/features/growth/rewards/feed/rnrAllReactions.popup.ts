/*
 * Lists page by page who reacted, narrowed by a typed name or code. The options say whether the
 * rows are about one badge or one person, and go unchanged with the search text to
 * getReactionRows, which picks the call. The kinds are fetched besides the rows only to put the
 * reaction into words, since a row brings its own icon.
 */
import { html, nothing, t, View } from '#frame/view'
import { isSameId } from '#server/read'
import { momentName } from '#ui/dayName'
import { FollowingList } from '#ui/followingList'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { TypedSearch } from '#ui/typedSearch'
import { badgePicture } from '../badgePicture'
import {
  getAllReactions,
  getReactionRows,
  type ReactedTo,
  type ReactionRow,
  reactionsPageSize,
} from './feed.server'
import { badgeReactionIcon } from './reactionIcon'

/** Who reacted to a badge, or to any of a person's. */
export default class RnrAllReactions extends View<ReactedTo> {
  private kinds = new Fetched(this, getAllReactions)
  private search = new TypedSearch(this, () => this.requestUpdate(), { delay: 300, leastLength: 3 })
  /**
   * The question is a function, so it reads the search text as it is when asked. Pages count from
   * 1.
   */
  private rows = new FollowingList(
    this,
    () => ({ to: this.options, filterText: this.search.text }),
    getReactionRows,
    {
      size: reactionsPageSize,
      first: 1,
    },
  )

  override render() {
    return sheet(this, {
      title: t('Reactions'),
      body: html`
        ${this.search.show(t('Name or code'))}
        ${this.rows.show(row => this.row(row), { empty: { title: t(this.search.text ? 'Nobody found' : 'No reactions yet') } })}`,
    })
  }

  private row({
    name,
    code,
    employeePhoto,
    reactionId,
    svgIcon,
    reactionDate,
    badgeImage,
    badgeName,
  }: ReactionRow) {
    // Undefined until the kinds have loaded; the row then shows its icon, and only the hidden word
    // is missing. The badge's picture needs both an image and a name.
    const kind = this.kinds.value?.find(one => isSameId(one.reactionId, reactionId))
    return html`<div class="list-group-item px-0">
      <span class="rnr-reactor">${avatar(name, employeePhoto)}${badgeReactionIcon(svgIcon)}</span>
      <span><b>${name} ${code && `(${code})`}</b><small>${momentName(reactionDate)}</small></span>
      <span class="visually-hidden">${kind && t(kind.reactionName)} ${badgeName}</span>
      ${badgeImage && badgeName ? badgePicture(badgeImage) : nothing}
    </div>`
  }
}
