/*
 * Walks through a goal evaluation in the browser, as employee E1003 or manager M1001, against a
 * suite that answers for the server. A test opens the sheet directly, or the dashboard first where
 * a reply has to be changed or held before the sheet asks for it. `suite.alter` changes replies,
 * `suite.trouble` prepares a special outcome for a call, and `suite.hold` keeps a reply back until
 * the function it returns is called. What was sent is then checked with `suite.last` and
 * `suite.asked`.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { untilCalm } from '#tests/calm'
import { comeBack, startAgain } from '#tests/comeBack'
import {
  alerted,
  atDashboard,
  inside,
  rateCompetency,
  submit,
  type,
  writeComment,
} from '#tests/evaluationWalks'
import { answer, tap } from '#tests/goalWalks'
import { chooseCycle, openDashboard, openRow, openSheet, tile } from '#tests/sheetWalks'
import { card, field, sees, tab } from '#tests/taps'

const cycle = 'Growth review'
/**
 * The label goes on with the goal's target, as in “Actual result (target 40)”, so only its start
 * is matched.
 */
const actualOf = (goal: string) => inside(card(goal), /^Actual/)
const ratingOf = (goal: string) => inside(card(goal), 'Your rating, 0 to 120%')
const pressSave = (goal: string) => card(goal).getByRole('button', { name: 'Save' }).click()

/**
 * Waits until the card says “Evaluated”, so the next step can build on a finished save. Where a
 * save is meant to fail, use `pressSave`, as this one would wait in vain.
 */
async function save(goal: string) {
  await pressSave(goal)
  await expect.element(card(goal)).toHaveTextContent('Evaluated')
}

/**
 * Works only while the questionnaire is still open, because it expects Submit to be stopped by it.
 * It returns once the sheet's tabs are in view again.
 */
async function finalizeQuestionnaire(choice: string) {
  await tap('Submit')
  await alerted('Please finalize the questionnaire', 'Open')
  await type(page.getByLabelText('Your answer').first(), 'The audit')
  await page.getByRole('radio', { name: choice }).click()
  await tap('Finalize')
  await answer('Finalize')
  await expect.element(tab('Scoring')).toBeVisible()
}

test('the employee gets ratings from her actuals, finalizes the questionnaire and submits', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  await type(actualOf('Sample more batches'), '-5')
  // Leaving the field is enough to have the actual checked; no save has been pressed yet.
  await userEvent.tab()
  await alerted('Goal Target should be greater than 0.')
  await type(actualOf('Sample more batches'), '44')
  await save('Sample more batches')
  // The rating is derived from the actual: 44 against a target of 40 is 44 / 40 = 110%. The table
  // shows it with the name of its band.
  await expect
    .element(card('Sample more batches').getByRole('table'))
    .toHaveTextContent(/Anita Joseph\s*44\s*110 - Exceeds/)
  // The score already appears after one saved goal, while the others are still open.
  await expect
    .element(page.getByRole('status').filter({ hasText: 'Goal Score: 33 / 120' }))
    .toHaveTextContent('Anita Joseph')

  // Zero has to count as an actual and not as an empty field, so this goal can be saved.
  await type(actualOf('Keep buyers satisfied'), '0')
  await save('Keep buyers satisfied')
  await actualOf('Pass the food safety audit').fill('2026-12-01')
  await actualOf('Write the inspection handbook').fill('In use')
  // The two requests are for 44 and 0. The refused -5, the date and the words have asked for none,
  // which is why the last two goals are rated by hand below.
  expect(suite.asked('getAutoRatingValue')).toHaveLength(2)
  await tap('Submit')
  await alerted('Pass the food safety audit')
  for (const goal of ['Pass the food safety audit', 'Write the inspection handbook']) {
    await type(ratingOf(goal), '90')
    await save(goal)
  }

  await tab('Competency evaluation').click()
  await rateCompetency('Ownership', 'Advanced', 'Saw the audit through')
  // The request may go out only after `rateCompetency` has returned, so it is polled for instead
  // of read once.
  await expect
    .poll(() => suite.last('addCompetencyOverAllScore'))
    .toMatchObject({ employeeId: 1003, overallWeightage: 0, type: 4 })
  // Rated again without a comment and then closed, this change stays unsaved while “Advanced”
  // remains the saved rating. It is the entry that the submit later asks to discard.
  await rateCompetency('Ownership', 'Role model')
  await answer('Close')
  await expect.element(tab(/Progress paths|Potential/)).not.toBeInTheDocument()
  await type(field('Overall comment'), 'A good year')
  await sees('Characters left: 2991')
  await finalizeQuestionnaire('Heavy')
  // The app starts anew on the same suite, so what was saved is still there, and whatever was only
  // typed has to come from what the device kept.
  await startAgain({ as: 'E1003', company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(cycle)
  await tile('Actions').click()
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  await tap('Submit')
  // Only “Ownership” has a saved rating, which leaves 3 - 1 = 2 open. The unsaved “Role model”
  // doesn't change this count.
  const gap =
    '2 of 3 competencies are not rated. Competencies count for 20% of the score; one left out counts as 0.'
  await alerted(gap, 'Rate them')
  await expect.element(tab('Competency evaluation')).toHaveAttribute('aria-selected', 'true')
  // The refusal comes after all questions have been answered. The sheet has to stay open and
  // usable, as the remaining competencies are rated next.
  suite.trouble('submitFinalEvaluation', { refuse: 'Not today.' })
  await tap('Submit')
  await alerted(gap, 'Leave out')
  await answer('Submit')
  await sees('What you have entered under “Competency evaluation” has not been saved.')
  await answer('Discard')
  await alerted(/Alert\s*Not today./)
  await rateCompetency('Teamwork', 'Advanced', 'Taught two colleagues')
  await rateCompetency('Communication', 'Capable', 'Clear')
  // `JSON.stringify` leaves out a property whose replacer returns undefined, so `rating` vanishes
  // at every depth of the reply and not merely becomes null.
  const withoutRating = (name: string, value: unknown) => (name === 'rating' ? undefined : value)
  suite.alter('getCompetencyDetails', groups => JSON.parse(JSON.stringify(groups, withoutRating)))
  await submit()
  // The question has to be answered again: the “Discard” given before the refused submit doesn't
  // carry over to this one.
  await answer('Discard')
  await atDashboard()
  // The comment was typed before the app was started again and never entered anew, so this also
  // shows that it outlived the restart.
  expect(suite.last('submitFinalEvaluation')).toMatchObject({ comment: 'A good year', levelId: 1 })
})

test('the manager starts from her values, answers paths and potential, and sees the scores by level', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  // A value offered is not a value saved: the field already holds 105 while the card is still
  // pending, and Submit therefore stops at this goal.
  await expect.element(ratingOf('Keep the ovens running')).toHaveValue('105')
  await expect.element(card('Keep the ovens running')).toHaveTextContent('Pending')
  await tap('Submit')
  await alerted('Keep the ovens running')
  await type(ratingOf('Keep the ovens running'), '95')
  for (const goal of ['Keep the ovens running', 'Close repair calls', 'Mentor an apprentice'])
    await save(goal)
  // The button's name ends in the number of comments, 0 here. After the comment is written it is
  // looked up by the start of its name, since the number has changed to 1.
  await tap('Comments: Close repair calls, 0')
  await writeComment('Quick work')
  await sees('Quick work')
  await answer('Close')
  await expect
    .element(page.getByRole('button', { name: /^Comments: Close repair calls/ }))
    .toHaveTextContent('1')

  await tab('Progress paths').click()
  // A locator searches anew at each use, so this one still serves after the sheet has been closed
  // and opened again at the end of the test.
  const promotion = page.getByRole('form', { name: 'Is the employee ready for a promotion?' })
  await promotion.getByRole('radio', { name: 'No' }).click()
  // In this question only yes asks for a remark. The field has to be absent under no, and under
  // yes an empty one has to block the save.
  await expect.element(inside(promotion, 'Remark')).not.toBeInTheDocument()
  await promotion.getByRole('radio', { name: 'Yes' }).click()
  await promotion.getByRole('button', { name: 'Save' }).click()
  await sees('Please enter a remark')
  await inside(promotion, 'Remark').fill('Leads the night shift')
  await promotion.getByRole('button', { name: 'Save' }).click()
  await sees('Answer saved.')
  // Typed after the save and left there, this text serves twice: the submit must ask before
  // dropping it, and the completed sheet must show the saved remark in its place.
  await inside(promotion, 'Remark').fill('Never saved')

  await tab('Potential').click()
  const high = page.getByRole('radiogroup', { name: 'Leadership' }).getByRole('radio', { name: 'High' })
  // Picking a rating saves it at once, so the refusal meets the first click. The radio must then
  // be unchecked again, and the second click goes through.
  suite.trouble('savePotentialRating', { refuse: 'Try later.' })
  await high.click()
  await alerted('Try later.')
  await expect.element(high).not.toBeChecked()
  await high.click()
  await sees('Data Saved Successfully')
  await finalizeQuestionnaire('Not yet')
  // Requests still under way have to end first, or one of them could use up the refusal that is
  // prepared next for the submit.
  await untilCalm(suite)
  // Submit needs the competencies to look for unrated ones. If they can't be had it stops with the
  // server's message and doesn't go on as if nothing were missing; the next tap asks again and
  // finds all 3 unrated.
  suite.trouble('getCompetencyDetails', { refuse: 'The competencies are being revised.' })
  await tap('Submit')
  await alerted('The competencies are being revised.')
  await tap('Submit')
  await alerted('3 of 3 competencies are not rated.', 'Leave out')
  // Gaps under these two tabs are named in the question but don't block the submit. The promotion
  // question and “Leadership” were saved above, so only the other question and “Learning agility”
  // may appear.
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(
      /recorded\.\s*No saved answer under “Progress paths”: “Should the employee stay in this role\?”\s*No rating under “Potential”: Learning agility\s*It cannot be changed/,
    )
  await answer('Submit')
  await sees('What you have entered under “Progress paths” has not been saved.')
  await answer('Discard')
  await atDashboard()

  await openRow(cycle, 'Goal evaluation', 'Vikram Shetty', 'Completed')
  await expect
    .element(page.getByRole('region', { name: 'Workflow' }))
    .toHaveTextContent(/Submitted.*Submitted/)
  await tab('Scoring').click()
  // The total of level 1 joins both parts by weight: 99 × 80% = 79.2 for the goals, and 3.8 / 5 =
  // 76%, × 20% = 15.2, for the competencies, together 94.4.
  await expect
    .element(page.getByRole('table', { name: 'Scores' }))
    .toHaveTextContent(/\+ CS \[20%\].*Level 1\s*99 \/ 120\s*3.8 \/ 5\s*94.4.*Level 2\s*94 \/ 120/)
  await sees(/^CS: the competencies/)
  await tab('Progress paths').click()
  await expect.element(inside(promotion, 'Remark')).toHaveValue('Leads the night shift')
  await tab('Potential').click()
  await expect.element(high).toBeChecked()
})

test('what is saved while the sheet is asked for anew stays there', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  const goal = 'Sample more batches'
  await untilCalm(suite)
  // The held reply arrives only after a comment and a rating have been saved. It must neither set
  // the card back to pending nor the comment count back to 0.
  const release = suite.hold('getGoalEvaluationDetails')
  await comeBack(suite)
  await tap(`Comments: ${goal}, 0`)
  await writeComment('Quick work')
  await answer('Close')
  await type(actualOf(goal), '44')
  await save(goal)
  release()
  await untilCalm(suite)
  await expect.element(card(goal)).toHaveTextContent('Evaluated')
  await expect.element(page.getByRole('button', { name: `Comments: ${goal}, 1` })).toBeVisible()
})

test('the tab for the potential comes late, and no other gives way to it', async () => {
  const { suite } = await openDashboard('M1001', cycle, 'Actions')
  // Within this test `answer` is the function that lets the held reply go, and it hides the
  // imported helper of the same name.
  const answer = suite.hold('getEmpPotentialLevelId')
  // The page doesn't wait for long to know whether this tab holds anything.
  suite.hold('getProgressPathList')
  await openRow(cycle, 'Goal evaluation', 'Vikram Shetty')
  await expect.element(tab('Progress paths')).toBeVisible()
  // `query` looks once and doesn't wait. That is enough here because the line before has already
  // waited for the tabs to be drawn.
  expect(tab('Potential').query()).toBeNull()
  // The element itself is kept, not a locator, so the later `toBe` fails if the tab is replaced by
  // a new one that looks the same.
  const scoring = tab('Scoring').element()
  answer()
  await expect.element(tab('Potential')).toBeVisible()
  expect(tab('Scoring').element()).toBe(scoring)

  await tab('Potential').click()
  await sees('Learning agility')
  const potential = page.getByText('Learning agility').element()
  // A colleague has done their part meanwhile.
  suite.alter('getBreadCrumbAppraisal', actors => {
    // Changing the status gives the next reply a visible difference. The second “Submitted” then
    // proves that the new data has arrived before the element is checked.
    for (const actor of actors) actor.status = 'Submitted'
  })
  await comeBack(suite)
  await expect.element(page.getByText('Submitted').nth(1)).toBeVisible()
  // A sheet drawn from scratch would have detached this element, even if the same text stood there
  // again.
  expect(potential.isConnected).toBe(true)
})

test('what is not saved yet outlives a look at another tab, and a rating holds the submit back', async () => {
  await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  for (const goal of ['Keep the ovens running', 'Close repair calls', 'Mentor an apprentice'])
    await save(goal)
  // The goal was saved a moment ago, but a changed rating makes it open again. That is why the
  // submit at the end names this goal alone.
  await type(ratingOf('Close repair calls'), '91')
  await tab('Progress paths').click()
  const promotion = page.getByRole('form', { name: 'Is the employee ready for a promotion?' })
  await promotion.getByRole('radio', { name: 'Yes' }).click()
  await inside(promotion, 'Remark').fill('Leads the night shift')
  await tab('Scoring').click()
  // The remark was never sent, so after the return it can't come from the server.
  await tab('Progress paths').click()
  await expect.element(inside(promotion, 'Remark')).toHaveValue('Leads the night shift')
  await tab('Goals').click()
  await expect.element(ratingOf('Close repair calls')).toHaveValue('91')
  await tap('Submit')
  await alerted('Please evaluate and save: Close repair calls')
})

test('development needs of both kinds are added, and one is deleted', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  await tab('Development needs').click()
  await tap('Add')
  await sees('Select a category.')
  await sees('Enter the date.')
  await field('Category').selectOptions('Technical')
  await field('Training type').selectOptions('Process control')
  // No programme is picked by hand: choosing the training type has to bring one up by itself.
  await expect.element(field('Training programme')).toHaveDisplayValue(/Control charts/)
  await field('Development mode').selectOptions('Online')
  await field('Planned for').fill('2027-03-15')
  await tap('Add')
  await expect
    .element(page.getByRole('listitem', { name: 'Control charts' }))
    .toHaveTextContent('Online · 15 Mar 2027')
  // An emptied category shows that the form is ready for the next need. Without this wait the
  // choice below could still fall into the old entry.
  await expect.element(field('Category')).toHaveValue('')

  await field('Category').selectOptions('Competency')
  await expect.element(field('Competency')).toHaveTextContent('Getting results')
  await field('Competency').selectOptions('Getting results')
  await field('Sub-competency').selectOptions('Teamwork')
  // Category, competency and sub-competency depend on one another, so the look at another tab
  // checks that the last of them is restored along with those before it.
  await tab('Scoring').click()
  await tab('Development needs').click()
  await expect.element(field('Sub-competency')).toHaveDisplayValue(/Teamwork/)
  await field('Development mode').selectOptions('On the job')
  await field('Planned for').fill('2026-12-26')
  // Even with `isLost` set for the call, the new need has to appear in the list, or the user would
  // be led to add it twice.
  suite.trouble('addGetDevelopmentNeedsV3', { isLost: true })
  await tap('Add')
  await expect.element(page.getByRole('listitem', { name: 'Teamwork' })).toBeVisible()
  // A competency has no training programme, and the field is then sent as an empty string, not
  // left out.
  expect(suite.last('addGetDevelopmentNeedsV3')).toMatchObject({ programmeId: '', date: '2026-12-26' })

  // The page stays open over midnight.
  suite.setTime(Date.parse('2026-12-27T09:00+05:30'))
  // The same for a delete: the item has to go although the call is marked as lost.
  suite.trouble('deleteDevelopmentNeedsById', { isLost: true })
  await tap('Delete Control charts')
  await expect.element(page.getByRole('listitem', { name: 'Control charts' })).not.toBeInTheDocument()
  // `toEqual` allows no further fields, so the body is the id alone, and that as a string.
  expect(suite.last('deleteDevelopmentNeedsById')).toEqual({ id: expect.any(String) })
  // The day offered follows the clock. It has moved on to the 27th since the page was opened, and
  // neither the 26th entered before nor the day of opening may remain.
  await expect.element(field('Planned for')).toHaveValue('2026-12-27')
})

test('a training is needed also where there are no types and modes to choose from', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  // One list comes as null and the other call has null for its data. Neither may break the form or
  // make its field required, as nothing could be chosen there.
  suite.alter('getTraingCategoryData', ({ trainingCategory }) => ({ trainingCategory, trainingType: null }))
  suite.trouble('getDevelopmentMode', { reply: { code: 0, data: null } })
  await tab('Development needs').click()
  await field('Category').selectOptions('Technical')
  await field('Planned for').fill('2027-03-15')
  // This reply has a code but no list of needs. The add still counts as done, which the emptied
  // category shows.
  suite.trouble('addGetDevelopmentNeedsV3', { reply: { code: 1 } })
  await tap('Add')
  await expect.element(field('Category')).toHaveValue('')
  expect(suite.last('addGetDevelopmentNeedsV3')).toMatchObject({ categoryId: 1, trainingTypeId: '' })
})

test('a competency is needed also where its clusters come without ids and names', async () => {
  const { suite } = await openSheet('E1003', cycle, 'Goal evaluation', 'Anita Joseph')
  // Each cluster is reduced to its `competencyModel`. With no named clusters to choose from, the
  // test goes straight from the category to the sub-competency.
  suite.alter('getCompetencyDetails', groups =>
    groups.map(({ cluster }: { cluster: object[] }) => ({
      cluster: cluster.map(one => ({ competencyModel: Reflect.get(one, 'competencyModel') })),
    })),
  )
  await tab('Development needs').click()
  await field('Category').selectOptions('Competency')
  await field('Sub-competency').selectOptions('Teamwork')
  await field('Development mode').selectOptions('Online')
  await field('Planned for').fill('2027-03-15')
  suite.trouble('addGetDevelopmentNeedsV3', { reply: { code: 1 } })
  await tap('Add')
  await expect.element(field('Category')).toHaveValue('')
  expect(suite.last('addGetDevelopmentNeedsV3')).toMatchObject({ subCompetencyId: 1, isCompetency: true })
})

test('refusals leave a goal pending and its document in place', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  const goal = 'Close repair calls'
  suite.trouble('saveGoalRatingAndTarget', { refuse: 'Out of turn.' })
  await pressSave(goal)
  await alerted('Out of turn.')
  await expect.element(card(goal)).toHaveTextContent('Pending')

  // Sets the file that the device hands over when the button asks for one, so no file dialog is
  // involved.
  fakeDevice.file = new File(['%PDF'], 'calls.pdf', { type: 'application/pdf' })
  await card(goal)
    .getByRole('button', { name: /^Attach a document/ })
    .click()
  // The first delete is refused, so the document has to stay. The second “Remove” finds its button
  // only if it did, also after a look at another tab.
  suite.trouble('deleteGoalDocument', { refuse: '' })
  await tap('Remove calls.pdf')
  await answer('Ok')
  await alerted('Error in document delete, please try again')
  await tab('Scoring').click()
  await tab('Goals').click()
  await page.getByRole('button', { name: /^Remove .*pdf/ }).click()
  await answer('Ok')
  await alerted('Document Deleted Successfully')
})

test("where no rating can be derived, the former actual's is not saved with the new one", async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  const goal = 'Keep the ovens running'
  await expect.element(ratingOf(goal)).toHaveValue('105')
  await type(actualOf(goal), '50')
  // Save is pressed while the rating for 50 is still awaited, and the request then fails. The 105
  // offered before belonged to the former actual, so the user is asked for a rating.
  const release = suite.hold('getAutoRatingValue', { status: 500 })
  await pressSave(goal)
  release()
  await sees('Enter the rating.')
  // An empty list shows that the save was held back altogether, not sent with an old or empty
  // rating.
  expect(suite.asked('saveGoalRatingAndTarget')).toEqual([])

  // Here the rating was typed by the user. An actual from which nothing follows must leave the 88
  // alone and merely say so.
  const inWords = 'Mentor an apprentice'
  await type(ratingOf(inWords), '88')
  await type(actualOf(inWords), '2 certified')
  await userEvent.keyboard('{Enter}')
  await sees('No rating follows from this actual.')
  await expect.element(ratingOf(inWords)).toHaveValue('88')
})

test('a typed rating outlasts a corrected actual', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  const goal = 'Close repair calls'
  await type(ratingOf(goal), '70')
  await type(actualOf(goal), '180')
  await save(goal)
  // For this goal the rating is half the actual: 180 gives 90, 160 gives 80, 200 gives 100. The
  // typed 70 is saved all the same, with the derived value only as a hint.
  await sees('This actual gives a rating of 90.')
  expect(suite.last('saveGoalRatingAndTarget')).toMatchObject({
    actualGoalTargetValue: '180',
    goalRating: 70,
  })
  await type(actualOf(goal), '160')
  await userEvent.tab()
  await sees('This actual gives a rating of 80.')
  await expect.element(ratingOf(goal)).toHaveValue('70')
  // What followed from the former actual follows the new one.
  await type(ratingOf(goal), '80')
  // The 80 typed before equals what 160 gives, so it counts as derived although it was entered by
  // hand. With 200 it therefore moves on to 100, where the 70 had stayed.
  await type(actualOf(goal), '200')
  await userEvent.tab()
  await expect.element(ratingOf(goal)).toHaveValue('100')
  // The rating and the derived value now agree at 100, so the hint has to be gone.
  expect(page.getByText(/^This actual gives/).query()).toBeNull()
})

test('a rating that is awaited when the tab is left comes for the new actual after the return', async () => {
  const { suite } = await openSheet('M1001', cycle, 'Goal evaluation', 'Vikram Shetty')
  const goal = 'Keep the ovens running'
  await expect.element(ratingOf(goal)).toHaveValue('105')
  // The reply is held while the user leaves the tab and returns. After its release the field must
  // show the rating for 50, which is 52, and not the earlier 105.
  const release = suite.hold('getAutoRatingValue')
  await type(actualOf(goal), '50')
  await tab('Scoring').click()
  await tab('Goals').click()
  release()
  await expect.element(actualOf(goal)).toHaveValue('50')
  await expect.element(ratingOf(goal)).toHaveValue('52')
})

test('a level without ratings enters actuals alone, and asks for no score', async () => {
  const { suite } = await openDashboard('E1003', cycle, 'Actions')
  suite.alter('getEvaluationConfig', config => {
    // This has to be altered while only the dashboard is open, because the sheet reads its
    // settings when it is opened.
    config.appraisalLevelList[0].isRatingDisabled = true
  })
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  await expect.element(actualOf('Sample more batches')).toBeVisible()
  await expect.element(ratingOf('Sample more batches')).not.toBeInTheDocument()
  await tab('Scoring').click()
  await sees('Scores are not shown at this level')
  // The notice alone would not prove this: the scores must not even be requested.
  expect(suite.asked('getScoreAfterRating')).toEqual([])
})

test('the rating stands first where none follows from the actual', async () => {
  const { suite } = await openDashboard('E1003', cycle, 'Actions')
  suite.alter('getEvaluationConfig', config => {
    // The switch comes as a number here, and 0 has to count as no.
    config.evalConfigTab.isAutoRatingApplicable = 0
  })
  await openRow(cycle, 'Goal evaluation', 'Anita Joseph')
  const goal = 'Sample more batches'
  // The pattern checks the order of the fields, with the rating's label before that of the actual.
  await expect.element(card(goal)).toHaveTextContent(/Your rating, 0 to 120%.*Actual result \(target 40\)/)
  await type(actualOf(goal), '44')
  await type(ratingOf(goal), '110')
  await save(goal)
  // With the automatic rating off, even an actual of 44 sends no request, and the 110 is the
  // user's own entry.
  expect(suite.asked('getAutoRatingValue')).toEqual([])
})
