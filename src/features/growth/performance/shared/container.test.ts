import { expect, test } from 'vitest'
import { answer, fromPanels, tap } from '#tests/goalWalks'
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
])('a step that %s has ended without a clear answer is offered no more', async (key, open, name, yes) => {
  const { suite } = await open()
  suite.trouble(key, { isLost: true })
  await tap(name)
  await answer(yes)
  await told(/check whether it has arrived/, 'Ok')
  await expect.element(button(name)).not.toBeInTheDocument()
  expect(suite.asked(key)).toHaveLength(1)
})
