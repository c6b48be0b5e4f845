import { expect, test } from 'vitest'
import { answer, fromPanels, goalRow, tap } from '#tests/goalWalks'
import { openSheet } from '#tests/sheetWalks'
import { button, told } from '#tests/taps'

const toApprove = () => openSheet('M1001', 'Annual appraisal', 'Goal approval', 'Rahul Desai')

async function toEvaluate() {
  const app = await fromPanels('H1001', 'Goal evaluation', 'Vikram Shetty')
  await tap('Next')
  await tap('Next')
  return app
}

test.each([
  ['pmsV3ApproveGoals', toApprove, 'Approve all', 'Approve'],
  ['submitGoalsEvaluation', toEvaluate, 'Submit', 'Submit'],
])('a step that %s ends without an answer is done', async (key, open, name, yes) => {
  const { suite } = await open()
  suite.trouble(key, { isLost: true })
  await tap(name)
  await answer(yes)
  if (key === 'submitGoalsEvaluation') await told('Evaluation submitted successfully')
  await expect.element(button(name)).not.toBeInTheDocument()
  expect(suite.asked(key)).toHaveLength(1)
})

const another = 'Another goal than before'

test.each([
  [
    'pmsGetGoalsDetails',
    () => fromPanels('M1001', 'Goal approval', 'Rahul Desai'),
    'approveGoals',
    'Cut shift changeover time',
  ],
  [
    'getMatrixGoals',
    () => openSheet('M1001', 'Project matrix', 'Goal approval', 'Rahul Desai'),
    'submitApprovalPhase',
    'Ship orders on time',
  ],
  ['pmsV3getGoalListPerPerspective', toApprove, 'pmsV3ApproveGoals', 'Shorten changeovers'],
])(
  'goals that %s tells otherwise by now are shown before they are approved',
  async (read, open, decision, goal) => {
    const { suite } = await open()
    await expect.element(goalRow(goal)).toBeVisible()
    suite.alter(read, reply => JSON.parse(JSON.stringify(reply).replaceAll(goal, another)))
    await tap('Approve all')
    await answer('Approve')
    await told('It has changed since you opened it.')
    await expect.element(goalRow(another)).toBeVisible()
    expect(suite.asked(decision)).toHaveLength(0)
    await tap('Approve all')
    await answer('Approve')
    await expect.poll(() => suite.asked(decision)).toHaveLength(1)
  },
)
