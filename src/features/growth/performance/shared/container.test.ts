/*
 * Walks through approval, return and evaluation of goal sheets in the browser, for the cases where
 * the server's state and the page differ. Either the answer to a decision gets lost, or the goals
 * change after the page has read them. The tests alter the replies of the suite's server, and then
 * count which decisions were asked of it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { answer, fromPanels, goalRow, tap } from '#tests/goalWalks'
import { openSheet } from '#tests/sheetWalks'
import { button, told } from '#tests/taps'

const toApprove = () => openSheet('M1001', 'Annual appraisal', 'Goal approval', 'Rahul Desai')

/**
 * The submit button is reached only after going on twice.
 */
async function toEvaluate() {
  const app = await fromPanels('H1001', 'Goal evaluation', 'Vikram Shetty')
  await tap('Next')
  await tap('Next')
  return app
}

// A lost answer must not leave the step open: the button has to go, and the decision may be sent
// only once.
test.each([
  ['pmsV3ApproveGoals', toApprove, 'Approve all', 'Approve'],
  ['submitGoalsEvaluation', toEvaluate, 'Submit', 'Submit'],
])('a step that %s ends without an answer is done', async (key, open, name, yes) => {
  const { suite } = await open()
  // Only the evaluation has this choice to make before it is submitted.
  if (open === toEvaluate) await page.getByLabelText('No').click()
  suite.trouble(key, { isLost: true })
  await tap(name)
  await answer(yes)
  if (key === 'submitGoalsEvaluation') await told('Evaluation submitted successfully')
  await expect.element(button(name)).not.toBeInTheDocument()
  expect(suite.asked(key)).toHaveLength(1)
})

const another = 'Another goal than before'

const onPanels = () => fromPanels('M1001', 'Goal approval', 'Rahul Desai')
const inMatrix = () => openSheet('M1001', 'Project matrix', 'Goal approval', 'Rahul Desai')

// Each row pairs a way to open a sheet with the call that reads its goals and the call that
// approves them.
test.each([
  ['pmsGetGoalsDetails', onPanels, 'approveGoals', 'Cut shift changeover time'],
  ['getMatrixGoals', inMatrix, 'submitApprovalPhase', 'Ship orders on time'],
  ['pmsV3getGoalListPerPerspective', toApprove, 'pmsV3ApproveGoals', 'Shorten changeovers'],
])(
  'goals that %s tells otherwise by now are shown before they are approved',
  async (read, open, decision, goal) => {
    const { suite } = await open()
    // The old goal must be on the page before the reply is altered; otherwise the page would load
    // the new one and see no change.
    await expect.element(goalRow(goal)).toBeVisible()
    suite.alter(read, reply => JSON.parse(JSON.stringify(reply).replaceAll(goal, another)))
    await tap('Approve all')
    await answer('Approve')
    await told('It has changed since you opened it.')
    await expect.element(goalRow(another)).toBeVisible()
    // The first try only shows the change. The second, made with the new goal in view, goes
    // through.
    expect(suite.asked(decision)).toHaveLength(0)
    await tap('Approve all')
    await answer('Approve')
    await expect.poll(() => suite.asked(decision)).toHaveLength(1)
  },
)

test('a comment that comes meanwhile does not hold up an approval', async () => {
  const { suite } = await toApprove()
  await expect.element(goalRow('Shorten changeovers')).toBeVisible()
  // With one group in the pattern, `$19` means group 1 followed by a 9, so a count of 2 becomes 9.
  suite.alter('pmsV3getGoalListPerPerspective', reply =>
    JSON.parse(JSON.stringify(reply).replace(/("CommentCount":)\d+/g, '$19')),
  )
  await tap('Approve all')
  await answer('Approve')
  await expect.poll(() => suite.asked('pmsV3ApproveGoals')).toHaveLength(1)
})

test.each([
  ['pmsGetGoalsDetails', 'Return: Run a 5S drive', 'Return', 'pmsRejectGoal', onPanels],
  ['pmsGetGoalsDetails', 'Send all back', 'Send back', 'pmsSendBackAllGoals', onPanels],
  ['getMatrixGoals', 'Return: Ship orders on time', 'Return', 'submitApprovalPhase', inMatrix],
  ['getMatrixGoals', 'Return all', 'Send back', 'submitApprovalPhase', inMatrix],
  ['pmsV3getGoalListPerPerspective', 'Return: Ship orders on time', 'Return', 'pmsV3RejectGoals', toApprove],
  ['pmsV3getGoalListPerPerspective', 'Return all', 'Send back', 'pmsV3RejectGoals', toApprove],
  ['getEvaluationGoalsData', 'Send back', 'Send back', 'submitGoalsEvaluation', toEvaluate],
])(
  'what %s tells otherwise by now is shown before it is sent back: %s',
  async (read, name, yes, key, open) => {
    const { suite } = await open()
    const remark = page.getByLabelText('Remark')
    // The second call types nothing and still expects the remark, which proves that it outlives
    // the refused try.
    const sendBack = async (typed?: string) => {
      await tap(name)
      if (typed) await remark.fill(typed)
      await expect.element(remark).toHaveValue('Aim higher')
      await answer(yes)
    }
    await expect.element(button(name)).toBeEnabled()
    // Each weight or score that is not zero becomes 7, so 20 turns into 7 while 0 stays.
    suite.alter(read, reply =>
      JSON.parse(JSON.stringify(reply).replace(/("(?:GoalWeightage|weightage|Score)":)[1-9]\d*/g, '$17')),
    )
    await sendBack('Aim higher')
    await told('It has changed since you opened it.')
    expect(suite.asked(key)).toHaveLength(0)
    await sendBack()
    await expect.poll(() => suite.asked(key)).toHaveLength(1)
  },
)
