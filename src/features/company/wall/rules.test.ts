/*
 * Checks the wall's rules without opening a page: links in texts, content types, and the faults of
 * post and group drafts. The drafts are checked against a fixed day, so the results don't depend
 * on when the tests run.
 */
import { expect, test } from 'vitest'
import { draftFaults, draftOf, type WallDraft } from './editor/draft'
import { groupDraftOf, groupFaults } from './groups/groupDraft'
import { splitLinks } from './post/links'
import { wallPosts } from './post/post.server'
import { switchKind } from './settings/contentTypes'

/**
 * Gives the names of the fields that have a fault; false, undefined and empty messages drop out.
 */
const faulty = (faults: object) => Object.entries(faults).flatMap(([name, fault]) => (fault ? name : []))

// The closing full stop and comma stay outside the links, a www after a slash is no link, and
// neither is a mail address with digits in its domain.
test.each([
  ['See https://a.example/x?y=1&z=2.', ['https://a.example/x?y=1&z=2']],
  ['FTP://a.example/file, then', ['FTP://a.example/file']],
  ['www.a.example, or http://www.b.example', ['https://www.a.example', 'http://www.b.example']],
  ['folder/www.old', []],
  ['Write to first.last@mail.example.in!', ['mailto:first.last@mail.example.in']],
  ['sales@b2b.example or sales@mail.shop24.in', []],
  ['javascript://alert(1)', []],
  ['', []],
])('finds the links in "%s", and loses no text', (text, addresses) => {
  const pieces = splitLinks(text)
  expect(pieces.flatMap(piece => (typeof piece === 'string' ? [] : piece.address))).toEqual(addresses)
  expect(pieces.map(piece => (typeof piece === 'string' ? piece : piece.text)).join('')).toBe(text)
})

// A kind that is switched on goes to the end, and Audio, which the app has no switch for, stays.
test.each([
  ['', 'Image', true, 'Image'],
  ['Video', 'Image', true, 'Video,Image'],
  ['Image,Audio,Video', 'Image', false, 'Audio,Video'],
  ['Video', 'Video', false, ''],
] as const)('content types "%s" with %s %s are "%s"', (before, kind, isOn, after) => {
  expect(switchKind(before, kind, isOn)).toBe(after)
})

const today = '2026-12-26'
const video = new File([], 'a.mp4', { type: 'video/mp4' })
const event = { content: 'Come', isEvent: true, eventName: 'Fair', eventExpiryDate: today }

// Each change is laid over a blank draft of category 1. Blank text alone is a fault, a video makes
// up for missing text, an event may end today but not yesterday, and an event can't carry a video.
test.each<[Partial<WallDraft>, string[]]>([
  [{ content: ' ' }, ['content']],
  [{ media: [video] }, []],
  [{ content: 'Hi', categoryId: 'gone' }, ['categoryId']],
  [event, []],
  [{ ...event, eventName: '', eventExpiryDate: '' }, ['eventName', 'eventExpiryDate']],
  [{ ...event, eventExpiryDate: '2026-12-25' }, ['eventExpiryDate']],
  [{ ...event, media: [video] }, ['isEvent']],
])('the draft %j has the faults %j', (change, names) => {
  const around = { categories: [{ value: '1', label: 'News' }], today }
  expect(faulty(draftFaults({ ...draftOf(), categoryId: '1', ...change }, around))).toEqual(names)
})

test('where no categories came, a post keeps its own, or none', () => {
  // The draft keeps the post's own category unless the third case empties it; null becomes an
  // empty string.
  const faults = (categoryID: string | null, categoryId = categoryID ?? '') => {
    const [post] = wallPosts([{ postID: 1, content: 'Hi', categoryID }])
    return faulty(draftFaults({ ...draftOf(post), categoryId }, { post, categories: [], today }))
  }
  // With no categories on offer, a post may keep 5 or go on without one, but 5 can't be taken
  // away, and a new post still needs one.
  expect([faults('5'), faults(null), faults('5', '')]).toEqual([[], [], ['categoryId']])
  expect(faulty(draftFaults({ ...draftOf(), content: 'Hi' }, { categories: [], today }))).toEqual([
    'categoryId',
  ])
})

test('an event without a name is called by its text', () => {
  // Group 0 means everybody, so the draft has no group.
  const [post] = wallPosts([{ postID: 1, isEvent: true, eventName: null, content: 'Picnic', groupID: 0 }])
  expect(draftOf(post)).toMatchObject({ eventName: 'Picnic', group: undefined })
})

// A start in the past is a fault unless the group already began on that very day. With both dates
// empty only the start is reported.
test.each([
  [today, today, undefined, []],
  ['2026-12-28', '2026-12-27', undefined, ['endDate']],
  ['2026-01-01', today, undefined, ['startDate']],
  ['2026-01-01', today, '2026-01-01', []],
  ['', '', undefined, ['startDate']],
])('a group from "%s" to "%s" that began on %s has the faults %j', (startDate, endDate, stored, names) => {
  expect(
    faulty(groupFaults({ ...groupDraftOf(), name: 'Choir', startDate, endDate }, today, stored)),
  ).toEqual(names)
})
