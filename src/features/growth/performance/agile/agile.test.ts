/*
 * Walks through the agile page in a browser against a simulated server, the suite, which can
 * refuse, lose or hold back answers. Handing the same suite to a second openApp keeps its data, so
 * one test can follow a post from its writer to a colleague and back. The cases cover the post's
 * life, a lost answer, a deletion during a reload, drafts on two competencies and the policies
 * under which posting is closed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { answer } from '#tests/goalWalks'
import { openApp } from '#tests/openApp'
import { card, marks, sees } from '#tests/taps'

/**
 * The tests write on this competency; it starts with one post, which the counts below build on.
 */
const competency = page.getByRole('group', { name: 'Accountability' })
const send = () => competency.getByRole('button', { name: /^Post/ }).click()

/**
 * Does not wait for the answer, so each test has to await the outcome it expects.
 */
async function write(text: string) {
  await competency.getByLabelText('Write a post').fill(text)
  await send()
}

test('an employee posts, a colleague reacts, she sees who and deletes the post', async () => {
  const text = 'Closed all audit points'
  const { suite } = await openApp({ as: 'E1001', route: 'myPMSAgile' })
  // Blanks alone count as an empty post and are stopped before sending.
  await write('  ')
  await marks('Please enter text in your post first.')
  await write(` ${text} `)
  await expect.element(competency).toHaveTextContent('2 Posts')
  // The spaces around the text arrive unchanged: trimming serves the check for emptiness and does
  // not alter what is sent.
  expect(suite.last('addAgileComment')).toMatchObject({
    Comments: ` ${text} `,
    EmployeeId: 1001,
    tblCompetencyMasterID: expect.any(Number),
  })

  // The colleague signs in on the same suite and therefore finds the post just written.
  await openApp({ as: 'E1002', suite, route: 'myPMSAgile' })
  await page.getByRole('tab', { name: 'Colleagues' }).click()
  await expect.element(page.getByRole('article').first()).toHaveTextContent(text)
  await card(text).getByRole('button', { name: 'Clap' }).click()
  await expect
    .element(card(text).getByRole('button', { name: 'Clap' }))
    .toHaveAttribute('aria-pressed', 'true')

  await openApp({ as: 'E1001', suite, route: 'myPMSAgile' })
  await card(text).getByRole('button', { name: '1 reaction' }).click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Rahul Desai\s*Clap/)
  await answer('Close')
  // A reply with Code 0 is a failure although the request itself went through. It holds for one
  // request, so the second deletion below succeeds.
  suite.trouble('pmsDeleteAgilePost', { reply: [{ Code: 0 }] })
  await card(text).getByRole('button', { name: 'Delete post' }).click()
  await answer('Delete')
  await sees('Error in deletion of post. Please try again.')
  await card(text).getByRole('button', { name: 'Delete post' }).click()
  await answer('Delete')
  // The word boundary keeps "1 Posts" from matching, so the count has to be in the singular.
  await expect.element(competency).toHaveTextContent(/1 Post\b/)
})

test('a post whose answer got lost is there once', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'myPMSAgile' })
  // The answer is lost on the way, yet the count must go from 1 to 2 and not to 3, and the draft
  // must be emptied as after a clear success.
  suite.trouble('addAgileComment', { isLost: true })
  await write('Closed all audit points')
  await expect.element(competency).toHaveTextContent('2 Posts')
  await expect.element(competency.getByLabelText('Write a post')).toHaveValue('')
})

test('a post that is deleted while the page asks anew stays away', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'myPMSAgile' })
  await expect.element(competency).toHaveTextContent(/1 Post\b/)
  // Holds back the reload's answer so that the deletion overtakes it.
  const release = suite.hold('getMyAgileCompetency')
  await comeBack(suite)
  await competency.getByRole('button', { name: 'Delete post' }).click()
  await answer('Delete')
  await expect.element(competency).toHaveTextContent('0 Posts')
  // The late answer arrives after the deletion; the count must stay at 0 once everything has
  // settled.
  release()
  await untilCalm(suite)
  await expect.element(competency).toHaveTextContent('0 Posts')
})

test('a post that is sent leaves the one on another competency unsent', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'myPMSAgile' })
  const other = page.getByRole('group', { name: 'Teamwork' })
  await other.getByText('Teamwork').click()
  await other.getByLabelText('Write a post').fill('Helped out at the looms')
  await write('Closed all audit points')
  await expect.poll(() => suite.asked('addAgileComment')).toHaveLength(1)
  // The sent draft is empty, while the text under Teamwork is still unsent and makes leaving the
  // page ask first.
  await expect.element(competency.getByLabelText('Write a post')).toHaveValue('')
  navigate('home')
  await answer('Keep')
  // A refused post must keep its text, which the second question on leaving proves.
  suite.trouble('addAgileComment', { refuse: 'Not now' })
  await other.getByRole('button', { name: /^Post/ }).click()
  await sees(/Not now/)
  navigate('home')
  await answer('Keep')
  await other.getByRole('button', { name: /^Post/ }).click()
  await expect.element(other.getByLabelText('Write a post')).toHaveValue('')
  // With both drafts sent nothing is left to lose, so this time the page changes without a
  // question.
  navigate('home')
  await expect.poll(() => location.hash).toBe('#home')
})

// One policy has already closed and the other has not begun; each gives its own message.
test.each([
  ['Appraisal 2025-2026', 'AGILE process date closed.'],
  ['Appraisal 2027-2028', 'AGILE process not started yet.'],
])('nothing is posted under %s', async (policy, message) => {
  const { suite } = await openApp({ as: 'E1001', route: 'newPMSDashboard' })
  await page.getByLabelText('Appraisal policy').selectOptions(policy)
  await page.getByText('Agile posts').click()
  await write('Too late or too early')
  await sees(message)
  // The refusal comes from the page itself, before any request is made.
  expect(suite.asked('addAgileComment')).toEqual([])
})
