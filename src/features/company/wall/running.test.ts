/*
 * Walks through the running of the wall in a real browser: categories, groups, approvals and
 * settings, each as the employee whose code opens the app. The suite holds the company's data and
 * the requests it received, so a test can check the page, the last request and the stored result.
 * Passing the same suite to a later opening carries the data over to another person. Where a test
 * asserts that something is absent, it mostly waits first for something that must be present.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { wallOf } from '#suite/company/wall/samples'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, sees, told } from '#tests/taps'
import { choose, dialog, narrowTo, openWall, pick, picture, postCard, startPost } from '#tests/wallWalks'

/**
 * The tab's name goes on after the word, with the number of posts that wait, so only its beginning
 * is matched.
 */
const approvals = page.getByRole('tab', { name: /^Approvals/ })

test('adds and deletes a category; one without a name, or in use, is refused', async () => {
  await openWall('H1001')
  const popup = dialog('Categories')
  await button('Categories').click()
  // The field is still empty here, so this tap must bring the refusal.
  await button('Add', popup).click()
  await told('Please enter the name of the category.')
  await popup.getByLabelText('New category').fill('music')
  await button('Add', popup).click()
  // The new category can be chosen in the filter at once and has no posts yet.
  await narrowTo({ Category: 'music' })
  await expect.element(page.getByText('No posts here')).toBeVisible()

  await button('Categories').click()
  await button('Delete Safety').click()
  await button('Delete').click()
  // Safety is refused only after the deletion has been confirmed.
  await told('This category is in use.')
  await button('Delete music').click()
  await button('Delete').click()
  await expect.element(button('Delete music')).not.toBeInTheDocument()
  await button('Close', popup).click()
  await expect.element(button('Filters')).toBeVisible()
  // The wall was narrowed to music when that category was deleted; the posts must come back and
  // not stay hidden behind a filter that is gone.
  await expect.element(postCard('canteen garden')).toBeVisible()
})

test('builds and changes a group, whose posts wait for its approver and reach only its members', async () => {
  const { suite } = await openWall('H1001')
  await button('Groups').click()
  await button('New group').click()
  await choose('Choose an icon', await picture('icon.png'))
  await page.getByLabelText('Group name').fill('Choir')
  await page.getByLabelText('Start date').fill('2026-12-26')
  await page.getByLabelText('End date').fill('2027-06-30')
  await pick('Select Attribute', 'Department')
  // The attribute Department is chosen but has no value yet, so nothing may be saved.
  await button('Save').click()
  await expect.element(page.getByText('Please choose a value for each attribute.')).toBeVisible()
  await pick('Department', 'Quality')
  // Three letters are too few for the search; the five of Priya below are enough.
  await page.getByRole('combobox', { name: 'Members' }).fill('Pri')
  await expect.element(page.getByText('Type at least 4 characters').last()).toBeVisible()
  await pick('Members', 'Priya', 'Priya Nair (E1001 Production)')
  await pick('Members', 'Rahul')
  await pick('Administrators', 'Deepa')
  await pick('Approvers', 'Sanjay')
  // The group is stored but the answer gets lost. The next step finds Choir in the list all the
  // same, so the save must not be taken for a failure.
  suite.trouble('socialWall/saveGroup', { isLost: true })
  await button('Save').click()

  await button('Edit Choir').click()
  // The first save adds the group with A; the one after the edit updates it with U.
  expect(suite.last('socialWall/saveGroup')).toMatchObject({ action: 'A', groupImgFlag: 'false' })
  await button('Remove Rahul Desai').click()
  await button('Save').click()
  // The button is back once the editor has closed, so the request that is read next is the second
  // save.
  await button('New group').click()
  // Rahul was removed, which leaves Priya's code alone among the members. The start date was not
  // touched and goes along unchanged.
  expect(suite.last('socialWall/saveGroup')).toMatchObject({
    action: 'U',
    groupImgFlag: 'true',
    startDate: '2026-12-26',
    members: 'E1001',
    admins: 'H1001',
    approvers: 'M1001',
  })
  // No picture was chosen in the second save, and the first one must survive it.
  expect(wallOf(suite.company('DEMO')).groups.at(-1)!.image).toContain('icon.png')
  // A new group starts blank, with neither the name nor the people of the one just edited.
  await expect.element(page.getByLabelText('Group name')).toHaveValue('')
  expect(button(/^Remove/).elements()).toEqual([])

  // Opens the wall as somebody and tells whether the group's post is there. The count of elements
  // doesn't wait, so a post that everybody sees must have appeared first; otherwise a wall still
  // loading would pass for one without the post.
  const seesIt = async (as: string) => {
    await openWall(as, { suite })
    await expect.element(postCard('canteen garden')).toBeInTheDocument()
    return postCard('We sing').elements().length > 0
  }
  await openWall('E1001', { suite })
  const editor = await startPost('We sing on Fridays')
  await pick('Who can read it', 'Choir')
  await button('Post', editor).click()
  await expect.element(page.getByText('Sent to the approver.')).toBeVisible()
  await page.getByRole('tab', { name: /^My posts/ }).click()
  await expect.element(postCard('We sing')).toHaveTextContent('Pending')
  // Before the approval the post is hidden from E1003, who does see it at the end.
  expect(await seesIt('E1003')).toBe(false)

  await openWall('M1001', { suite })
  // The new post is one of the 4 that wait; approving it leaves 3, with the water cooler still
  // among them.
  await expect.element(approvals).toHaveTextContent('4')
  await approvals.click()
  await button('Approve', postCard('We sing')).click()
  await expect.element(approvals).toHaveTextContent('3')
  await expect.element(postCard('water cooler')).toBeVisible()
  // With no filter set, each field is sent as an empty string and not left out.
  expect(suite.last('socialWall/getGroupApproverDetails')).toEqual({
    PostMaxDate: '',
    CategoryId: '',
    IsEvent: '',
    PostType: '',
    UserEmpCode: '',
  })
  // After the approval E1003 sees the post although the members sent above were E1001 alone, while
  // E1002 still doesn't.
  expect([await seesIt('E1003'), await seesIt('E1002')]).toEqual([true, false])
})

test('a changed group keeps the people whom the server does not name', async () => {
  const { suite } = await openWall('H1001')
  const group = wallOf(suite.company('DEMO')).groups[0]!
  // What the group holds before the edit is kept here to compare with after the save.
  const { attributes, members } = group
  // The list's answer is cut down to four fields, so the editor learns nothing of the attributes,
  // members and administrators.
  suite.alter('socialWall/searchGroupList', ({ groupName, startDate, endDate, approvers }) => ({
    groupName,
    startDate,
    endDate,
    approvers,
  }))
  await button('Groups').click()
  await button(`Edit ${group.name}`).click()
  await page.getByLabelText('End date').fill('2028-12-31')
  await pick('Administrators', 'Sanjay')
  await button('Save').click()
  await expect.element(button('New group')).toBeVisible()
  // What the editor never learned must not be saved as empty; only the administrators, who were
  // picked anew, change.
  expect([group.attributes, group.members]).toEqual([attributes, members])
  expect(group.admins.map(({ code }) => code)).toEqual(['M1001'])
})

test('what was changed in one group waits for that one once the phone has ended the app', async () => {
  const { suite } = await openWall('H1001', {
    prepare(suite) {
      const { groups } = wallOf(suite.company('DEMO'))
      // A copy of the first group under another id and name gives two groups that could be mixed
      // up.
      groups.push({ ...groups[0]!, id: 9, name: 'Chess' })
    },
  })
  const endDate = page.getByLabelText('End date')
  await button('Groups').click()
  await button('Edit Chess').click()
  await endDate.fill('2028-12-31')
  // The app ends before the change is saved.
  await startAgain({ as: 'H1001', route: 'socialWallLayout', suite })
  await button('Groups').click()
  // The tap on Groups leads straight back to Chess with its unsaved date.
  await expect.element(page.getByLabelText('Group name')).toHaveValue('Chess')
  await expect.element(endDate).toHaveValue('2028-12-31')
  await button('Save').click()
  await button('Edit Cricket club').click()
  // The kept change belonged to Chess alone, so the other group shows a date of its own.
  await expect.element(endDate).not.toHaveValue('2028-12-31')
})

test('deletes a group after asking', async () => {
  await openWall('H1001', {
    prepare(suite) {
      const { groups } = wallOf(suite.company('DEMO'))
      groups.push({ ...groups[0]!, id: 9, name: 'Chess' })
    },
  })
  // The wall is narrowed to the very group that is about to be deleted.
  await narrowTo({ Group: 'Chess' })
  await button('Groups').click()
  await button('Delete Chess').click()
  await button('Delete').click()
  await expect.element(button('Delete Chess')).not.toBeInTheDocument()
  await button('Close').click()
  // With the group gone its filter must go too, or this post would stay hidden.
  await expect.element(postCard('canteen garden')).toBeVisible()
})

test('the moderation page decides on several at once, and keeps its group when the status changes', async () => {
  const { suite } = await openWall('M1001')
  await approvals.click()
  await page.getByRole('link', { name: 'Moderation' }).click()
  await expect.element(page.getByLabelText('Show')).toBeVisible()
  await button('Production').click()
  // The bar for chosen rows comes with the first tick; its Select All then adds the other post,
  // which makes the two ids 101 and 102 below.
  await postCard('water cooler').getByRole('checkbox').click()
  const bar = page.getByRole('region', { name: 'Chosen rows' })
  await bar.getByLabelText('Select All').click()
  await button('Approve', bar).click()
  await expect.element(page.getByText('Nothing is waiting for your approval')).toBeVisible()
  // Both posts go in a single request.
  expect(suite.last('socialWall/decidePosts')).toEqual({ PostIDs: [101, 102], Status: 'Approved' })

  await page.getByLabelText('Show').selectOptions('Pending events')
  await button('Reject', postCard('First-aid course')).click()
  await button('Reject', dialog('Reject 1 post?')).click()
  await expect.element(postCard('First-aid course')).not.toBeInTheDocument()
  await page.getByLabelText('Show').selectOptions('Rejected events')
  await expect.element(postCard('First-aid course')).toHaveTextContent('Rejected')
  // The status changed twice since Production was chosen, and its id is still sent.
  expect(suite.last('socialWall/getGroupApproverDetails')).toEqual({
    GroupID: '1',
    IsEvent: 'true',
    status: 'Rejected',
  })
})

test('a post that its author has changed meanwhile is shown before it is approved', async () => {
  const { suite } = await openWall('M1001')
  await approvals.click()
  await postCard('water cooler').getByRole('checkbox').click()
  await postCard('First-aid course').getByRole('checkbox').click()
  const post = wallOf(suite.company('DEMO')).posts.find(({ content }) => content?.includes('water cooler'))!
  // The text changes on the server while the page still shows the old one and has it ticked.
  post.content = 'Buy my old scooter'
  await button('Approve', page.getByRole('region', { name: 'Chosen rows' })).click()
  await told('It has changed since you opened it.')
  // The approval was for a text that is no longer there, so the post has to go on waiting.
  expect(post.status).toBe('Pending')
  // The card now shows the new text, and a second tap approves what has been seen.
  await button('Approve', postCard('Buy my old scooter')).click()
  // The stored post changes some time after the tap, so its status is polled.
  await expect.poll(() => post.status).toBe('Approved')
})

test('posts and events whose approval got no answer wait no more, and the group hears of the event', async () => {
  const { suite } = await openWall('M1001')
  await approvals.click()
  await postCard('water cooler').getByRole('checkbox').click()
  await postCard('First-aid course').getByRole('checkbox').click()
  // The decision reaches the server but its answer doesn't come back; both cards must leave the
  // list nevertheless.
  suite.trouble('socialWall/decidePosts', { isLost: true })
  await button('Approve', page.getByRole('region', { name: 'Chosen rows' })).click()
  await expect.element(postCard('First-aid course')).not.toBeInTheDocument()
  await expect.element(postCard('water cooler')).not.toBeInTheDocument()

  await openApp({ as: 'E1001', route: 'notificationsHistoryList', suite })
  // A reader's notifications name the event, which shows that the lost answer didn't keep the news
  // from going out.
  await sees('First-aid course, ')
})

test('settings are saved only once read, and the wall follows them', async () => {
  const { suite } = await openApp({
    as: 'H1001',
    route: 'settings',
    // The first reading of the settings is refused; Retry below gets them.
    prepare: suite => suite.trouble('socialWall/getConfigDetails', { refuse: 'The wall is being moved.' }),
  })
  await button('Wall settings').click()
  await sees('The wall is being moved.')
  // Without the stored settings a save could overwrite them with blanks, so there is no button for
  // it.
  expect(button('Save').elements()).toEqual([])
  await button('Retry').click()
  // Each switch is tapped once from its stored state: videos and comments go off, badges go on, as
  // the request below shows.
  for (const name of ['Videos in posts', 'Comments', 'Badges as posts'])
    await page.getByRole('switch', { name }).click()
  // An empty number sets no limit and is sent as an empty string, not as 0.
  await page.getByLabelText('Spam reports that hide a post').fill('')
  await page.getByLabelText('Most posts of a person in a day').fill('1')
  await pick('Categories offered', 'Ideas')
  await pick('Post access', 'Manager')
  await button('Save').click()
  await expect.element(page.getByText('The settings have been saved.')).toBeVisible()
  // The whole set is sent, with the names chosen on the page turned into codes: Ideas into 5 and
  // Manager into 2.
  expect(suite.last('socialWall/saveConfigDetails')).toEqual({
    contentTypes: 'Image',
    commentOrg: 0,
    rnrConfig: 1,
    spamLength: '',
    postLength: '1',
    userAndRoles: '',
    postAccess: '2',
    categories: '5',
  })

  navigate('socialWallLayout')
  await expect.element(postCard('Rewards and recognition').first()).toHaveTextContent('the badge')
  const editor = await startPost('A second one today')
  // The editor must be ready before the check for absent controls, which doesn't wait.
  await expect.element(button('Add pictures')).toBeVisible()
  // Videos and comments were switched off and only Ideas is offered, so none of these may be
  // found.
  expect([
    ...button('Add a video').elements(),
    ...editor.getByRole('switch', { name: 'Allow comments' }).elements(),
    ...editor.getByRole('option', { name: /Safety/ }).elements(),
  ]).toEqual([])
  await button('Post', editor).click()
  // The limit was set to 1, so one more post today is refused.
  await told('the most posts that a day allows')

  await openWall('E1001', { suite })
  // With comments off the button reads Open, and the post opens without the part for comments.
  await button('Open', postCard('canteen garden')).click()
  await expect.element(dialog('Post')).toHaveTextContent('canteen garden')
  await expect.element(dialog('Post').getByText('Comments', { exact: false })).not.toBeInTheDocument()
  expect(page.getByText('Write a post', { exact: false }).elements()).toEqual([])

  // Only role 2 is let in now, which shuts E1001 out when the wall is opened again.
  wallOf(suite.company('DEMO')).config.userAndRoles = '2'
  await openWall('E1001', { suite })
  await expect.element(page.getByText('The wall is not open to your role')).toBeVisible()
})

test('groups that tell neither their size nor their approvers can be moderated', async () => {
  await openApp({
    as: 'M1001',
    route: 'socialModule',
    // Each group comes with its id and name alone.
    prepare: suite =>
      suite.alter('socialWall/getGroupList', groups =>
        groups.map(({ groupID, groupName }: Record<string, unknown>) => ({ groupID, groupName })),
      ),
  })
  // An unknown size must be left out of the link, not shown as a number of members.
  await expect.element(page.getByRole('link', { name: 'Production' })).not.toHaveTextContent('member')
  navigate('socialWallApprovalLayout')
  // Missing approvers don't keep the group out of the moderation page, and its waiting post can be
  // reached.
  await button('Production').click()
  await expect.element(postCard('water cooler')).toBeVisible()
})
