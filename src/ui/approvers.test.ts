/*
 * Puts the choice of approvers into a small form above the running app and works it as a user
 * would, while the answers to `getApproverListForSelection` are made to fail, refuse or differ.
 * What the form would send is read from `insertApproverSelectionData`. The last test needs no form
 * and looks at the list as it is read.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { html, state, View } from '#frame/view'
import { openApp } from '#tests/openApp'
import { marks } from '#tests/taps'
import { Approvers } from './approvers'
import { type ApproverQuestion, getApproverListForSelection } from './approvers.server'

class Form extends View {
  @state() kind: ApproverQuestion = { module: 'LMS', subModule: '11' }
  /**
   * The function reads `kind` when it is called, so a kind assigned later is the one asked for.
   */
  approvers = new Approvers(this, () => this.kind)

  override render() {
    return html`${this.approvers.show()}`
  }
}
// Has to come before `new Form()`: an element that is not registered can't be constructed.
customElements.define('form-with-approvers', Form)

/** Above the home page, which grows as its end comes into sight. */
function showForm() {
  const form = new Form()
  document.body.prepend(form)
  onTestFinished(() => form.remove())
  return form
}

test('sends only the levels that were chosen, and forgets them for another kind of request', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('getApproverListForSelection', { status: 500 }),
  })
  const form = showForm()

  await page.getByRole('button', { name: 'Retry' }).click()
  // Nobody is chosen yet, so the levels stand at "NA" and are left out, and the body keeps just
  // its own field.
  expect(form.approvers.insertApproverSelectionData({ days: 1 })).toEqual({ days: 1 })

  await page.getByLabelText('2nd approver').selectOptions('Deepa Menon')
  // The second argument replaces the name before the number, and the value sent is the approver's
  // code, not the name in the list.
  expect(form.approvers.insertApproverSelectionData({}, 'ApproverLevel')).toEqual({ ApproverLevel2: 'H1001' })

  // The change from "11" to "WFH" resets the form before the new list is asked for, so H1001 must
  // not turn up in the next body.
  form.kind = { module: 'TNA', subModule: 'WFH' }
  await expect.element(page.getByLabelText('Approver')).toHaveValue('NA')
  expect(form.approvers.insertApproverSelectionData({})).toEqual({})
  expect(suite.last('getApproverListForSelection')).toEqual({ module: 'TNA', subModule: 'WFH' })
})

test('a refusal is told with its reason, and can be tried again', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite => suite.trouble('getApproverListForSelection', { refuse: 'The list is being updated.' }),
  })
  showForm()
  await marks('The list is being updated.')
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect.element(page.getByLabelText('2nd approver')).toBeVisible()
})

test('asks for them again by itself once there is a network', async () => {
  const { online } = await openApp({ as: 'E1001' })
  // The network goes once the app is open but before the form asks, so that only the approvers
  // fail to load.
  online(false)
  showForm()
  await marks('The approvers did not load')
  online(true)
  await expect.element(page.getByLabelText('2nd approver')).toBeVisible()
})

test('two approvers of the same name can be told apart', async () => {
  const others = ['Deepa Menon', 'Imran Sheikh', 'Imran Sheikh'].map((name, index) => ({
    value: `K-${index}`,
    name,
  }))
  await openApp({
    as: 'E1001',
    prepare: suite => suite.alter('getApproverListForSelection', () => [{ level: 1, approvers: others }]),
  })
  const [level] = await getApproverListForSelection({ module: 'LMS', subModule: '11' })
  // Only a name that occurs more than once gets its value in brackets; the first one is counted
  // once and stays plain.
  const names = ['Deepa Menon', 'Imran Sheikh (K-1)', 'Imran Sheikh (K-2)']
  expect(level!.approvers.map(({ name }) => name)).toEqual(names)
})
