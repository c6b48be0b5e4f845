/*
 * Walks through the award pages in a browser, from nominating over voting and HR's decisions to
 * publishing, and checks both what the user sees and what the server was asked. The suite that the
 * first opening gives stands for the server: handing it to the next opening lets another user find
 * what the one before has done, so the order of the steps within a test matters. Through it a test
 * can also refuse, lose, hold back or alter an answer, and read the requests that were sent. Tests
 * share no suite, only the locators and helpers.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { unsentEntries } from '#frame/unsent'
import { answer, openAward, openDashboard, openNomination, pick } from '#tests/awardWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, card, field, sees, tab, told } from '#tests/taps'

/**
 * Locators look for their element anew at each use, so these can be made before any page is open
 * and serve for all users of a test.
 */
const chart = page.getByRole('region', { name: 'Jury’s Votes' }).getByRole('img')
const jury = page.getByRole('region', { name: 'Jury members' })
const justification = page.getByLabelText('Justification')
/**
 * Anchored at the start only: the button's name may go on after the nominee's, as with the names
 * of the jurors who are missing.
 */
const missingOn = (name: string) => button(new RegExp(`^Not voted yet on ${name}`))
const juryComment = page.getByLabelText('Jury comment')

test('an award goes from its nomination over the jury and HR to the wall of fame', async () => {
  const suite = await openDashboard('M1001')
  await openAward('Excellence award')
  await button('Nominate').click()
  // Nothing has been filled in yet, and both gaps must be named at one go.
  await sees('Please choose an employee.')
  await sees('Please enter a justification.')
  await pick('Name or code', 'Anita Joseph')
  await justification.fill('Found the fault\nin the dye bath.')
  // The second file is the older one: lastModified is 1001 for the first and 1000 for the second.
  // Further down, the attachment 1002 must hold the text "second", so the attachments have to
  // follow the order in which the files were chosen, not their time.
  fakeDevice.file = ['first', 'second'].map(
    (text, at) => new File([text], `${text}.pdf`, { lastModified: 1001 - at }),
  )
  await button(/^Attach a file/).click()
  await sees('DEMO_1001.pdf')
  await sees('DEMO_1002.pdf')
  await button('Nominate').click()
  await expect.element(card('Anita Joseph')).toHaveTextContent('Level 1 / 2')
  // The form is emptied once the nomination has gone through, ready for the next nominee.
  await expect.element(justification).toHaveValue('')

  await openDashboard('E1012', suite)
  await openAward('Excellence award')
  // The vote can be given from the list as well, so the dialog has to quote the justification that
  // the juror would otherwise read on the nomination's page.
  await card('Imran Sheikh').getByRole('button', { name: 'Approve' }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Halved the scrap on line 3.')
  await answer('Approve')
  await expect.element(card('Imran Sheikh')).not.toBeInTheDocument()
  await openNomination('Anita Joseph')
  // Two jurors sit on this level. One has said yes, and the open vote is this user's: the
  // rejection below turns 1, 0, 1 into 1, 1, 0, which is the tie that HR meets next.
  await expect.element(chart).toHaveAccessibleName('Yes 1, No 0, Not Voted Yet 1')
  await button(/^View .*1002\.pdf/).click()
  await answer('Close')
  expect(await fakeDevice.saved[0]!.file.text()).toBe('second')
  await button('Reject').click()
  // A rejection needs a remark. The first try has none, and the dialog must stay open so that the
  // next step can add it.
  await page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click()
  await sees('Please enter a remark')
  await answer('Reject', 'Others helped.')
  await expect.element(chart).toHaveAccessibleName('Yes 1, No 1, Not Voted Yet 0')
  await expect.element(button('Approve')).not.toBeInTheDocument()

  // HR may settle a tie wherever it reads about it.
  await openDashboard('H1001', suite)
  await button(/Nomination$/).click()
  await openAward('Excellence award')
  await expect.element(card('Anita Joseph')).toHaveTextContent('Tie')
  await openNomination('Anita Joseph')
  await button('Yes').click()
  await answer('Approve', 'Settled by HR.')
  await sees('Settled by HR.')
  await expect.element(button('Yes')).not.toBeInTheDocument()
  history.back()
  await button('Award history').click()
  await sees('Finalize all employees to publish this award')
  // The button is there although nominations are open, and pressing it names them instead of
  // publishing.
  await button('Publish').click()
  await sees(/Still open: .*Vikram Shetty/)
  await button('Ok').click()
  await button('Finalize nominations').click()
  await expect.element(card('Vikram Shetty')).toHaveTextContent('Tie')
  await card('Vikram Shetty').getByRole('button', { name: 'Reject' }).click()
  await answer('Reject', 'Settled by HR.')
  await expect.element(card('Vikram Shetty')).toHaveTextContent('Rejected')
  await card('Imran Sheikh').getByRole('button', { name: 'Reject' }).click()
  await answer('Reject', 'Won last year.')
  // Imran Sheikh and Vikram Shetty are rejected, but Anita Joseph is approved and not yet
  // finalized, so this page still offers no publishing. It does as soon as she is finalized.
  await expect.element(button('Publish')).not.toBeInTheDocument()
  await card('Anita Joseph').getByRole('button', { name: 'Finalize' }).click()
  await answer('Finalize')
  await tab('Finalized').click()
  await expect.element(card('Anita Joseph')).toBeVisible()
  await expect.element(button('Publish')).toBeVisible()
  history.back()
  await sees('Press publish button to make this award live')
  await page.getByRole('link', { name: 'Edit' }).click()
  await button('Publish').click()
  // Either dialog role will do. What counts is that the question names the award and, after it,
  // the winner.
  await expect
    .element(page.getByRole('alertdialog').or(page.getByRole('dialog')))
    .toHaveTextContent(/Excellence award.*Anita Joseph/)
  await answer('Publish')
  await sees('The winners are published.')

  await openApp({ as: 'E1003', suite, route: 'notificationsHistoryList' })
  await sees('You have won: Excellence award')
  await openApp({ as: 'E1001', suite, route: 'rnrAwardWinners' })
  await button(/^Anita Joseph Excellence award/).click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Excellence award')
  await tab('Cycles').click()
  await button(/^October 2026/).click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('October 2026')
  await sees('Anita Joseph (E1003)')
  // Colleagues may read who won, but not who was rejected (Imran, Vikram) or who sat on the jury
  // (Lakshmi). The check for the winner's name must come first: on a page that is still empty this
  // one would pass for nothing.
  expect(document.querySelector('main')!.textContent).not.toMatch(/Lakshmi|Imran|Vikram/)
})

test('a team is formed, nominated once, and judged by its own jury', async () => {
  const suite = await openDashboard('M1001')
  await openAward('Best project award')
  await page.getByRole('combobox', { name: 'Team' }).fill('Dye house')
  await sees('Nothing found')
  // Written before the team exists, to show further down that the text outlives the way to the
  // team's form and back.
  await justification.fill('A new dye line.')
  await button('Create a team').click()
  await pick('Add a member', 'Priya Nair')
  await pick('Add a member', 'Priya Nair')
  await sees('You have already added this employee')
  await button('Ok').click()
  // The second pick of the same person is turned down with the list already at hand: both picks
  // together cost one request.
  expect(suite.asked('rnrGetNomineeEmployeeList')).toHaveLength(1)
  history.back()
  // Leaving with a member already added asks first, and "Keep" stays on the form.
  await answer('Keep')
  await button('Create team').click()
  await sees('Please enter a team name.')
  await sees('Please add at least two members.')
  await page.getByLabelText('Team name').fill('Dye house')
  await button(/^Priya Nair/).click()
  await sees('Recognition details')
  history.back()
  // Only the second member is added after the visit to the first one's page, yet the team's card
  // later names both. The half-filled form has to survive that visit.
  await pick('Add a member', 'Meera Pillai')
  await field('Comment').fill('They know the dye house.')
  await button('Create team').click()
  // The team was formed with a comment of its own, but the field was not empty, so the comment
  // must not replace what the user wrote. With the next team the field is empty after the
  // nomination and takes the comment over.
  await expect.element(justification).toHaveValue('A new dye line.')

  // The new team is chosen.
  await sees('Meera Pillai (E1008)')
  await button('Nominate').click()
  await expect.element(card('Dye house')).toHaveTextContent('Priya Nair, Meera Pillai')

  // What was written about another team is why it should win, unless something else is.
  await button('Create a team').click()
  await pick('Add a member', 'Priya Nair')
  await pick('Add a member', 'Imran Sheikh')
  await field('Team name').fill('Finishing')
  await field('Comment').fill('They halved the scrap.')
  await button('Create team').click()
  await expect.element(justification).toHaveValue('They halved the scrap.')
  await sees('Imran Sheikh (E1006)')
  await pick('Team', 'Dye house')
  await sees('Meera Pillai (E1008)')
  await justification.fill('A new dye line.')
  // The same team for the same award a second time: it is turned down even though the
  // justification is filled in.
  await button('Nominate').click()
  await sees('has been nominated for this award already')

  await openDashboard('E1012', suite)
  await openAward('Best project award')
  await openNomination('Dye house')
  await button('Approve').click()
  await answer('Approve')
  await expect.element(chart).toHaveAccessibleName('Yes 3, No 0, Not Voted Yet 0')
  await expect.element(jury).toHaveTextContent('Neha Joshi')
  const { nomineeId } = suite.last('rnrApproveRejectNomineesApi')
  // Values of a query arrive as text, those of a body keep their type. Hence the nomineeId taken
  // from the vote is turned into a string before it is compared.
  expect(suite.last('rnrGetJuryPanelMemberApi')).toMatchObject({ NomineeId: String(nomineeId), LevelNo: '1' })
})

test('a panel’s juror sees the votes only after the own one; a comment is no vote', async () => {
  const suite = await openDashboard('E1012')
  await openAward('Innovation award')
  await openNomination('Meera Pillai')
  await juryComment.fill(' Is it in use?')
  history.back()
  await answer('Keep')
  // The comment reaches the server but its answer does not. The page must still end up showing the
  // comment, not an error.
  suite.trouble('rnrApproveRejectNomineesApi', { isLost: true })
  await button('Send').click()
  await expect.element(page.getByRole('listitem')).toHaveTextContent('Is it in use?')
  // The text goes out as typed, with its leading space. The statusId 0 marks a mere comment; an
  // approval carries 1.
  expect(suite.last('rnrApproveRejectNomineesApi')).toMatchObject({ comment: ' Is it in use?', statusId: 0 })
  // It is not enough to hide the others' votes: before the own vote they must not even be asked
  // for. The comment just sent does not count as one.
  expect(suite.asked('rnrGetJuryPanelEvaluationGraphApi')).toEqual([])
  expect(suite.asked('rnrGetJuryPanelMemberApi')).toEqual([])

  suite.trouble('rnrApproveRejectNomineesApi', { refuse: 'The round is being counted.' })
  await button('Approve').click()
  await answer('Approve', 'Well tested.')
  await told('The round is being counted.')
  // After a refusal the dialog keeps the text, so the next try needs no typing.
  await expect.element(page.getByLabelText('Comment')).toHaveValue('Well tested.')
  await answer('Approve')
  // Twelve jurors: ten have voted, this user included, and two are missing. The nomination
  // therefore stays open and turns up under "In progress" below, without a button to vote again.
  await expect.element(chart).toHaveAccessibleName('Yes 10, No 0, Not Voted Yet 2')
  await jury.getByRole('link', { name: 'See all' }).click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Jury members')
  // The list of jurors comes in pages, and scrolling to a later name is what makes the app ask for
  // page 2.
  await scrollTo(page.getByText('Farhan Qureshi'))
  expect(suite.last('rnrGetJuryPanelMemberApi')).toMatchObject({ PageIndex: '2', LevelNo: '1' })

  navigate('rnrAwardDashboard')
  await tab('In progress').click()
  await openAward('Innovation award')
  await expect.element(card('Meera Pillai')).toBeVisible()
  await expect.element(button('Approve')).not.toBeInTheDocument()
})

test('a juror of two levels votes again at the second', async () => {
  const suite = await openDashboard('M1001')
  await button(/Approval$/).click()
  await tab('Final').click()
  await sees('No nominations')
  // The number belongs to what waits for the user, so it stays 1 while the tab on show is empty.
  await expect.element(button('1 Approval')).toBeVisible()
  await tab('Pending').click()
  await openAward('Innovation award')
  await openNomination('Priya Nair')
  await juryComment.fill('Well done')
  // A vote whose answer was lost has arrived.
  suite.trouble('rnrApproveRejectNomineesApi', { isLost: true })
  await button('Approve').click()
  await answer('Approve')
  await expect.element(chart).toHaveAccessibleName('Yes 3, No 0, Not Voted Yet 0')
  // The text was typed on the page, not in the dialog, and has to go along with the vote.
  expect(suite.last('rnrApproveRejectNomineesApi')).toMatchObject({ comment: 'Well done', statusId: 1 })
})

test('a comment that has outlived the app goes with the vote in the list, or is named before publishing', async () => {
  const suite = await openDashboard('E1012')
  await openAward('Innovation award')
  await openNomination('Meera Pillai')
  await juryComment.fill('Is it in use?')
  // The app starts afresh with the same server, so the comment can only come from what was kept on
  // the device.
  await startAgain({ as: 'E1012', suite, route: 'rnrAwardDashboard' })
  await openAward('Innovation award')
  await button('Approve').click()
  await answer('Approve')
  await expect.element(card('Meera Pillai')).not.toBeInTheDocument()
  expect(suite.last('rnrApproveRejectNomineesApi')).toMatchObject({ comment: 'Is it in use?' })
  // Once the vote has taken the comment along, nothing may be left that would be reported as
  // unsent later.
  expect(unsentEntries()).toEqual([])

  await openDashboard('H1001', suite)
  await button(/HR$/).click()
  await openAward('Excellence award')
  await openNomination('Imran Sheikh')
  await juryComment.fill('He won last year.')
  // All nominations count as finalized here, so that open ones cannot stop the publishing first
  // and hide the warning about the unsent comment.
  suite.alter('rnrGetAwardHistoryByBadgeIdApi', history => {
    for (const one of history.nominee) one.statusCode = 'Finalized'
  })
  await startAgain({ as: 'H1001', suite, route: 'rnrAwardDashboard' })
  await button(/HR$/).click()
  await openAward('Excellence award')
  await button('Publish').click()
  await sees('What you have entered under “Imran Sheikh” has not been saved.')
})

test.each([
  [/Approval$/, 'Innovation award', 'rnrGetBreadcrumbsApi', button('Approve').first(), 'Neha Joshi'],
  [/HR$/, 'Excellence award', 'rnrGetHRConfig', tab('Approvals'), 'Finalize all employees'],
])('for %s of the %s a late %s moves no button away', async (part, award, key, waiting, lateText) => {
  const suite = await openDashboard('H1001')
  await button(part).click()
  // Within this test the name stands for the function that lets the held answer through, not for
  // the imported helper that confirms a dialog.
  const answer = suite.hold(key)
  await openAward(award)
  await expect.element(waiting).toBeVisible()
  const { top } = waiting.element().getBoundingClientRect()
  // Proves that the position above was taken before the late text came; otherwise the comparison
  // below would say nothing.
  await expect.element(page.getByText(lateText)).not.toBeInTheDocument()
  answer()
  await sees(lateText)
  expect(Math.abs(waiting.element().getBoundingClientRect().top - top)).toBeLessThan(5)
})

test('late counts of nominations leave the awards where they are', async ({ onTestFinished }) => {
  await page.viewport(320, 640)
  // The size is put back even if the test fails, or the tests after it would run on the narrow
  // screen.
  onTestFinished(() => page.viewport(390, 844))
  let answer = () => {}
  await openApp({
    as: 'E1002',
    route: 'rnrAwardDashboard',
    prepare(suite) {
      // The request goes out while the app opens, so it has to be held before that, in the
      // preparation. The function it gives is kept for later.
      answer = suite.hold('rnrGetNomineeList')
    },
  })
  const last = button(/^Best project award/)
  // A figure dash is as wide as a digit, so it keeps the place of the number that is still to
  // come.
  await expect.element(last).toHaveTextContent('\u2012 nominations')
  const { top } = last.element().getBoundingClientRect()
  answer()
  await expect.element(last).toHaveTextContent('1 nomination')
  expect(last.element().getBoundingClientRect().top).toBe(top)
})

async function openApprovals(award: string) {
  const suite = await openDashboard('H1001')
  await button(/HR$/).click()
  await openAward(award)
  await tab('Approvals').click()
  return suite
}

/**
 * A click toggles: ticking the same name twice takes the tick away again.
 */
const tick = (name: string) => page.getByRole('checkbox', { name }).click()

test('HR reminds exactly the ticked jurors, who find it in their notifications', async () => {
  const suite = await openApprovals('Excellence award')
  await button('Rejected').click()
  await card('Neha Joshi').getByRole('button', { name: 'Nominees' }).click()
  await expect.element(card('Neha Joshi')).toHaveTextContent('Vikram Shetty')
  // Lakshmi Iyer is ticked and unticked, so only Neha Joshi remains. The lists compared below must
  // match in length, too, which is what shows that nobody else is reminded.
  for (const name of ['Lakshmi Iyer', 'Neha Joshi', 'Lakshmi Iyer']) await tick(`${name}, Level 1`)
  await button('Send reminder').click()
  await page.getByRole('textbox', { name: 'Subject' }).fill('Your vote, please')
  await page.getByRole('textbox', { name: 'Description' }).fill('One nomination waits.')
  await answer('Send reminder')
  await expect
    .poll(() => suite.last('rnrSendReminderApi'))
    .toMatchObject({
      sendToEmpCode: ['E1012'],
      sendToMail: ['neha.joshi@demo.example'],
    })

  await openApp({ as: 'E1012', suite, route: 'notificationsHistoryList' })
  await sees('Your vote, please')
  // Whoever looks for it among the approvals is led to it.
  navigate('approvals')
  await button('Award dashboard').click()
  await openAward('Excellence award')
  await expect.element(card('Imran Sheikh').getByRole('button', { name: 'Approve' })).toBeVisible()
})

test('HR reads which jurors of a nomination have yet to vote, and which vote later', async () => {
  const suite = await openDashboard('H1001')
  await button(/HR$/).click()
  await openAward('Innovation award')
  // Whether HR has a vote, too, is beside the point here.
  suite.trouble('rnrGetApproverNomineeList', { status: 500 })
  await openNomination('Meera Pillai')
  await jury.getByRole('link', { name: 'See all' }).click()
  // The later jurors load on scrolling, so the counts below hold only after this. Three votes are
  // missing here, which fits the chart of the juror's test: after her own vote two were left.
  await scrollTo(page.getByText('M1001 · Level 2'))
  await expect.element(page.getByText('Votes later')).toHaveLength(3)
  await expect.element(page.getByText('Not Voted Yet')).toHaveLength(3)
})

test('HR reads in the approval chain whose votes are missing, reminds them, and they vote where they read about it', async () => {
  const suite = await openDashboard('H1001')
  await button(/Approval$/).click()
  suite.trouble('rnrGetAwardHistoryByBadgeIdApi', { status: 500 })
  await openAward('Innovation award')
  const chain = page.getByRole('region', { name: 'Approval chain' })
  await expect.element(chain).toHaveTextContent('The votes did not load')
  // The trouble set above spoils a single request, so the second try gets the votes.
  await button('Retry').click()
  await expect.element(missingOn('Priya Nair')).toHaveTextContent('Sanjay Kulkarni')
  await openNomination('Meera Pillai')
  await missingOn('Meera Pillai').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Neha Joshi, Sanjay Kulkarni')
  await answer('Send reminder')
  // Nothing was typed into the dialog: subject and description are filled in beforehand, the
  // latter from the award and the nominee.
  expect(suite.last('rnrSendReminderApi')).toMatchObject({
    sendToEmpCode: ['E1012', 'M1001'],
    subject: 'Your vote, please',
    description: 'Innovation award, Meera Pillai: please vote in the Award dashboard.',
  })

  // M1001 nominates as well, which is where the menu leads.
  await openApp({ as: 'M1001', suite, route: 'notificationsHistoryList' })
  await button(/^Your vote, please/).click()
  await button('Award dashboard').click()
  await expect.element(page.getByRole('heading', { name: 'Approval' })).toBeVisible()

  await openDashboard('M1001', suite)
  await openAward('Innovation award')
  await openNomination('Meera Pillai')
  await sees('Built the planning board that all shifts use.')
  // The others' votes are kept back until the own one, on this way, too.
  await expect.element(button('Approve')).toBeVisible()
  await expect.element(page.getByText('Arjun Rao')).not.toBeInTheDocument()
  await button('Approve').click()
  await answer('Approve')
  await sees('Arjun Rao')
  await expect.element(button('Approve')).not.toBeInTheDocument()
  // The names came up without this request, so on this way they stem from another answer. Keeping
  // them back until the own vote is therefore up to the page here.
  expect(suite.asked('rnrGetJuryPanelMemberApi')).toEqual([])
})

test('as a moderator HR decides all that waits for the ticked jurors, and hears what failed', async () => {
  const suite = await openApprovals('Innovation award')
  await tick('Sanjay Kulkarni, Level 1')
  await tick('Sanjay Kulkarni, Level 2')
  await tick('Neha Joshi, Level 1')
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  await page.getByRole('switch', { name: /^HR moderation/ }).click()
  suite.trouble('rnrHRDecisionApi', { refuse: 'It is locked.' })
  await button('Approve all').click()
  // Three ticks, but two nominations: Neha Joshi and Sanjay Kulkarni both owe a vote on Meera
  // Pillai at level 1, and a nomination is decided once however many of its jurors are ticked.
  await sees('Approve 2 nominations?')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Built the planning board.*Designed a jig/)
  await answer('Approve', 'Well done')
  // One refusal does not stop the rest: the other nomination is decided, and the message says
  // which one failed and why.
  await expect
    .element(page.getByRole('alertdialog'))
    .toHaveTextContent(/1 of 2.*Meera Pillai: It is locked\./)
  await button('Ok').click()
  // What is left to decide is only the one that failed, and the comment is still there for another
  // try.
  await sees('Approve 1 nomination?')
  await expect.element(page.getByLabelText('Comment')).toHaveValue('Well done')
  await button('Cancel').click()
  await button('Discard').click()
  await tab('Nominations').click()
  await expect.element(card('Priya Nair')).toHaveTextContent('Approved')
  await expect.element(card('Meera Pillai')).toHaveTextContent('Level 1 / 2')
})

test('what HR has decided for several without an answer is done', async () => {
  const suite = await openApprovals('Innovation award')
  await page.getByRole('switch', { name: /^HR moderation/ }).click()
  await tick('Neha Joshi, Level 1')
  suite.trouble('rnrHRDecisionApi', { isLost: true })
  await button('Approve all').click()
  await answer('Approve', 'Well done')
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  // The request whose answer was lost is among the two.
  expect(suite.asked('rnrHRDecisionApi')).toHaveLength(2)
})

test('without an award’s own configuration HR’s actions are off; an early publishing says why not', async () => {
  const suite = await openApprovals('Excellence award')
  // This award's own settings have the moderation on. The next award's have it off, so a setting
  // carried over from here would show.
  await expect.element(page.getByRole('switch')).toBeChecked()
  history.back()
  suite.trouble('rnrGetHRConfig', { status: 500 })
  await openAward('Teamwork award')
  await expect.element(card('Night shift')).toHaveTextContent('No vote')
  await sees("HR's settings of this award did not load")
  await expect.element(button('Publish')).not.toBeInTheDocument()
  await button('Retry').click()
  await expect.element(page.getByRole('switch')).not.toBeChecked()
  await button('Publish').click()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('Finalize all employees')
  // The early publishing is stopped in the app itself: no request leaves it.
  expect(suite.asked('rnrPublishAwardApi')).toEqual([])
})

test('the dashboard follows the roles, pages and searches earlier awards, and keeps its place', async () => {
  const suite = await openDashboard('E1002')
  await expect.element(button('4 Nomination')).toBeVisible()
  await expect.element(button(/Approval$|HR$/)).not.toBeInTheDocument()
  await tab('Previous').click()
  await scrollTo(button(/^Volunteer of the year/))
  const search = page.getByLabelText('Search awards')
  await search.click()
  await userEvent.keyboard('me{Enter}')
  await sees('Type at least 3 characters')
  await userEvent.keyboard('ntor')
  await expect.element(button(/^Volunteer of the year/)).not.toBeInTheDocument()
  await openAward('Mentor of the year')
  await sees('The winners are published.')
  // The two empty searches are the pages of the full list, the second fetched by scrolling.
  // Neither "me", which is too short, nor a half-typed word in between may reach the server.
  expect(suite.asked('rnrGetPreviousApi').map(({ query }) => query.SearchText)).toEqual(['', '', 'mentor'])
  history.back()
  await expect.element(search).toHaveValue('mentor')

  suite.trouble('rnrGetAwardHistoryByBadgeIdApi', { refuse: 'The archive is closed.' })
  await openAward('Mentor of the year')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('The archive is closed.')
  // An award that cannot be opened leaves the user on the dashboard.
  expect(location.hash).toBe('#rnrAwardDashboard')
})

test.each([
  ['rnrAwardNominationForm', '#rnrAwardDashboard'],
  ['rnrTeamDetailsLayout', '#rnrAwardDashboard'],
  ['rnrAwardNominees', '#rnrAllAward'],
] as const)('%s without what it is about goes to its list', async (route, list) => {
  // Opened directly, these pages have been handed no award, as after a reload or from an old
  // bookmark. They must lead to their list rather than break.
  await openApp({ as: 'M1001', route })
  await expect.poll(() => location.hash).toBe(list)
})
