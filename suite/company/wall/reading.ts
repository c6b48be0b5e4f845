/*
 * Answers everything the social wall shows: the list of posts, the approvers' queue, counts, the
 * most active people, likes and comments. Posts are narrowed by the query's filters, then by what
 * the person may see or decide on, and rowOf turns each one into a row for that reader. Asking for
 * the list also writes, since postBadges first adds posts for badges awarded in the meantime.
 */
import { type Company, nameOf, type Person } from '#suite/company'
import { awardedOf } from '#suite/growth/rewards/badges'
import { inPart } from '#suite/sent'
import type { Answers, Asking } from '#suite/suite'
import { decidesOn, isOver, isShown, isTakenDown, postFor } from './rights'
import { wallOf } from './samples'
import { newPost, type Post } from './store'

const personRow = (person: Person) => ({
  employeeCode: person.code,
  employeeName: nameOf(person),
  profilePic: person.photo || null,
})

/**
 * The last three fields depend on the reader, so a row must not be reused for somebody else. A
 * post taken down by reports is sent as 'Rejected' while its stored status stays as it was. Posts
 * without an author are the ones made for badges.
 */
const rowOf = (company: Company, post: Post, reader: Person) => ({
  postID: post.id,
  postDate: new Date(post.time).toISOString(),
  content: post.content,
  categoryID: post.categoryId,
  groupID: post.group?.id ?? 0,
  groupName: post.group?.name ?? null,
  postURL: post.media.length ? post.media : null,
  documents: post.documents.length ? post.documents : null,
  isEvent: !!post.event,
  eventName: post.event?.name ?? null,
  eventExpiryDate: post.event ? `${post.event.day}T23:59:59` : null,
  isCommentOff: post.isCommentOff,
  status: isTakenDown(company, post) ? 'Rejected' : post.status,
  ...(post.author
    ? personRow(post.author)
    : { employeeCode: null, employeeName: 'Rewards and recognition', profilePic: null }),
  likeCount: post.likes.size,
  commentCount: post.comments.length,
  isLiked: post.likes.has(reader),
  isBookmarked: post.bookmarks.has(reader),
  isReported: post.reports.has(reader),
})

function postBadges({ company }: Asking) {
  const wall = wallOf(company)
  if (!wall.config.rnrConfig) return
  for (const { id, time, giver, receiver, kind, reason } of awardedOf(company)) {
    // The list is asked for again and again; remembering the badge's id keeps it from being posted
    // each time.
    if (wall.postedBadges.has(id)) continue
    wall.postedBadges.add(id)
    const content = `${nameOf(giver)} gave ${nameOf(receiver)} the badge “${kind.name}”.\n${reason}`
    // The post takes the time of the award, not of this request, so it sorts in among the posts of
    // that time.
    wall.posts.push(newPost({ id: ++wall.lastId, time, content }))
  }
}

/** The posts that fit every filter that is given, the latest first. */
function narrowed({ company, query }: Asking) {
  // A missing or empty filter lets every post through. Values are compared as text without regard
  // to capitals, so '2' fits the number 2 and 'true' fits the boolean.
  const fits = (wanted: string | undefined, value: unknown) =>
    !wanted || wanted.toLowerCase() === String(value).toLowerCase()
  // filter returns a new array, so sorting leaves the wall's own order alone. The id settles equal
  // times, and the paging in listed depends on exactly this order.
  return wallOf(company)
    .posts.filter(
      post =>
        fits(query.CategoryId, post.categoryId) &&
        fits(query.GroupID, post.group?.id) &&
        fits(query.UserEmpCode, post.author?.code) &&
        fits(query.IsEvent, !!post.event),
    )
    .sort((one, other) => other.time - one.time || other.id - one.id)
}

function listed(asking: Asking) {
  const { company, person, query } = asking
  // People see all their own posts under 'myPost', also pending or rejected ones. Any other list
  // holds only shown posts, and 'bookmark' narrows those further.
  const posts = narrowed(asking).filter(post =>
    query.PostType === 'myPost'
      ? post.author === person
      : isShown(asking, post) && (query.PostType !== 'bookmark' || post.bookmarks.has(person)),
  )
  // Events come soonest first and without pages. Of the samples, the camp in 5 days comes before
  // the family day in 14, and the one 3 days ago is dropped. Every post here has an event, because
  // narrowed has already filtered for it.
  if (query.IsEvent === 'true')
    return posts
      .filter(post => !isOver(company, post))
      .sort((one, other) => one.event!.day.localeCompare(other.event!.day))
  // The app sends the time and id of the last post it has. The next ten are older, or equally old
  // with a smaller id, so posts sharing a time are neither skipped nor repeated. Without a date
  // the cursor is infinite and the first page starts at the latest post.
  const cursor = query.PostMaxDate ? Date.parse(query.PostMaxDate) : Number.POSITIVE_INFINITY
  return posts
    .filter(({ time, id }) => time < cursor || (time === cursor && id < Number(query.PostID)))
    .slice(0, 10)
}

/**
 * Only posts in a group that has this person as approver count. Without a status in the query, the
 * pending ones are meant.
 */
const toDecide = (asking: Asking) =>
  narrowed(asking).filter(
    post => decidesOn(asking.person, post) && post.status === (asking.query.status || 'Pending'),
  )

export const microService: Answers['microService'] = {
  'socialWall/getSocialWallList'(asking) {
    // Has to run before listed, or a new badge would be missing until the next request.
    postBadges(asking)
    return listed(asking).map(post => rowOf(asking.company, post, asking.person))
  },
  'socialWall/getGroupApproverDetails': asking =>
    toDecide(asking).map(post => {
      // Takes the status out of the row; the underscore only gives the unused value a name.
      const { status: _, ...row } = rowOf(asking.company, post, asking.person)
      return inPart(row)
    }),
  'socialWall/getApproverCount': asking => ({ count: toDecide(asking).length }),
  'socialWall/getMyPostCount': ({ company, person }) => ({
    count: wallOf(company).posts.filter(({ author, event }) => author === person && !event).length,
  }),
  'socialWall/mostActiveUser'(asking) {
    const { company } = asking
    // Only posts this person can see are counted, so two people may get different rankings.
    const posts = wallOf(company).posts.filter(post => isShown(asking, post))
    const countOf = (person: Person) => posts.filter(({ author }) => author === person).length
    // A count of 0 is falsy, so people without a visible post drop out. filter also makes the copy
    // that sort may reorder without touching company.people.
    return company.people
      .filter(countOf)
      .sort((one, other) => countOf(other) - countOf(one))
      .slice(0, 6)
      .map(personRow)
  },
  'socialWall/getLikeList': asking =>
    [...postFor(asking, asking.query.PostID).likes].map(person => ({
      ...personRow(person),
      designation: person.designation,
    })),
  'socialWall/getComment': asking =>
    postFor(asking, asking.query.PostID).comments.map(({ person, text, time }) => ({
      ...personRow(person),
      comment: text,
      commentDate: new Date(time).toISOString(),
    })),
}
