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
])('a step that %s ends without an answer is done', async (key, open, name, yes) => {
  const { suite } = await open()
  suite.trouble(key, { isLost: true })
  await tap(name)
  await answer(yes)
  if (key === 'submitGoalsEvaluation') await told('Evaluation submitted successfully')
  await expect.element(button(name)).not.toBeInTheDocument()
  expect(suite.asked(key)).toHaveLength(1)
})
