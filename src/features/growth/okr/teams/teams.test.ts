/*
 * Walks through the team pages in a browser as users with different rights, against a suite that
 * answers for the server. The helpers do the taps that several tests share, and each of them
 * expects the page that the step before it left open. Checks that something is absent come after a
 * wait for the page's content, since they look once and don't retry.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { answer, pick } from '#tests/awardWalks'
import { untilCalm } from '#tests/calm'
import { choose, fillOkr, isAt, isTold, openOkrs, quickAction } from '#tests/okrWalks'
import { button, card, field, sees, tab } from '#tests/taps'

/**
 * A row's name starts with the team or person and goes on with role or code, hence the anchor and
 * the space after the name. The name becomes part of a pattern, so special characters in it would
 * need escaping.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name} `) })

/**
 * Doesn't wait for the outcome, so it serves for an addition that succeeds and for one that is
 * refused.
 */
async function addMember(name: string) {
  await button('Add members').click()
  await pick('Employee', name)
  await choose('Role', 'Member')
  await button('Add').click()
}

/**
 * Ends by opening the new team, so its callers go on from the page of members.
 */
async function createTeam(name: string, leader?: string) {
  await quickAction('My Teams')
  await isAt('okrMyTeamsLayout')
  await button('Add Team').click()
  await field('Team name').fill(name)
  if (leader) await pick('Team leader (optional)', leader)
  await button('Create team').click()
  await row(name).click()
}

test('a new leader has the team, adds members and sets its objectives', async () => {
  const { suite } = await openOkrs('H1001')
  await createTeam('Quality circle')
  await addMember('Anita Joseph')
  await row('Anita Joseph').click()
  await choose('Role', 'Leader')
  await answer('Change role')
  // Only a list loaded again after the popup can show the new role.
  await expect.element(row('Anita Joseph')).toHaveTextContent('Leader')
  await button('Back').click()
  await isAt('okrMyTeamsLayout')

  // Handing on the same `suite` keeps the team and role made above for the second user.
  await openOkrs('E1003', { suite })
  await quickAction('Create objective')
  await choose('OKR type', 'Team')
  await pick('Team', 'Quality circle')
  await fillOkr('No returns', '2026-10-01', '2026-12-31')
  await button('Save').click()
  await tab('Team').click()
  await expect.element(card('No returns')).toHaveTextContent('Quality circle')
  await quickAction('My Teams')
  await row('Quality circle').click()
  await addMember('Meera Pillai')
  await expect.element(row('Meera Pillai')).toBeVisible()
  // Repeated on purpose: the second addition of the same person must be refused with a message.
  await addMember('Meera Pillai')
  await isTold('Meera Pillai is in this team already.')
})

test('whoever manages only the objectives creates a team, but adds nobody', async () => {
  await openOkrs('M1001')
  await createTeam('Night shift', 'Rahul Desai')
  // Waiting for the leader's row shows that the list has loaded, so the check for missing buttons
  // below means something.
  await expect.element(page.getByRole('main')).toHaveTextContent(/Rahul Desai\s*E1002\s*Leader/)
  // The member's name is in the pattern because a row is a button only for those who may change
  // roles.
  expect(button(/Add members|Quick Actions|Rahul Desai/).elements()).toEqual([])
  // Goes to the form by its address, past the hidden button; the page must turn the user away by
  // itself.
  navigate('addTeamMember')
  await isAt('okrDashboard')
})

test('somebody in no team is told who can change that', async () => {
  await openOkrs('E1012', {
    route: 'okrMyTeamsLayout',
    prepare: suite => declarationsOf(suite.company('DEMO')).set('E1012', { Answer: 'no', FamilyMembers: [] }),
  })
  await sees('Currently you are not part of any team.')
  await sees(
    "You don't have access to create team although someone who have access can add you to their team.",
  )
  expect(button(/Add Team|Quick Actions/).elements()).toEqual([])
})

test('the add buttons come with the lists above them, and stay where they are', async () => {
  const { suite } = await openOkrs('H1001')
  await createTeam('Quality circle')
  await expect.element(button('Add members')).toBeVisible()
  // The members' page can be opened by its address because `createTeam` has left the team in
  // `sessionVars`.
  for (const [key, address, name] of [
    ['okrModuleMyTeams', 'okrMyTeamsLayout', 'Add Team'],
    ['okrModuleTeamMemByTeam', 'okrTeamMembers', 'Add members'],
  ] as const) {
    // The reply is held before navigating, so that the page is drawn while its list is still on
    // the way.
    const release = suite.hold(key)
    navigate(address)
    await untilCalm(suite)
    // Checked once all is calm but the held reply: a button here would later be moved by the rows.
    expect(button(name).query()).toBeNull()
    release()
    await expect.element(button(name)).toBeVisible()
  }
})
