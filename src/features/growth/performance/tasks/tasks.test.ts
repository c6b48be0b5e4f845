/*
 * Drives the app in a browser page and follows tasks from the list to the reminder on the device.
 * openApp signs someone in and gives a suite, which plays the server: tests bend its replies with
 * trouble, hold and alter, and read what was sent with asked and last. Handing the same suite to a
 * second openApp or to startAgain carries the stored tasks over to another user or a fresh start.
 * Checks look at the screen and, where it matters what is sent, at the request bodies.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { addDays, today } from '#base/days'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { type Address, navigate } from '#frame/pages'
import { clearToasts } from '#frame/toast'
import { logoutApp, sessionEnded } from '#session/logout'
import { openNotification } from '#session/tappedNotification'
import { untilCalm } from '#tests/calm'
import { comeBack, keepSignedIn, startAgain } from '#tests/comeBack'
import { answer, container, fromPanels, goalRow, tap } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { picture } from '#tests/pictures'
import { scrollTo } from '#tests/scrollTo'
import { button, card, sees } from '#tests/taps'
import { touch } from '#tests/touch'
import { keepScheduledIds } from './storedReminders'

const looms = 'Measure loom cycle times'
/**
 * The first button of a card opens the task; the last one, used further down, toggles the slider.
 */
const open = (name: string) => card(name).getByRole('button').first().click()
const slider = page.getByRole('slider', { name: 'Completion' })
const fill = (label: string, text: string) => page.getByLabelText(label).fill(text)

async function pick(label: string, option: string | RegExp) {
  await page.getByRole('combobox', { name: label }).click()
  await page.getByRole('option', { name: option }).click()
}

async function openLooms(company?: string) {
  const app = await openApp({ as: 'E1001', company, route: 'pmsTaskList' })
  await open(looms)
  // This is a comment on the task, so waiting for it means that the task and its comments are
  // there before a test goes on.
  await sees('Start with the older looms.')
  return app
}

test('a task that was being edited comes back, and not as a new one', async () => {
  const { suite } = await openLooms()
  await tap('Edit task')
  await fill('Description', 'The newer looms first')
  // The address is taken from the open form before the restart. It must bring back both the
  // unsaved description and the tie to the stored task; a form for a new one would have an empty
  // name.
  const address = location.hash.slice(1) as Address
  await startAgain({ as: 'E1001', route: address, suite })
  await expect.element(page.getByLabelText('Description')).toHaveValue('The newer looms first')
  await expect.element(page.getByLabelText('Task name')).toHaveValue(looms)
})

test('a manager gives a task on a goal; its owner finds it, moves it and is reminded', async () => {
  const name = 'Tune the air jets'
  const { suite } = await openApp({ as: 'M1001', route: 'pmsTaskList' })
  await tap('Create task')
  const goal = page.getByRole('combobox', { name: 'Goal' })
  await expect.element(goal).toBeDisabled()
  await expect.element(goal).toHaveAttribute('placeholder', 'Select assignee employee first')
  await fill('Task name', name)
  await pick('Assignee', /Priya Nair/)
  await pick('Goal', 'Raise plant output [Policy -Appraisal 2026-2027 ]')
  await fill('End date', '2027-01-12')
  await page.getByRole('switch', { name: 'Set reminder' }).click()
  // The switch is on but no frequency is chosen, so this first press must stop at the reminder's
  // check.
  await tap('Create')
  await sees('Set reminder frequency')
  await page.getByLabelText('Frequency').selectOptions('Weekly')
  await page.getByLabelText('Reminder day').selectOptions('Monday')
  await fill('Reminder time', '09:30')
  fakeDevice.photo = picture('jet.jpg')
  await tap('Take a photo')
  await sees('Attachments (1)')
  expect(fakeDevice.photoChoice).toMatchObject({ quality: 100, width: 680, height: 840 })
  await tap('Create')
  await expect.element(card(name)).toHaveTextContent(/Weekly\s*Goal\s*Files/)
  expect(fakeDevice.reminders).toEqual([])

  // The same suite keeps the manager's task, which is now looked at by the person it was given to.
  await openApp({ as: 'E1001', suite })
  fakeDevice.become('android')
  navigate('pmsTaskList')
  // Other tasks set reminders as well, so only those with this task's name are counted.
  const reminders = () => fakeDevice.reminders.filter(({ text }) => text === name).map(({ at }) => at)
  // Weekly on Monday at 09:30 with the end on 12 January 2027: the Mondays are 28 December, 4
  // January and 11 January, and 18 January lies past the end.
  await expect
    .poll(reminders)
    .toEqual(['2026-12-28', '2027-01-04', '2027-01-11'].map(day => Date.parse(`${day}T09:30`)))
  await scrollTo(card('Update the work instructions: packing'))
  await tap('Completed')
  await expect.element(card('Calibrate the sensors: sizing')).toBeInTheDocument()
  await expect.element(card(name)).not.toBeInTheDocument()
  await tap('Not started')
  await tap('Search')
  await page.getByRole('searchbox').fill('jets')
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => page.getByRole('article').elements()).toHaveLength(1)
  await expect.element(button('Not started 1')).toBeVisible()

  // The toggle's accessible name starts with its word, 0% while closed and Save while open,
  // followed by the task's name.
  await card(name).getByRole('button', { name: /^0%/ }).click()
  await slider.fill('45')
  await button(/^Save/).click()
  await sees(/Task ID\d+ updated with 45%/)
  await open(name)
  await sees('Weekly, Monday, 9:30 am')
  // The page is left right after this, so the 100 has to go out without a press on Save.
  await slider.fill('100')
  navigate('newGoalPanel')
  await container('Goal setting', 'Priya Nair').getByRole('button').click()
  await goalRow('Raise plant output').getByRole('button').first().click()
  await expect.element(page.getByRole('button', { name: new RegExp(name) })).toHaveTextContent('100%')
  expect(suite.asked('updateTask').map(({ body }) => [body.PercentageCompletion, body.GoalForwhom])).toEqual([
    [45, 1001],
    [100, 1001],
  ])
})

test('a reminder tapped before the login opens its task once', async () => {
  await openApp({ as: 'E1001' })
  fakeDevice.become('android')
  navigate('pmsTaskList')
  const { data } = await vi.waitUntil(() => fakeDevice.reminders.find(({ text }) => text === looms), {
    timeout: 60_000,
  })
  logoutApp()
  await sessionEnded
  await openNotification({ data })
  await page.getByLabelText('Company code').fill('DEMO')
  await page.getByLabelText(/Employee code/).fill('E1001')
  await page.getByLabelText('Password').fill('demo')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('heading', { name: looms })).toBeVisible()
  // Going back and opening an empty form shows that the tapped reminder was used up at the login
  // and does not bring its task back.
  backButtonHandler()
  await tap('Create task')
  await expect.element(page.getByLabelText('Task name')).toHaveValue('')
})

// The two companies ask for the policy under different keys, so each key has to be held and
// counted on its own.
test.each([
  ['DEMO', 'getPolicyDetails'],
  ['NEXT', 'pmsV3getPolicyDetails'],
])('at %s a task opened by its reminder meets the date gate, though %s is slow', async (company, key) => {
  const { suite } = await openApp({ as: 'E1001', company })
  const closed = [
    { AssessmentYearId: 7, lstPolicyDateConfig: [{ EvaluationEndDate: '2026-01-31T23:59:59' }] },
  ]
  const release = suite.hold(key, { reply: closed })
  suite.trouble('getTaskDetails', {
    reply: { Status: true, TaskDetails: { TaskId: 1, PercentageCompletion: 40 } },
  })
  keepScheduledIds([])
  await openNotification({ data: JSON.stringify({ pageToNavigate: 'taskUpdate', taskId: 1 }) })
  // Everything else has settled here and only the policy is outstanding, so a slider on the page
  // would mean that the gate let it through too soon.
  await untilCalm(suite)
  expect(slider.query()).toBeNull()
  release()
  await slider.fill('70')
  await sees(/you are not allowed to create Task/)
  await expect.element(slider).toHaveValue('40')
  clearToasts()
  navigate('pmsTaskList')
  await tap('Create task')
  await sees(/you are not allowed to create Task/)
  // The refusals left the address on the list and sent no update, and the editor and the list
  // together asked for the policy once.
  expect([location.hash, suite.asked('updateTask'), suite.asked(key).length]).toEqual(['#pmsTaskList', [], 1])
})

test('HR extends the dates over night, and the next day a task can be created', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  await keepSignedIn(suite)
  const endOn = (EvaluationEndDate: string) =>
    suite.alter('getPolicyDetails', policies => {
      for (const policy of policies)
        for (const dates of policy.lstPolicyDateConfig) dates.EvaluationEndDate = EvaluationEndDate
    })
  endOn('2020-01-31T23:59:59')
  navigate('pmsTaskList')
  await tap('Create task')
  await sees(/you are not allowed to create Task/)
  endOn('2099-01-31T23:59:59')
  // 24 * 60 minutes make one day. The same app comes back without a fresh openApp, so an end date
  // kept from the day before would still refuse the task.
  await comeBack(suite, 24 * 60)
  await tap('Create task')
  await fill('Task name', 'Read the gauges')
  await tap('Assign to me')
  await fill('End date', addDays(today(), 7))
  await tap('Create')
  // The form fills in the start itself, and after the night it must be the new day. The body
  // carries a time after the date, hence toContain.
  await expect.poll(() => suite.last('addTask')?.TaskStartDate).toContain(today())
})

test('a finished task reminds no more, also where the policy did not load', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const isReminded = () => fakeDevice.reminders.some(({ text }) => text === looms)
  fakeDevice.become('android')
  suite.trouble('getPolicyDetails', { status: 500 })
  navigate('pmsTaskList')
  // The failure is shown above the content and does not block it: the slider can still be used.
  await sees('The appraisal policy did not load')
  await expect.poll(isReminded).toBe(true)
  await card(looms).getByRole('button', { name: /^40%/ }).click()
  await slider.fill('100')
  await button(/^Save/).click()
  await expect.poll(isReminded).toBe(false)
})

test("a row's slider sends only a change: on opening another, and on leaving", async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'pmsTaskList' })
  const toggle = (name: string) => card(name).getByRole('button').last().click()
  // Opening, closing and opening again without a move must send nothing; the list of requests at
  // the end would show it.
  await toggle(looms)
  await toggle(looms)
  await toggle(looms)
  await slider.fill('70')
  suite.trouble('updateTaskForPelk', { refuse: 'Not now' })
  // Opening another row closes this one and sends its 70, which is refused, so the row falls back
  // to 40%.
  await toggle('Calibrate the sensors: warping')
  await sees('Task update fail. Error message: Not now and Error code: 400')
  await expect.element(card(looms)).toHaveTextContent('40%')
  await slider.fill('30')
  navigate('home')
  await sees(/updated with 30%/)
  expect(suite.asked('updateTaskForPelk').map(({ body }) => body.PercentageCompletion)).toEqual([70, 30])
})

test("the editor's slider sends the last value of its window, and goes back where that is refused", async () => {
  const { suite } = await openLooms()
  suite.trouble('updateTask', { refuse: 'Not now' })
  // Of two quick moves 60 must be the last value sent, and after the refusal the handle returns to
  // the stored 40.
  await slider.fill('35')
  await slider.fill('60')
  await sees(/Task update fail/)
  await expect.element(slider).toHaveValue('40')
  expect(suite.asked('updateTask').at(-1)?.body.PercentageCompletion).toBe(60)
})

test('a finger on the bar scrolls the page, or moves the handle up to its target', async () => {
  const { suite } = await openLooms()
  // A drag upwards is a scroll and must leave the 40; the drag to the right ends at 100 and is
  // sent as a single update for the whole gesture.
  await touch(slider, 0, { up: 150 })
  await expect.element(slider).toHaveValue('40')
  await touch(slider, 0, { right: 150 })
  await expect.element(slider).toHaveValue('100')
  await sees(/updated with 100%/)
  expect(suite.asked('updateTask')).toHaveLength(1)
})

test('a photo is attached where the task is read, and seen there', async () => {
  const { suite } = await openLooms()
  await sees('Attachments (1)')
  // The demo company serves no pictures to a test's page.
  const decode = vi.spyOn(HTMLImageElement.prototype, 'decode').mockResolvedValue()
  // The spy sits on the browser's own prototype and would reach later tests if it were not
  // restored.
  onTestFinished(() => decode.mockRestore())
  fakeDevice.photo = picture('oiled.jpg')
  await tap('Take a photo')
  await sees('Attachments (2)')
  const shown = () => document.querySelector<HTMLImageElement>('.box img')?.src
  await expect.poll(shown).toContain(`/${suite.last('updateTask').AddedFiles[0]}`)
  expect(Object.keys(suite.last('updateTask'))).toEqual(['TaskId', 'GoalForwhom', 'AddedFiles'])
  await button(/^View .*\.jpg$/).click()
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  expect(suite.asked('updateTask')).toHaveLength(1)
})

test('a removed file is gone only once the update is taken', async () => {
  const { suite } = await openLooms()
  await tap('View Loom layout.pdf')
  await answer('Close')
  await tap('View Loom layout.pdf')
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  // Two taps on View led to a single download request.
  expect(suite.asked('downloadAttachment').map(({ body }) => body.DocumentOf)).toEqual(['PMS\\DEMO\\TASK'])
  suite.trouble('downloadAttachment', { refuse: '' })
  await tap('View Cycle times.pdf')
  await sees('No file found.')
  await answer('Ok')

  await tap('Edit task')
  await tap('Remove Loom layout.pdf')
  // This refusal meets the first Update only; the second one below goes through without a reset.
  suite.trouble('updateTask', { refuse: 'Not now' })
  await tap('Update')
  await sees('Error in task update, error code- 400 error message Not now')
  await tap('Cancel')
  // Removing a file counts as an unsaved change, so Cancel asks first. The attachment is still
  // there afterwards, as the server never took the removal.
  await answer('Discard')
  await sees('Attachments (1)')

  await tap('Edit task')
  await tap('Remove Loom layout.pdf')
  await fill('Task name', 'Time the looms')
  await tap('Update')
  await expect.element(page.getByRole('heading', { name: 'Time the looms' })).toBeVisible()
  await sees('Attachments (0)')
  await sees(/Monthly, 31\sDec, 10:30\sam/)
  await sees('Time ten cycles on each loom, in all three shifts.')
  // The keys stand in the order in which the body is built. The untouched reminder is left out,
  // and the page still shows it after the update.
  expect(Object.keys(suite.last('updateTask'))).toEqual(['TaskId', 'GoalForwhom', 'TaskName', 'RemovedFiles'])
})

test('a task keeps its files when the user comes back to its open form', async () => {
  const { suite } = await openLooms()
  await tap('Edit task')
  await expect.element(page.getByLabelText('Task name')).toBeVisible()
  await comeBack(suite)
  await fill('Task name', 'Time the looms')
  await tap('Update')
  await expect.element(page.getByRole('heading', { name: 'Time the looms' })).toBeVisible()
  // Stored and listed files are compared as objects. If coming back replaced only one side, the
  // same files would be sent as added and removed.
  expect(Object.keys(suite.last('updateTask'))).toEqual(['TaskId', 'GoalForwhom', 'TaskName'])
})

test('a task that the server tells little of keeps the rest when it is changed', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'home' })
  suite.alter('getTaskDetails', ({ TaskDetails }) => {
    for (const own of ['Description', 'GoalName', 'ReminderDate', 'ReminderTime', 'ReminderDay'])
      delete TaskDetails[own]
  })
  navigate('pmsTaskList')
  await open(looms)
  await tap('Edit task')
  await expect.element(page.getByLabelText('Assignee')).toHaveValue('Priya Nair')
  // GoalName was taken out of the reply, so this label has to come from the assignee's loaded
  // goals, matched by id.
  await expect
    .element(page.getByRole('combobox', { name: 'Goal' }))
    .toHaveValue('Raise plant output [Policy -Appraisal 2026-2027 ]')
  // It is hers already, and keeps its goal.
  await tap('Assign to me')
  await fill('End date', '2027-02-10')
  await tap('Update')
  // The fields missing from the reply were empty at the start and are empty at the end, so they
  // count as unchanged and cannot blank what the server holds. TaskId and GoalForwhom are sent
  // regardless.
  await expect
    .poll(() => suite.last('updateTask'))
    .toEqual({ TaskId: 7001, GoalForwhom: 1001, DueDate: '2027-02-10T00:00:00' })
})

test('a comment on a task has no closing date, and one Retry is enough after a failed sign-in', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // The period is over and tasks may no longer be changed, yet the comment below has to go
  // through.
  suite.trouble('getPolicyDetails', {
    reply: [{ AssessmentYearId: 7, lstPolicyDateConfig: [{ EvaluationEndDate: '2026-01-31T23:59:59' }] }],
  })
  suite.trouble('authenticationForPMS', { status: 500 })
  navigate('pmsTaskList')
  await button('Retry').first().click()
  await open(looms)
  await fill('Add a comment', 'After the end')
  await tap('Send')
  await expect.element(card('After the end')).toBeVisible()
})

test("one's own comments are added, edited and deleted; a text stays until it is stored", async () => {
  const { suite } = await openLooms()
  const choose = async (comment: string, action: string) => {
    await card(comment).getByRole('button', { name: 'Options' }).click()
    await answer(action)
  }
  expect(card('Start with the older looms.').getByRole('button').elements()).toEqual([])
  await fill('Add a comment', 'Done <b>')
  await tap('Send')
  await sees('Comment should not have special character except @;$:-_')
  await fill('Add a comment', '@Sanjay: half done')
  suite.trouble('addCommentInTask', { refuse: 'Not now' })
  await tap('Send')
  await sees('Add comment fail, error message- Not now error code- 400')
  // No text is filled in again: this Send works only if the refused comment stayed in the field.
  await tap('Send')
  await expect.element(card('@Sanjay: half done')).toBeVisible()
  await expect.element(page.getByLabelText('Add a comment')).toHaveValue('')
  await sees('Comment added')
  expect(page.getByText('Adding new comment...').elements()).toEqual([])

  await choose('First readings attached.', 'Edit')
  await tap('Remove Cycle times.pdf')
  // Starting a second edit while the first has an unsaved removal asks to discard it, and the file
  // must be back afterwards.
  await choose('@Sanjay: half done', 'Edit')
  await answer('Discard')
  await expect.element(card('First readings attached.')).toHaveTextContent('Cycle times.pdf')
  await fill('Comment', 'All done')
  await tap('Update')
  await choose('All done', 'Delete')
  await answer('Delete')
  await sees('Comment deleted successfully.')
  await expect.element(card('All done')).not.toBeInTheDocument()
  await expect.element(button('Options')).toBeVisible()
})

test('a task added from a goal belongs to that goal and its owner', async () => {
  await fromPanels('E1001', 'Goal setting', 'Priya Nair')
  await goalRow('Raise plant output').getByRole('button').first().click()
  await page.getByRole('button', { name: /(Add|Create) task/i }).click()
  await expect.element(page.getByLabelText('Task name')).toBeVisible()
  const address = location.hash.slice(1)
  await fill('Task name', 'Order new reeds')
  // A new task starts today, so this end is a fault only while the app's today lies after 20
  // December 2026.
  await fill('End date', '2026-12-20')
  await tap('Create')
  await sees('The end date cannot be before the start date.')
  await fill('End date', '2027-01-20')
  await tap('Create')
  await page.getByRole('button', { name: /Order new reeds/ }).click()
  await expect
    .element(page.getByRole('main'))
    .toHaveTextContent(/Assignee\s*Priya Nair.*Goal\s*Raise plant output/s)

  // A link can call the goal anything.
  navigate(address.replace('Raise%20plant%20output', 'Buy%20a%20car') as Address)
  // The goal's id is unchanged in this address, so the form finds it among the loaded goals and
  // shows their name for it.
  await expect.element(page.getByLabelText('Task name')).toBeVisible()
  await expect.element(page.getByText('Buy a car')).not.toBeInTheDocument()
  await sees('Raise plant output')
})

test('support is asked for in the comments of the task itself', async () => {
  await openApp({ as: 'E1001', route: 'pmsTaskList' })
  await page.getByRole('link', { name: `Raise support: ${looms}` }).click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Raise support')
  await sees(looms)
  await fill('Add a comment', 'Who can help me with the older looms')
  await tap('Send')
  await expect.element(card('Who can help me with the older looms')).toBeVisible()
  // Returning to the list and opening the task the usual way shows that the question was stored as
  // a comment on the task.
  backButtonHandler()
  await open(looms)
  await sees('Who can help me with the older looms')
})
