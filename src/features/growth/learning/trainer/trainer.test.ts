/*
 * Walks through the trainer's pages in a real browser: the list of trainings, the start,
 * attendance, notices, photos, the calendar and the history. Each test opens the app anew with
 * `openTrainer`, whose `suite` answers as the server. Replies are changed with `alter`, made to
 * fail with `trouble` and delayed with `hold`, and `asked` gives the requests that were sent. Many
 * tests check both the screen and those requests, since a message alone doesn't show that nothing
 * was sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { navigate } from '#frame/pages'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { acknowledge } from '#tests/learningWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, card, sees, tab } from '#tests/taps'
import { openFireDrill, openTrainer, photoOf, startFireDrill } from '#tests/trainingWalks'

/**
 * One list of phones for each push, in the order sent. The ids travel as JSON text within the
 * body, hence the parsing.
 */
const notified = (suite: Suite) =>
  suite.asked('send_push_notification').map(({ body }) => JSON.parse(body.player_ids))
const mark = (person: string, name: string) => card(person).getByRole('button', { name })
/**
 * Only the beginning has to match, as a row's name may go on with further text.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })
/**
 * A locator is looked up anew at each use, so this one serves every test and page. The number
 * after `Photo` is left open.
 */
const photos = page.getByRole('img', { name: /^Photo/ })

test('only today’s trainings open, and a journal reaches the viewer whole', async () => {
  await openTrainer()
  await tab('Future').click()
  await mark('Fire drill: night shift', 'Open').click()
  await sees('This ILT session is not active.')
  await tab('Past').click()
  await row('Historical data').click()
  await sees('attended')
  // Leaves the history, so that the cards of the past trainings can be reached again.
  backButtonHandler()
  await mark('Fire drill: dye house', 'Journal').click()
  await sees("Journal doesn't exist.")
  await mark('First aid: batch 44', 'Journal').click()
  // The journal's address is itself a parameter of the viewer's, so it is encoded twice: a space
  // becomes `%20` and then `%2520`, and `&` becomes `%26` and then `%2526`. With one encoding too
  // few, the name would be cut off at the `&`.
  expect(fakeDevice.opened[0]).toMatch(/url=.*Journal%2520of%2520cuts%2520%26%2520burns\.pdf$/)
})

test('nothing is marked or photographed before a start that the server has taken', async () => {
  const { suite } = await openTrainer({
    prepare: suite =>
      suite.alter('get_trainer_dashboard', ({ result }) => {
        // Status 0 is a training that has not been started. It comes as text and is read as a
        // number.
        result[0].training_status = '0'
      }),
  })
  await openFireDrill()
  // A reply that succeeds but has no result, which `startTraining` gives as false.
  suite.trouble('start_training', { reply: { status: true } })
  await button('Start').click()
  await sees("Can't start this training again.")
  // A refusal is shown in the server's own words, unlike the failure with status 500 below.
  suite.trouble('start_training', { refuse: 'This session was started on another phone.' })
  await button('Start').click()
  await acknowledge('This session was started on another phone.')
  suite.trouble('start_training', { status: 500 })
  await button('Start').click()
  await sees('Unable to start training please try again.')
  // Gives up the retry, so the training is still not started for the checks that follow.
  await button('Cancel').click()

  await tab('Photos').click()
  await button('Camera').click()
  await sees('Please start the training first.')
  // Still unset, so the status was checked before the camera was asked for.
  expect(fakeDevice.photoChoice).toBeUndefined()
  await tab('Training').click()
  await row('Mark attendance').click()
  await mark('Rahul Desai', 'Present').click()
  await sees('Please start the training before you mark attendance.')
  // Neither a mark nor a push was sent, whatever the screen said.
  expect([suite.asked('mark_training_attendance'), notified(suite)]).toEqual([[], []])
})

test('a training whose start was answered too late has begun', async () => {
  const { suite } = await openTrainer()
  await openFireDrill()
  // The server takes the start but its answer never arrives. The trainer's list then shows the
  // training with status 1, which `once` accepts as proof.
  suite.trouble('start_training', { isLost: true })
  await button('Start').click()
  await sees('Training started successfully.')
  await expect.element(button('Write journal')).toBeVisible()
  // The push must go out after such a start too, and only once.
  await expect.poll(() => notified(suite)).toHaveLength(1)
})

test('the start is told to all who signed up, a later notice to those who are present, each once', async () => {
  const { suite } = await openTrainer()
  await startFireDrill()
  await expect.poll(() => notified(suite)).toHaveLength(1)
  const markAs = async (name: string, person: string) => {
    await row('Mark attendance').click()
    await mark(person, name).click()
    // Waits until the mark shows as pressed, so that the page isn't left before the mark has been
    // taken.
    await expect.element(mark(person, name)).toHaveAttribute('aria-pressed', 'true')
    backButtonHandler()
  }
  await markAs('Absent', 'Rahul Desai')
  await markAs('Absent', 'Anita Joseph')
  await row('Send notification').click()
  // Two are absent and the third isn't marked at all, so no one is left to notify.
  await sees('Nobody is marked as present yet.')
  await markAs('Present', 'Rahul Desai')
  await row('Send notification').click()
  await sees('Notification sent successfully.')
  expect(suite.last('send_push_notification').message).toBe(
    'Please give your feedback on Fire drill: day shift. You find it under My learning plan › Fire safety workshop › Feedback.',
  )
  // The start goes to all three phones. The later notice goes only to the one whose mark was
  // changed to present, not to the trainee who was never marked.
  expect(notified(suite)).toEqual([
    ['phone-of-E1002', 'phone-of-E1003', 'phone-of-E1006'],
    ['phone-of-E1002'],
  ])
})

test.each([
  ['its course', 'Fire safety workshop'],
  ['no name at all', 'Training'],
])('a training without a name goes by %s in the notice', async (_, name) => {
  const { suite } = await openTrainer({
    prepare: suite =>
      suite.alter('get_trainer_dashboard', ({ result }) => {
        // Takes away both names in the trainer's list, so the course can only come from the list
        // of attendees.
        for (const training of result) training.name = training.course_name = undefined
      }),
  })
  // In the second case that source goes too, and the general word is left.
  if (name === 'Training')
    suite.alter('get_training_attendees', ({ result }) => {
      for (const attendee of result) attendee.course_name = undefined
    })
  // With their names gone, the cards share one title, so the first is taken.
  await card('Training').first().getByRole('button', { name: 'Open' }).click()
  await button('Start').click()
  // Polled with `?.`, because no push has been sent yet when this begins.
  await expect
    .poll(() => suite.last('send_push_notification')?.message)
    .toBe(`Your training has started: ${name}`)
})

test('a list of attendees that comes late or not at all opens no menu behind the trainer, and silences no start', async () => {
  const { suite } = await openTrainer()
  // Keeps the list of attendees waiting while the trainer goes on to another page.
  const release = suite.hold('get_training_attendees')
  await mark('Fire drill: day shift', 'Open').click()
  navigate('holiday_list')
  await sees('Republic Day')
  release()
  // Waits until nothing is under way any more; checked sooner, the address would prove nothing
  // about the late reply.
  await untilCalm(suite)
  expect(location.hash).toBe('#holiday_list')

  navigate('LMSTrainerDashboardLayout')
  await openFireDrill()
  // Set after the training was opened, so it hits the request that the start makes. Cancelling its
  // retry must not hold back the push.
  suite.trouble('get_training_attendees', { status: 500 })
  await button('Start').click()
  await button('Cancel').click()
  await expect.poll(() => notified(suite)).toHaveLength(1)
})

test('an ended training stays ended, and hides the trainer’s own marked card', async () => {
  await openTrainer()
  await mark('First aid: cuts and burns', 'Open').click()
  await tab('Photos').click()
  await expect.element(photos).toHaveLength(2)
  // `query` looks once and doesn't wait, so this comes after the photos are shown, when missing
  // buttons can't merely be late.
  for (const name of ['Start', 'Write journal', 'Camera', 'Delete']) expect(button(name).query()).toBeNull()
  await tab('Training').click()
  await row('Mark attendance').click()
  await mark('Vikram Shetty', 'Absent').click()
  await sees("Training has ended now you can't mark attendance.")
  expect(card('Lakshmi Iyer').query()).toBeNull()
})

test('photos are taken, picked and deleted, and the gallery shows the rest', async () => {
  const { suite } = await openTrainer()
  await startFireDrill()
  await tab('Photos').click()
  fakeDevice.photo = await photoOf('red')
  for (const [index, source] of ['Camera', 'Camera', 'Album'].entries()) {
    await button(source).click()
    // The count has to grow before the next photo is taken, or two could be confused.
    await expect.element(photos).toHaveLength(index + 1)
  }
  // Holds the last choice, the album, with the same size and quality that the camera gets.
  expect(fakeDevice.photoChoice).toEqual({ from: 'album', width: 680, height: 840, quality: 40 })
  await button('Delete').click()
  await sees('Please select the files')
  // Selected as 3 and then 1, but deleted as 1 and then 3, since the deletion follows the list.
  for (const name of ['Select Photo 3', 'Select Photo 1']) await page.getByRole('checkbox', { name }).click()
  await button('Delete').click()
  await expect.element(photos).toHaveLength(1)
  expect(suite.asked('delete_training_image').map(({ body }) => body.path)).toEqual([
    '/stored/1_training.jpg',
    '/stored/3_training.jpg',
  ])
  await page.getByRole('link', { name: 'Gallery' }).click()
  // The view left behind also has images named `Photo`, so the gallery is checked only once the
  // camera button is gone.
  await expect.element(button('Camera')).not.toBeInTheDocument()
  await expect.element(photos).toHaveAttribute('src', '/suite/files/stored/2_training.jpg')
})

test('the calendar puts a training on the phone’s day, and a tap lists the day', async () => {
  await openTrainer({
    route: 'LMSTrainingCalendarLayout',
    prepare: suite =>
      suite.alter('get_trainer_calenderdetails', ({ events }) => {
        // Two o'clock at +05:30 on the 26th is 20:30 UTC on the 25th, so a calendar that counted
        // days in UTC would put the class a day early. The division turns milliseconds into the
        // seconds that the server sends.
        events.push({ name: 'Night class', timestart: Date.parse('2026-12-26T02:00+05:30') / 1000 })
      }),
  })
  await button('26 December, Training').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Fire drill: day shift.*Night class/s)
  backButtonHandler()
  // The day before must be empty, which shows that the night class wasn't put there.
  await button('25 December').click()
  await sees('No trainings on this day')
})

test('the history pages as it is scrolled', async () => {
  const { suite } = await openTrainer({ route: 'LMSHistoricalDataLayout' })
  await sees('First aid: cuts and burns')
  // Only the first page is fetched before anything is scrolled.
  expect(suite.asked('get_historical_data')).toHaveLength(1)
  await scrollTo(page.getByText('Fire drill: batch 1'))
  // Each page was asked for once and in order, counting from 1. The numbers arrive as text in the
  // request's body.
  expect(suite.asked('get_historical_data').map(({ body }) => body.page)).toEqual(['1', '2', '3'])
})
