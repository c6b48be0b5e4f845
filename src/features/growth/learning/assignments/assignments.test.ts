/*
 * Walks through the assignment pages in a real browser against a simulated suite: writing, saving,
 * submitting, attaching, commenting and reading earlier attempts. Most tests begin with
 * openAssignment and then act as the learner would, by labels and buttons. The suite is told
 * beforehand which request is to fail, lose its answer or reply differently, and is asked
 * afterwards which requests it got. The marks are the completions sent for an activity, so they
 * show whether work has counted.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import type { Suite } from '#suite/suite'
import { startAgain } from '#tests/comeBack'
import { acknowledge, marks, openActivity, tap } from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'
import { answer } from '#tests/trainingWalks'

/**
 * The name becomes the start of a regular expression, so "Hazard report.*Reopened" also checks the
 * status in the row.
 */
async function openAssignment(
  name: string,
  ...how: [prepare?: (suite: Suite) => void, open?: typeof startAgain]
) {
  const { suite } = await openActivity('Assignments', ...how)
  await sees('Course: Plant safety essentials')
  await tap(new RegExp(`^${name}`))
  return suite
}

const onlineText = page.getByLabelText('Online text')
const submission = page.getByRole('region', { name: 'Your submission' })

/**
 * The file has to lie ready on the fake device before the click, as the click is what fetches it.
 */
async function attach(name: string) {
  fakeDevice.file = new File(['report'], name)
  await page.getByRole('button', { name: /^Attach a file/ }).click()
}

test('a draft with text and file is saved, edited and submitted, and only then counts', async () => {
  const suite = await openAssignment('Hazard report.*Reopened')
  await sees('one hazard')
  await button('Add submission').click()
  await button('Save').click()
  await sees('Please fill the text form.')
  await onlineText.fill('<b>')
  await button('Save').click()
  await sees('These characters cannot be used here: < >')
  // The limit here is 250 characters, so 50 of the 300 are cut off and none are left.
  await onlineText.fill('x'.repeat(300))
  await expect.element(onlineText).toHaveValue('x'.repeat(250))
  await sees('Characters left: 0')
  await onlineText.fill('The drain overflows.')
  // The refused file is followed by one ending in capitals, which shows that the ending is
  // compared without regard to case.
  await attach('drain.exe')
  await acknowledge(/Please note.*Sorry, drain.exe is invalid/s)
  await attach('Drain.PDF')
  await expect.element(button('View Drain.PDF')).toBeVisible()
  await button('Save').click()
  await answer('Yes')

  await button('Edit submission').click()
  await expect.element(onlineText).toHaveValue('The drain overflows.')
  await onlineText.fill('The drain overflows. Clean it weekly.')
  await button('Save').click()
  await answer('Yes')
  await expect.element(submission).toHaveTextContent(/Draft.*Clean it weekly.*Drain\.PDF/s)
  // A saved draft must not complete the activity.
  expect(marks(suite)).toEqual([])

  // The submission arrives but its answer is lost, and the mark that follows fails. The page must
  // still find out from the server that the work was submitted.
  suite.trouble('set_module_completed', { status: 500 })
  suite.trouble('submit_assignment', { isLost: true })
  await button('Submit').click()
  await sees('This is my own work')
  await answer('Yes')
  await expect.element(submission).toHaveTextContent('Submitted on')
  await expect.element(button('Edit submission')).not.toBeInTheDocument()
  await expect.poll(() => marks(suite)).toEqual(['1071'])
  backButtonHandler()
  await expect.element(page.getByRole('button', { name: /^Hazard report/ })).toHaveTextContent('Submitted')
  // The mark that was lost is sent again.
  await tap(/^Hazard report/)
  await expect.poll(() => marks(suite)).toEqual(['1071', '1071'])
})

test('an answer that was begun waits for its own assignment once the phone has ended the app', async () => {
  // Removes the current answer and all earlier attempts, so that text found in the form can only
  // come from what was typed in this test.
  const allNew = (suite: Suite) =>
    suite.alter('get_assignment_details', details => {
      details.ongoingAssignment = { status: 'new' }
      details.prevSubmittedAssignment = []
    })
  await openAssignment('Hazard report', allNew)
  await button('Add submission').click()
  await onlineText.fill('The drain overflows.')
  // Another assignment is opened in between, to show that the kept text doesn't turn up in the
  // wrong form.
  await openAssignment('Safety pledge', allNew, startAgain)
  await button('Add submission').click()
  await expect.element(onlineText).toHaveValue('')
  await openAssignment('Hazard report', allNew, startAgain)
  await button('Add submission').click()
  await expect.element(onlineText).toHaveValue('The drain overflows.')
})

test('a draft can be submitted also where the server tells nothing of it', async () => {
  const suite = await openAssignment('Hazard report')
  await button('Add submission').click()
  // Altered only after the form is open, so the form gets ordinary details and the page after
  // saving gets the empty ones.
  suite.alter('get_assignment_details', details => {
    details.ongoingAssignment = {}
  })
  await onlineText.fill('The drain overflows.')
  await button('Save').click()
  await answer('Yes')
  await button('Submit').click()
  await answer('Yes')
  await sees('Assignment submitted successfully.')
})

test('without drafts saving submits; a refusal keeps the text and completes nothing', async () => {
  // This assignment has no drafts, so Save alone hands the work in and no Submit follows.
  const suite = await openAssignment('Safety pledge')
  await button('Add submission').click()
  await onlineText.fill('I will.')
  // The refusal meets the first Save only; the second one below goes through.
  suite.trouble('save_assignment', { refuse: 'The assignment is closed.' })
  await button('Save').click()
  await answer('Yes')
  await acknowledge('The assignment is closed.')
  expect(marks(suite)).toEqual([])
  // The refused text is still unsaved, so going back has to ask. Keep stays on the form with the
  // text in place.
  backButtonHandler()
  await answer('Keep')
  await button('Save').click()
  await answer('Yes')
  await expect.element(submission).toHaveTextContent(/Submitted.*I will\./s)
  await expect.poll(() => marks(suite)).toEqual(['1072'])
})

test('going back asks first, and takes the uploaded file away', async () => {
  const suite = await openAssignment('Hazard report')
  await button('Add submission').click()
  await attach('drain.txt')
  await expect.element(button('View drain.txt')).toBeVisible()
  backButtonHandler()
  await answer('Keep')
  // Asking alone must not delete the upload; only Discard does.
  expect(suite.asked('delete_assignment_file')).toEqual([])
  backButtonHandler()
  await answer('Discard')
  await expect.element(button('Add submission')).toBeVisible()
  expect(suite.asked('delete_assignment_file')).toHaveLength(1)
})

test('the file of a draft whose answer got lost is there', async () => {
  const suite = await openAssignment('Hazard report')
  await button('Add submission').click()
  await onlineText.fill('The drain overflows.')
  await attach('drain.txt')
  await expect.element(button('View drain.txt')).toBeVisible()
  // The draft is saved although no answer comes, so the file already belongs to it. Deleting it on
  // the way out would leave the submission without its file.
  suite.trouble('save_assignment', { isLost: true })
  await button('Save').click()
  await answer('Yes')
  await expect.element(submission).toHaveTextContent('drain.txt')
  expect(suite.asked('delete_assignment_file')).toEqual([])
})

test('comments come four at a time, and are added and deleted', async () => {
  const suite = await openAssignment('Hazard report')
  const rows = page.getByRole('region', { name: 'Comments' }).getByRole('listitem')
  // The 9 comments appear as 4, then 8, then 9, and after the second click nothing is left to
  // load.
  for (const count of [4, 8]) {
    await expect.element(rows).toHaveLength(count)
    await button('Load more').click()
  }
  await expect.element(rows).toHaveLength(9)
  await expect.element(button('Load more')).not.toBeInTheDocument()

  await page.getByRole('textbox', { name: 'Comment' }).fill('Done at last.')
  await button('Add comment').click()
  // Set after the comment was added, so that only the deletion is refused. The row must then stay:
  // 10 are expected, which fit because two clicks have raised the number shown to 12.
  suite.trouble('delete_stud_comment', { reply: { status: false } })
  await button('Delete Done at last.').click()
  await acknowledge('Something went wrong')
  await expect.element(rows).toHaveLength(10)
  await button('Delete Done at last.').click()
  await sees('Comment deleted successfully.')
  await expect.element(rows).toHaveLength(9)
})

test('an earlier attempt shows its grade, and its file reaches the viewer whole', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'assignmentList' })
  // Set before the tap, so the first request for the details fails and Retry has something to
  // mend.
  suite.trouble('get_assignment_details', { status: 500 })
  await page.getByRole('button', { name: /^Hazard report/ }).click()
  await sees('Unable to fetch assignment details, please try again.')
  await button('Retry').click()
  await expect
    .element(page.getByRole('region', { name: 'Earlier attempts' }))
    .toHaveTextContent(/55 \/ 100.*Lakshmi Iyer.*Now say how to mend it/s)
  await button('View Hazard photos & notes.PDF').click()
  // The name holds spaces and an "&", which would cut the address short if it weren't encoded as a
  // parameter; searchParams gives it back decoded.
  expect(new URL(fakeDevice.opened[0]!).searchParams.get('url')).toBe(
    '/suite/files/stored/Hazard photos & notes.PDF?forcedownload=1',
  )
})
