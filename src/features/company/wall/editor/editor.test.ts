/*
 * Walks through the wall's editor in a browser, from opening the wall as an employee to the post
 * that appears on it. Most of the tests check two sides: what the page shows, and what the last
 * request to `createPost` or `updatePost` carried. `suite` records those requests and can be told
 * to make one go wrong, which has to be set up before the step that sends it.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { startAgain } from '#tests/comeBack'
import { button, field, sees, told } from '#tests/taps'
import {
  choose,
  dialog,
  fromMenu,
  narrowTo,
  openWall,
  pick,
  picture,
  postCard,
  startPost,
} from '#tests/wallWalks'

/**
 * The file holds four bytes and only claims its size, so the limit can be tried without building
 * 100 MB.
 */
const video = (size: number) =>
  Object.defineProperty(new File(['clip'], 'clip.mp4', { type: 'video/mp4' }), 'size', { value: size })

const limit = 100 * 1024 * 1024

test('posts pictures, one of them cropped, with a document; a change keeps all that it does not touch', async () => {
  const { suite } = await openWall('E1001')
  const editor = await startPost('Our new line')
  // The text has 12 characters, so 988 left means a limit of 1000.
  await expect.element(editor.getByText('988 characters left.')).toBeVisible()
  const pictures = await Promise.all(['a', 'b', 'c'].map(name => picture(`${name}.png`)))
  await choose('Add pictures', ...pictures)
  // Three more would make six, over the limit of five. The whole batch is refused and the first
  // three stay.
  await choose('Add pictures', ...pictures)
  await told('The most pictures in a post: 5')
  // One byte too many is told as a matter of size, although the pictures would rule the video out
  // as well: the size is checked first.
  await choose('Add a video', video(limit + 1))
  await told(/Maximum of one atachment is allowed.*100 MB/)
  // Exactly the limit passes the size check, so now the pictures are the reason for the refusal.
  await choose('Add a video', video(limit))
  await told('You can add only one file.')
  await button('Delete b.png').click()
  await button('Crop a.png').click()
  // The frame has no width until the picture has loaded and `init` has placed it; measuring
  // earlier would give zeros.
  await expect.poll(() => document.querySelector('cropper-selection')?.clientWidth).toBeGreaterThan(0)
  const frame = () => {
    const { x, width } = document.querySelector('cropper-selection')!.getBoundingClientRect()
    return [x, width].map(Math.round)
  }
  const [x = 0, width = 0] = frame()
  page
    .getByRole('group', { name: /^Frame/ })
    .element()
    .focus()
  // The first key moves the frame 10 to the right, the second takes 10 off its width from the
  // right edge.
  await userEvent.keyboard('{ArrowRight}{Shift>}{ArrowLeft}{/Shift}')
  await expect.poll(frame).toEqual([x + 10, width - 10])
  // Undoes both steps, so the cut below is the frame's starting 80%.
  await userEvent.keyboard('{ArrowLeft}{Shift>}{ArrowRight}{/Shift}')
  await button('Save', dialog('Crop the picture')).click()
  await choose(/^Attach a document/, new File(['%PDF'], 'Plan.pdf'))
  await pick('Who can read it', 'Cricket club')
  await editor.getByLabelText('Allow comments').click()
  await button('Post', editor).click()

  const post = postCard('Our new line')
  await expect.element(post).toHaveTextContent('Cricket club')
  const { Media } = suite.last('socialWall/createPost')
  const [cropped, whole] = await Promise.all((Media as File[]).map(file => createImageBitmap(file)))
  // 80% of a picture 400 wide is 320. The few pixels of tolerance take up the rounding between
  // screen and picture.
  expect(Math.abs(cropped!.width - 320) + Math.abs(cropped!.height - 160)).toBeLessThan(5)
  // The second file is `c.png` at full size: `b.png` was deleted, and cropping one picture left
  // the other alone.
  expect([whole!.width, Media[1].name]).toEqual([400, 'c.png'])

  await fromMenu(post, 'Edit')
  await editor.getByLabelText('What would you like to share?').fill('Our new line runs')
  // The pictures now belong to the post, and the editor offers tools only for newly chosen ones.
  expect(button(/^(Crop|Delete)/, editor).elements()).toEqual([])
  await expect.element(editor.getByLabelText('Category')).toHaveValue('5')
  await button('Save', editor).click()
  await expect.element(post).toHaveTextContent(/Cricket club.*Our new line runs.*Plan\.pdf/)
  expect(post.getByRole('img', { name: /^Picture/ }).elements()).toHaveLength(2)
  // Only the text was changed, yet group, comments and category go out again with their earlier
  // values.
  expect(suite.last('socialWall/updatePost')).toMatchObject({
    GroupID: '2',
    IsCommentOff: 'true',
    CategoryId: '5',
  })

  await startPost('For everybody')
  await button('Post', editor).click()
  await expect.element(postCard('For everybody')).toHaveTextContent('Organisation.')
  // Without a group the editor sends 0, and comments are allowed unless switched off.
  expect(suite.last('socialWall/createPost')).toMatchObject({ GroupID: '0', IsCommentOff: 'false' })
})

test('posts a video as the only medium, and once', async () => {
  const { suite } = await openWall('E1001')
  await button(/^Write a post/).click()
  await button('Post').click()
  await expect.element(page.getByText('Please select a category.')).toBeVisible()
  await page.getByRole('dialog').getByLabelText('Category').selectOptions('Safety')
  await choose('Add a video', video(limit))
  await choose('Add pictures', await picture('a.png'))
  await told('You can add only one file.')
  suite.trouble('socialWall/createPost', { isLost: true })
  const send = button('Post').element() as HTMLElement
  // Two clicks straight on the element, with no wait between them, so the second comes while the
  // first is still being handled. Only one request may result.
  send.click()
  send.click()
  const first = page.getByRole('article').first()
  await expect.element(first).toHaveTextContent('Priya Nair')
  expect(first.element().querySelector('video')!.src).toMatch(/clip\.mp4#t=0\.1$/)
  expect(suite.asked('socialWall/createPost')).toHaveLength(1)
})

test('an event joins the strip, and keeps its date in a change', async () => {
  const { suite } = await openWall('E1001')
  suite.trouble('socialWall/createPost', { isLost: true })
  const editor = await startPost('Bring a kite')
  await editor.getByLabelText('This is an event').click()
  // An event can't have a video, so the button is gone and not merely refused.
  expect(button('Add a video').elements()).toEqual([])
  await editor.getByLabelText('Event name').fill('Kite day')
  await editor.getByLabelText('Last day of the event').fill('2027-01-14')
  await button('Post', editor).click()
  await button(/^Kite day 14 Jan 2027/, page.getByRole('region', { name: 'Events' })).click()

  await fromMenu(dialog('Event'), 'Edit')
  await dialog('Edit event').getByLabelText('Event name').fill('Kite festival')
  await button('Save', editor).click()
  await expect.element(button(/^Kite festival 14 Jan 2027/)).toBeInTheDocument()
  // Only the name was edited; the date has to come back from the post into the draft, or the
  // change would lose it.
  expect(suite.last('socialWall/updatePost')).toMatchObject({
    EventExpiryDate: '2027-01-14',
    IsEvent: 'true',
  })
})

test('a post for a group that was left unfinished is still for that group alone', async () => {
  await openWall('E1001')
  await narrowTo({ Group: 'Cricket club' })
  await startPost('Not a word to Rahul')
  // The wall reopens without a group, so the group in the field can only come from the kept draft.
  await startAgain({ as: 'E1001', route: 'socialWallLayout' })
  await button(/^Write a post/).click()
  await expect.element(field('What would you like to share?')).toHaveValue('Not a word to Rahul')
  await expect.element(field('Who can read it')).toHaveValue('Cricket club')
  navigate('socialWallLayout/1')
  // Without discarding, the kept draft and its group would come back in place of a new post for
  // this wall.
  await button('Discard').click()
  await startPost('For Production')
  // This time the wall opens on another group, and the draft's own group must still win. Otherwise
  // the text would reach the wrong readers.
  await startAgain({ as: 'E1001', route: 'socialWallLayout/2' })
  await button(/^Write a post/).click()
  await expect.element(field('What would you like to share?')).toHaveValue('For Production')
  await expect.element(field('Who can read it')).toHaveValue('Production')
})

test('a post can be changed where the categories do not load', async () => {
  const { suite } = await openWall('E1001')
  const editor = await startPost('Our new line')
  await button('Post', editor).click()
  const post = postCard('Our new line')
  await expect.element(post).toBeVisible()
  // Set only after the post exists, because a new post needs a category from the list.
  suite.trouble('socialWall/getCategoryList', { status: 500, times: 9 })
  await fromMenu(post, 'Edit')
  await sees('The categories did not load')
  await field('What would you like to share?', editor).fill('Our new line runs')
  await button('Save', editor).click()
  await expect.element(post).toHaveTextContent('Our new line runs')
  // With no list to choose from, the draft keeps the post's category, and `draftFaults` accepts it
  // because it is unchanged.
  expect(suite.last('socialWall/updatePost')).toMatchObject({ CategoryId: '5' })
})
