/*
 * Walks through closing roles in a browser, with a suite that plays the server and records what it
 * was asked. The first walk passes one suite from the RepA to the RevA, the employee and back, so
 * its steps build on each other and their order must stay. The later walks open a suite of their
 * own and cover late answers, refusals, failed fetches and the past year. Two tables at the end
 * check repaKraScore and isAboveWeightage without a page.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { rolesOf } from '#suite/bank/roleAppraisal/roles'
import { answer, buttonIn, inOrder, lastYear, onCard, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { untilCalm } from '#tests/calm'
import { choose, fill, region } from '#tests/profile'
import { button, card, marks, sees, told } from '#tests/taps'
import type { ReviewedRole, ScoredKra } from './closure.server'
import { isAboveWeightage, repaKraScore } from './rules'

const team = 'cdsCommonLayout/myteam'
const compliance = 'Priya Nair, Compliance Officer'
const branch = 'Priya Nair, Branch Manager'
const relations = 'Priya Nair, Relationship Manager'
/**
 * Matches from the start of the label, as the text after "Points" varies with the limit and the
 * weightage.
 */
const score = (kra: string) => page.getByRole('textbox', { name: new RegExp(`^${kra} Points`) })
const grade = () => page.getByRole('combobox', { name: 'Grade' })
const submit = () => tap(sheet('Close Role'), 'Submit')
/** Submits, and answers the question that names what brings no points. */
async function submitWithout(names: string, reply = 'Close Role') {
  await submit()
  await expect.element(sheet('Close the role?')).toHaveTextContent(`No points for ${names}.`)
  await answer('Close the role?', reply)
}
/**
 * The sheet goes away only once the save has gone through, so this also waits for the requests.
 */
const closed = () => expect.element(sheet('Close Role')).not.toBeInTheDocument()

test('roles are closed by the RepA and reviewed by the RevA, and lead to an annual grade', async () => {
  const suite = await openAppraisal('M1001', team, 'Close roles')
  await sees('Discretionary score of 20/20')
  await onCard(compliance, 'Close Role')
  // Nothing is entered yet, so the form's check must stop the submission before the question about
  // missing points.
  await submit()
  await marks('Please enter a score for every KRA.')
  const scores = {
    'Deposit growth': '24',
    'Retail advances': '18',
    'Audit compliance': '12',
    'Complaints resolved': '8',
  }
  for (const [kra, value] of Object.entries(scores)) await score(kra).fill(value)
  // One point above the ease KRA's weightage of 10: the field turns invalid while it is filled in,
  // and Submit then gives the reason.
  await score('Ease of banking').fill('11')
  await expect.element(score('Ease of banking')).toBeInvalid()
  await submit()
  await marks('KRA weightage can not be greater than 10')
  // Left empty from here on: an ease score may be missing, unlike the scores of the other KRAs.
  await score('Ease of banking').fill('')
  await choose('Leadership', '2.5')
  await choose('Initiative', '3')
  await expect
    .element(page.getByRole('status', { name: 'Discretionary total' }))
    .toHaveTextContent('5.5 of 20')
  // The server refuses this grade, and the field must fall back to empty rather than keep a choice
  // that cannot be saved.
  await choose('Grade', 'AAA')
  await told('The quota for the grade AAA is used up')
  await expect.element(grade()).toHaveValue('')
  await choose('Grade', 'A')
  await submit()
  await marks('Please enter remark.')
  // The ease part is the first request of a save, so none here proves that every failed check came
  // before any writing.
  expect(suite.asked('saveEaseKraScore')).toEqual([])
  expect(await barriers()).toEqual([])

  await fill('Remark', '100%')
  // 24, 18, 12 and 8 make 62; the empty ease score adds nothing.
  await expect.element(page.getByRole('status', { name: 'KRA total score' })).toHaveTextContent('62 of 100')
  await submitWithout('Ease of banking, Teamwork, Customer focus', 'Cancel')
  expect(suite.asked('saveEaseKraScore')).toEqual([])
  // Fails the second of the three parts once. The part that closes the role must then not have
  // been sent, and submitting again must get through with the entries still in place.
  suite.trouble('saveDiscretionaryKraScore', { reply: { code: 0 } })
  await submitWithout('Ease of banking, Teamwork, Customer focus')
  await told('Error while submitting data')
  expect(suite.asked('saveRoleCloserKraScore')).toEqual([])
  await submitWithout('Ease of banking, Teamwork, Customer focus')
  await expect.element(buttonIn(card(compliance), 'View')).toBeVisible()
  const whose = {
    assessmentyearId: 2026,
    employeeCode: 'E1001',
    respondentType: 'REPA',
    roleAtrributeUnitId: 503,
  }
  // The empty ease score goes out as -1 under the KRA's own id.
  expect(suite.last('saveEaseKraScore')).toEqual({ ...whose, kraRequestId: '90', scoreValue: -1 })
  // Teamwork and Customer focus were left open and must not appear in the list.
  expect(suite.last('saveDiscretionaryKraScore')).toMatchObject({
    ...whose,
    discretionaryKraScore: [
      { parameterCode: 'LEAD', parameterDescription: 'LEAD', decretinaryValue: '2.5' },
      { parameterCode: 'INIT', parameterDescription: 'INIT', decretinaryValue: '3' },
    ],
  })

  await expect.element(buttonIn(card(relations), 'View')).toBeVisible()
  // A role with a monthly table instead of KRAs to score, and therefore without a grade.
  await onCard(branch, 'Close Role')
  await expect
    .element(page.getByRole('table'))
    .toHaveTextContent(inOrder('Apr', 'Mar', 'Deposit growth', 'Rs crore'))
  expect(grade().elements()).toEqual([])
  await score('Ease of banking').fill('')
  // A fraction within the weightage is still refused, as the score has to be a whole number.
  await userEvent.type(score('Ease of banking'), '8.25')
  await submit()
  await marks('Please enter a whole number')
  await score('Ease of banking').fill('9')
  await fill('Remark', 'A steady year')
  // The ease KRA now has its 9 points, so the question names just the four discretionary
  // parameters.
  await submitWithout('Leadership, Teamwork, Customer focus, Initiative')
  await closed()

  // The same suite is handed on, so the RevA sees the closures that were just saved.
  await openAppraisal('H1001', 'cdsRevaRolesLayout', undefined, suite)
  await expect.element(card('Sanjay Kulkarni')).toHaveTextContent(/RepA Id\s*M1001.*Total Pending\s*4/)
  expect(await barriers()).toEqual([])
  await onCard('Sanjay Kulkarni', 'View')
  await expect
    .element(card(compliance))
    .toHaveTextContent(/KRA scores\s*62\s*Discretionary scores\s*5.5\s*Awarded Grade\s*A\s*Remark\s*100%/)
  await onCard(branch, 'Approve')
  await expect
    .element(sheet('Role closure'))
    .toHaveTextContent(inOrder('Priya Nair', 'Branch Manager', 'Ease of banking', '9', 'Discretionary total'))
  await answer('Role closure', 'Approve')
  await expect.element(card(branch)).toHaveTextContent('Approved')
  // The RevA can close the role anew instead of approving it, and starts from the RepA's scores.
  // The ease score saved as -1 must come back as an empty field.
  await onCard(compliance, 'Close Role')
  await expect.element(score('Deposit growth')).toHaveValue('24')
  await expect.element(score('Ease of banking')).toHaveValue('')
  // Raising 24 to 29 lifts the KRA total from 62 to 67, which the card shows below.
  await score('Deposit growth').fill('29')
  await choose('Grade', 'AA')
  await fill('Remark', 'Better than scored')
  await submitWithout('Ease of banking, Teamwork, Customer focus')
  await expect
    .element(card(compliance))
    .toHaveTextContent(
      /Closed by REVA.*KRA scores\s*67.*Awarded Grade\s*AA\s*Remark\s*Better than scored\s*Approve/,
    )
  expect(suite.last('saveRoleCloserKraScore').kraScores[0]).toEqual({ kraRequestId: '1', scoreValue: '29' })
  // Going back must lead to the RevA's list of RepAs. One approval and one new closure have
  // brought the pending count from 4 to 2.
  backButtonHandler()
  await expect.element(card('Sanjay Kulkarni')).toHaveTextContent(/Total Pending\s*2/)

  // The employee's annual grade follows the RevA's AA, not the RepA's A.
  await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'Annual grade', suite)
  await expect.element(region('My Annual Grade')).toHaveTextContent(/Grade AA$/)
  await expect.element(page.getByText('Compliance Officer')).toBeVisible()

  await openAppraisal('M1001', team, 'Close roles', suite)
  await onCard(compliance, 'View')
  await expect.element(sheet('Role closure')).toHaveTextContent(/Duration.*Deposit growth.*29.*Grade\s*AA/)
})

test('a grade typed in two keys stands, though the first alone would be refused, and the remark is whole', async () => {
  const suite = await openAppraisal('M1001', team, 'Close roles')
  await onCard(compliance, 'Close Role')
  await expect.element(grade()).toBeVisible()
  // Holds the answers to the grade check back until refuse is called, so that they arrive late.
  const refuse = suite.hold('gradingValidation')
  ;(grade().element() as HTMLElement).focus()
  // The Tab moves on to the remark, so the answers come in the middle of its text. They must
  // neither clear the grade nor swallow what is typed next.
  await userEvent.keyboard('AA{Tab}Best of ')
  refuse()
  await untilCalm(suite)
  await userEvent.keyboard('the branch')
  await expect.element(grade()).toHaveValue('AA')
  await expect.element(page.getByRole('textbox', { name: 'Remark' })).toHaveValue('Best of the branch')
})

test('a budgetary role shows its months, and full marks are refused beyond half of the team', async () => {
  const suite = await openAppraisal('M1001', team, 'Close roles')
  // Gives the other holders' roles a closure with full marks, 4 times 5, so that one more would
  // exceed the share allowed.
  for (const role of rolesOf(suite.company('AMBRA')))
    if (role.holder.code !== 'E1001') {
      role.closure = 'closed'
      role.scores.REPA.discretionary = { LEAD: 5, TEAM: 5, CUST: 5, INIT: 5 }
    }
  await onCard(branch, 'Close Role')
  await expect.element(page.getByRole('table')).toBeVisible()
  // The request says "false" for a budgetary role, and the months are shown all the same.
  expect(suite.last('getMeasurableAndNonMeasurableKRA')).toMatchObject({ IsMeasurable: 'false' })
  for (const parameter of ['Leadership', 'Teamwork', 'Customer focus', 'Initiative'])
    await choose(parameter, '5')
  await fill('Remark', 'The best')
  // Just the ease score is missing; the refusal comes from the server after the question is
  // answered.
  await submitWithout('Ease of banking')
  await told('only half of the budgetary and measurable roles')
})

test('a closure waits for all that takes a score, and last year can only be read', async () => {
  const suite = await openAppraisal('M1001', team, 'Close roles')
  // Code 0 is an error for the KRAs. This role takes a grade, so Submit must stay disabled until
  // the retry brings them.
  suite.trouble('getMeasurableAndNonMeasurableKRA', { reply: { code: 0 } })
  await onCard('Vikram Shetty, Compliance Officer', 'Reclose Role')
  await expect.element(page.getByText('Error while fetching kra data')).toBeVisible()
  await expect.element(button('Submit')).toBeDisabled()
  await button('Retry').click()
  await expect.element(grade()).toHaveValue('B')
  await fill('Remark', 'Checked again')
  // The other scores are stored from the earlier closure, so the question names the ease KRA
  // alone.
  await submitWithout('Ease of banking')
  await closed()

  await lastYear()
  await onCard(relations, 'View')
  // Reading shows a dash for a parameter without points and offers no field to type in.
  await expect.element(sheet('Role closure')).toHaveTextContent(/Ease of banking.*Leadership\s*-/)
  expect(sheet('Role closure').getByRole('textbox').elements()).toEqual([])
})

test('a measurable role is closed although the server has no months, no ease KRA and no discretionary parameters for it', async () => {
  const suite = await openAppraisal('M1001', team, 'Close roles')
  // Three ways of getting nothing: the missing months do not matter for a measurable role, the
  // refused parameters count as none, but a status 500 for the ease KRA says nothing about whether
  // there is one and so blocks Submit.
  suite.trouble('getMeasurableAndNonMeasurableKRA', { refuse: 'Nothing is evaluated yet' })
  suite.trouble('getAssignedEaseKRA', { status: 500 })
  suite.trouble('getDiscretionaryKRA', { refuse: 'No data found' })
  await onCard(branch, 'Close Role')
  await fill('Remark', 'Too short to judge')
  // The months stand above the ease KRA and have a Retry too, so the second button is the one for
  // the ease KRA.
  await expect.element(button('Retry').nth(1)).toBeVisible()
  await expect.element(button('Submit')).toBeDisabled()

  // A refusal with a reason unlocks Submit but is named in the question, since points may be lost
  // by closing now.
  suite.trouble('getAssignedEaseKRA', { refuse: 'The index is being revised.' })
  await button('Retry').nth(1).click()
  await submitWithout('Ease KRA', 'Cancel')
  // This refusal merely says that there is no ease KRA, so the role closes without a question.
  suite.trouble('getAssignedEaseKRA', { refuse: 'No Record found' })
  await button('Retry').nth(1).click()
  await submit()
  await closed()
  expect(suite.last('saveEaseKraScore')).toMatchObject({ kraRequestId: '', scoreValue: -1 })
})

// An ease score of -1 stands for none and must not lower the sum, so 62 stays 62. With neither
// score the result is undefined rather than 0.
test.each([
  [62, 8, 70],
  [62, 0, 62],
  [62, -1, 62],
  [70.1, 8.2, 78.3],
  [undefined, undefined, undefined],
])('a KRA score of %s and an ease score of %s show as %s', (repaNormalKraScore, repaEaseScore, shown) => {
  expect(repaKraScore({ repaNormalKraScore, repaEaseScore } as ReviewedRole)).toBe(shown)
})

// The user's weightage of 5 is the limit where it is set, so 6 is too high. At 0 the default of 10
// holds, and with no weightage there is no limit, so 60 passes.
test.each([
  ['ease', 10, 0, 6, false],
  ['ease', 10, 0, 11, true],
  ['kra4', 10, 5, 6, true],
  ['kra4', 10, 0, 6, false],
  ['kra4', undefined, undefined, 60, false],
])(
  '%s with the weightages %s and %s, scored %s: too high is %s',
  (name, defaultWeightage, userWeightage, score, isAbove) => {
    const kra = { defaultWeightage, userWeightage } as ScoredKra
    expect(isAboveWeightage({ name, kra, score: String(score) })).toBe(isAbove)
  },
)
