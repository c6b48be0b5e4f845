/*
 * Takes in what people do on the social wall: they write, change and delete posts, mark, report
 * and comment on them, and decide on those that wait. New and changed posts both go through write,
 * which checks everything before it touches the post, then sets the status and stores the files. A
 * post that waits for approvers gets its status from decidePosts, and the group hears of an event
 * only when its post is Approved. Posts are changed in place, so the order of checks, changes and
 * messages matters.
 */
import { dayOf, isDay } from '#base/days'
import { idsIn } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import { nameOf, type Person } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { dayNamed } from '#suite/home/decisionText'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { belongs, decidesOn, hasAccess, isAdmin, isOver, isTakenDown, postFor } from './rights'
import { wallOf } from './samples'
import { limits } from './settings'
import { newPost, type Post } from './store'

/**
 * Gives a list in each case: no field gives an empty one, a single file a list of one, and several
 * files stay as they are.
 */
const filesIn = (field?: File | File[]) => [field ?? []].flat()

const isVideo = ({ type }: File) => type.startsWith('video/')

function groupFor({ company, person, body }: Asking) {
  // No group, an empty text or 0 means a post for no group, so a change sent without GroupID also
  // takes the post out of its group.
  if (!Number(body.GroupID)) return
  const group = wallOf(company).groups.find(({ id }) => id === Number(body.GroupID))
  if (!group || !belongs(company, person, group)) return refuse('You are not in this group.')
  const today = todayOf(company)
  // The first and the last day both count as open, and an empty endDate never ends. This isOver is
  // about the group and hides the imported one, which takes a post.
  const isOver = group.endDate && today > group.endDate
  return today < group.startDate || isOver ? refuse('This group is not open today.') : group
}

function check({ company, body }: Asking, present: Post['media']) {
  const { categories, config } = wallOf(company)
  const added = filesIn(body.Media)
  // New files are added to those the post has already: with 4 pictures there, 2 more make 6, which
  // is over the limit of 5.
  const count = present.length + added.length
  const hasVideo = added.some(isVideo) || present.some(({ type }) => type === 'VDO')
  const categoryId = Number(body.CategoryId)
  // A config without categories offers all that the wall has; the category must exist on the wall
  // in either case.
  const isOffered = !config.categories || idsIn(config.categories).includes(categoryId)
  if (!isOffered || !categories.some(one => one.categoryId === categoryId))
    refuse('This category is not offered.')
  if (!body.Content && !count) refuse('A post needs a text, a picture or a video.')
  // A line break that comes as two characters counts as one, in the same form in which write
  // stores the text.
  if (body.Content.replaceAll('\r\n', '\n').length > limits.maxTextLength) refuse('The text is too long.')
  // A video stands alone: with one picture beside it the count is 2, and the limit is then 1.
  if (count > (hasVideo ? 1 : limits.ImageUploadLimit)) refuse('There are too many pictures or videos.')
  if (added.some(file => !config.contentTypes.includes(isVideo(file) ? 'Video' : 'Image')))
    refuse('This kind of file is switched off.')
  if (body.IsEvent === 'true' && (hasVideo || !body.EventName || !isDay(body.EventExpiryDate)))
    refuse('An event needs a name and a date, and has no video.')
}

/** Whoever it concerns hears of what others do with a post. */
function tell(
  { company, person }: Asking,
  reader: Person | undefined,
  news: string,
  text: string | null,
  way = 'Open it on the Social wall.',
) {
  // A post without a text leaves no blank lines at the top of the message.
  const message = [text, way].filter(Boolean).join('\n\n')
  // Nobody is told of their own doings, and a badge has no author to tell.
  if (reader && reader !== person) notify(reader, `Social wall: ${news}`, message, company.now())
}

/** A group hears of its events. */
function tellGroup(
  { company, person }: Asking,
  post: Post,
  change = '',
  more = 'Read more on the Social wall.',
) {
  const { group, status, event } = post
  if (!event || !group || status !== 'Approved' || isOver(company, post)) return
  const news = `${event.name}, ${dayNamed(event.day)}${change}`
  for (const one of company.people)
    if (one !== person && belongs(company, one, group)) notify(one, news, more, company.now())
}

/** In a group with approvers, whatever another person writes or changes waits for them. */
function write(asking: Asking, post: Post) {
  // The checks and groupFor come before the first lasting change, so a refused update leaves the
  // post as it was and stores no file.
  const { suite, person, body } = asking
  if (!hasAccess(asking, 'postAccess')) refuse('Your role may not post.')
  check(asking, post.media)
  post.group = groupFor(asking)
  post.content = body.Content.replaceAll('\r\n', '\n') || null
  post.categoryId = Number(body.CategoryId)
  post.isCommentOff = body.IsCommentOff === 'true'
  post.event = body.IsEvent === 'true' ? { name: body.EventName, day: body.EventExpiryDate } : undefined
  // Reads post.group, so it has to follow groupFor. The status is worked out anew at each write: a
  // change to an approved post can send it back to Pending. A group with no approvers gives
  // Approved at once.
  post.status = post.group?.approvers.length && !decidesOn(person, post) ? 'Pending' : 'Approved'
  const stored = (file: File) => addressOf(keepFile(suite, file))
  // Files are added to the post's media; nothing here takes old ones away.
  for (const file of filesIn(body.Media))
    post.media.push({ type: isVideo(file) ? 'VDO' : 'IMG', fileName: stored(file) })
  for (const file of filesIn(body.Documents)) post.documents.push({ name: file.name, fileName: stored(file) })
  if (post.status === 'Pending')
    for (const approver of post.group!.approvers)
      tell(
        asking,
        approver,
        'a post waits for you',
        post.content,
        'Decide on it under “Approvals” on the Social wall.',
      )
  return { postID: post.id, status: post.status }
}

/**
 * Sets the mark rather than flipping it, so the same request sent twice changes nothing more.
 */
const mark = (people: Set<Person>, person: Person, isOn: boolean) =>
  void (isOn ? people.add(person) : people.delete(person))

const named = (asking: Asking) => postFor(asking, asking.body.PostID)

export const microService: Answers['microService'] = {
  'socialWall/createPost'(asking) {
    const { company, person } = asking
    const wall = wallOf(company)
    const time = company.now()
    // Despite its name, postLength is how many posts a person may write in a day. With 3, the
    // fourth is refused; 0 or what is no number sets no limit.
    const most = Number(wall.config.postLength)
    const today = wall.posts.filter(post => post.author === person && dayOf(post.time) === dayOf(time))
    if (most > 0 && today.length >= most) refuse('You have written the most posts that a day allows.')
    const post = newPost({ id: ++wall.lastId, time, author: person })
    const written = write(asking, post)
    // The post joins the wall after write has accepted it. A refused one leaves no trace but a gap
    // in the ids.
    wall.posts.push(post)
    tellGroup(asking, post)
    return written
  },
  'socialWall/updatePost'(asking) {
    const post = named(asking)
    if (post.author !== asking.person && !isAdmin(asking.person)) refuse('Only its author may change a post.')
    // Taken before write, which puts a new object in post.event, so that the old day can still be
    // compared.
    const { event } = post
    const written = write(asking, post)
    // A new name alone is no news. A post that becomes an event is announced without the addition,
    // and for one that stops being an event tellGroup returns at once.
    if (post.event?.day !== event?.day) tellGroup(asking, post, event && ': the day has changed')
    return written
  },
  'socialWall/deletePost'(asking) {
    const post = named(asking)
    if (post.author !== asking.person && !isAdmin(asking.person)) refuse('Only its author may delete a post.')
    tellGroup(asking, post, ': called off', `${nameOf(asking.person)} has called it off.`)
    const { posts } = wallOf(asking.company)
    posts.splice(posts.indexOf(post), 1)
  },
  'socialWall/likePost': asking => mark(named(asking).likes, asking.person, asking.body.IsLiked),
  'socialWall/bookmarkPost': asking => mark(named(asking).bookmarks, asking.person, asking.body.IsBookmarked),
  'socialWall/reportSpam'(asking) {
    const post = named(asking)
    // The report is added first, so that isTakenDown already sees it.
    mark(post.reports, asking.person, true)
    if (isTakenDown(asking.company, post))
      tell(asking, post.author, 'your post was taken down after complaints', post.content)
  },
  'socialWall/addComment'(asking) {
    const { company, person, body } = asking
    const post = named(asking)
    if (post.isCommentOff || !wallOf(company).config.commentOrg) refuse('Comments are closed.')
    if (!body.Comment?.trim() || body.Comment.length > 500) refuse('A comment has 1 to 500 characters.')
    // Whoever has commented several times hears once. The author gets a message of their own, and
    // tell leaves out the person who comments now.
    const others = new Set(post.comments.map(comment => comment.person).filter(one => one !== post.author))
    post.comments.push({ person, text: body.Comment, time: company.now() })
    tell(asking, post.author, `${nameOf(person)} has commented on your post`, body.Comment)
    for (const other of others)
      tell(asking, other, `${nameOf(person)} has commented on a post, as you have`, body.Comment)
  },
  'socialWall/decidePosts'(asking) {
    const { PostIDs, Status } = asking.body as { PostIDs: number[]; Status: Post['status'] }
    // All posts are found and checked before the first one changes, so one bad id leaves the whole
    // batch undecided.
    const posts = PostIDs.map(id => postFor(asking, id))
    if (!posts.every(post => decidesOn(asking.person, post))) refuse("Only the group's approver decides.")
    if (posts.some(({ status }) => status !== 'Pending')) refuse('This has been decided already.')
    for (const post of posts) {
      // Has to come before tellGroup, which stays silent unless the post is Approved.
      post.status = Status
      tell(asking, post.author, `your post was ${Status.toLowerCase()}`, post.content)
      tellGroup(asking, post)
    }
  },
}
