/*
 * Builds the wall a company starts with: two groups, a month's worth of posts, the categories and
 * the settings. The groups are made first and handed to postsFor, so that posts point at the very
 * objects in the wall's list. Times and days are counted back or forward from the company's own
 * clock, which keeps the samples equally fresh whenever they are made. kept holds the finished
 * wall, which the other wall modules then read and change.
 */
import { addDays, dayOf } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, personOf } from '#suite/company'
import { kept } from '#suite/suite'
import { clip, rules, sceneOf } from './pictures'
import { type Group, newPost, type Post, type Wall } from './store'

/**
 * The position plus one is the category's id, and the second field of each written line refers to
 * it: 3 is 'Safety'. Reordering these would move the sample posts to other categories.
 */
const categories = ['Announcements', 'Celebrations', 'Safety', 'Sports', 'Ideas']

/** The latest first: author, category, group, what else it has, and the text. */
const written = `
H1001|1||pictures|The new canteen garden is open. Come and have your tea outside!
E1005|3||document|The revised safety rules apply from Monday. Read more at https://example.com/safety?part=2. Questions to safety.desk@example.com
E1001|5|||What if we labelled the tool racks by colour?\\nIt saved us ten minutes a shift on line 2.
M1001|2||video|A short greeting to everybody who worked through the festival week.
E1002|4|Cricket club|picture|We won the friendly by six wickets. Well bowled, Imran!
M1001|1|Production||Line 3 stops for maintenance on Friday from 2 to 4 pm.
H1001|1||closed|Payslips now come one day earlier. See www.example.com/pay, or ask us.
E1003|2||picture|
E1002|5|||A shared calendar for the forklifts would end the queue at the dock.
E1001|2||picture|Sunrise from the plant's roof after the night shift.
E1005|3|Production||Two hundred days without an accident. Thank you all!
E1004|4|Cricket club||Nets on Saturday at seven. Bring your own gloves.
H1001|2|||Welcome to our new trainees. Say hello when you meet them.
E1007|1|||Stores close at five during the stock count.
E1002|3|||Wet floor near gate 2: please take the long way round.
E1001|4|Cricket club||Who has the club's score book?
M1001|2||pictures|Pictures from the team's outing to the hills.
E1008|5|||Could the shuttle leave ten minutes later?
E1005|3|||The fire drill took four minutes, our best so far.
H1001|1|||The holiday list for next year is in the app.
E1009|5|Production||Motion sensors in the corridor would save a lot of power.
E1002|2|||Sweets at my desk: my daughter passed her exams!
E1012|1|||Please hand in your travel bills by the month's end.
E1001|3|||New ear plugs are at the entrance to the weaving hall.
E1006|4|||Anybody for table tennis at lunch?
M1001|2|Production||We beat our output record last week.
E1003|5|||A photo of each defect would make the quality log much clearer.
H1001|1|||Flu shots are free at the medical room this week.
E1004|3|||Lock out before you reach in, every time.
E1002|4|||The walking challenge starts on the first.
H1001|1|||Welcome to our wall. This is its very first post.`

const hour = 3_600_000

const picture = (number: number) => ({ type: 'IMG' as const, fileName: sceneOf(number) })

/**
 * Keyed by the fourth field of a written line. The line's index picks the scene, so 'pictures' at
 * index 16 shows scenes 16, 17 and 18.
 */
const extras = (number: number): Record<string, Partial<Post>> => ({
  picture: { media: [picture(number)] },
  pictures: { media: [number, number + 1, number + 2].map(picture) },
  video: { media: [{ type: 'VDO', fileName: clip }] },
  document: { documents: [rules] },
  closed: { isCommentOff: true },
})

function groupsFor(company: Company): Group[] {
  const people = (codes: string) => codes.split(' ').map(code => personOf(company, code))
  const today = todayOf(company)
  // Both groups began 200 days ago and run for another 500, so they are current on the day the
  // wall is made.
  const both = { startDate: addDays(today, -200), endDate: addDays(today, 500), attributes: [] }
  return [
    {
      ...both,
      id: 1,
      name: 'Production',
      description: 'News from the shop floor',
      image: sceneOf(1),
      members: people('E1001 E1002 E1005 E1006 E1009 E1011'),
      admins: people('H1001'),
      approvers: people('M1001'),
    },
    {
      ...both,
      id: 2,
      name: 'Cricket club',
      description: null,
      image: null,
      members: people('E1001 E1004 E1006'),
      admins: people('E1002'),
      approvers: [],
    },
  ]
}

function postsFor(company: Company, groups: Group[]): Post[] {
  const now = company.now()
  // Six people, at indexes 3 to 8, who supply the likes and comments below.
  const readers = company.people.slice(3, 9)
  const posts = written
    .trim()
    .split('\n')
    .map((line, index) => {
      // A line holds exactly five fields, so a '|' inside the text would cut it short. Missing
      // fields become empty strings, except the category, which is expected to be there.
      const [code, category, group, extra = '', text = ''] = line.split('|')
      // The first post is 2 hours old, the next 21, then 40. The last of the 31 lines, at index
      // 30, is 572 hours old, nearly 24 days.
      const time = now - (2 + index * 19) * hour
      // Ids fall from 100 as the posts get older, which agrees with the order by time. A line
      // break is written as backslash and n, because a real one would split the line. Posts
      // outside groups get 5 likes down to none as the index runs from 0 to 5, then start over.
      // Every fourth post has a comment one hour after it, still in the past as the newest post is
      // two hours old.
      return newPost({
        id: 100 - index,
        time,
        author: personOf(company, code),
        content: text.replace('\\n', '\n') || null,
        categoryId: Number(category),
        group: groups.find(({ name }) => name === group),
        likes: new Set(group ? [] : readers.slice(1 + (index % 6))),
        comments: index % 4 ? [] : [{ person: readers[1]!, text: 'Lovely, thank you!', time: time + hour }],
        ...extras(index)[extra],
      })
    })
  // The id sets the age: 101 is one hour old and 107 seven. more comes last, so it can replace the
  // category and add a group, status or event.
  const other = (id: number, code: string, content: string, more: Partial<Post>) =>
    newPost({
      id,
      time: now - (id - 100) * hour,
      author: personOf(company, code),
      content,
      categoryId: 2,
      ...more,
    })
  // Days count from today, and a negative number gives an event that is already over.
  const event = (name: string, days: number) => ({ event: { name, day: addDays(dayOf(now), days) } })
  // These posts belong to Production, the group that has an approver, so that somebody can decide
  // on them. Post 104 spreads this first and then overrides the status.
  const waiting = { group: groups[0], status: 'Pending' as const }
  // The order of this array does not matter to the lists, which sort by time and id themselves.
  return [
    ...posts,
    other(101, 'E1006', 'The night shift needs a second water cooler.', { ...waiting, categoryId: 5 }),
    other(102, 'E1002', 'Line 1 after its new coat of paint.', { ...waiting, media: [picture(3)] }),
    other(103, 'E1005', 'One hour for every shift.', { ...waiting, ...event('First-aid course', 9) }),
    other(104, 'E1011', 'Selling my scooter, hardly used.', { ...waiting, status: 'Rejected' }),
    other(105, 'H1001', 'Games, music and dinner. Bring your family!', {
      ...event('Family day', 14),
      media: [picture(2)],
    }),
    other(106, 'E1005', 'In the medical room, from ten to four.', event('Blood donation camp', 5)),
    other(107, 'H1001', 'Thank you all for coming.', event('Founders’ day', -3)),
  ]
}

export const wallOf = kept((company): Wall => {
  // Must be made once and shared: membership works on the post's group, but deleting a group
  // compares objects, and a second set of groups would never match.
  const groups = groupsFor(company)
  // lastId starts above the sample ids, which end at 107, so the first new post or group gets 201.
  // With spamLength '3' the third report takes a post down, and rnrConfig 0 keeps badge posts off
  // the wall until it is switched on.
  return {
    lastId: 200,
    groups,
    posts: postsFor(company, groups),
    categories: categories.map((categoryDescription, index) => ({
      categoryId: index + 1,
      categoryDescription,
    })),
    postedBadges: new Set(),
    config: {
      contentTypes: 'Image,Video',
      commentOrg: 1,
      rnrConfig: 0,
      spamLength: '3',
      postLength: '',
      userAndRoles: '',
      postAccess: '',
      categories: '',
    },
  }
})
