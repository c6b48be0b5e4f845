/*
 * Drives the chat through a real browser page against a simulated company server, and in the last
 * two tests the server alone. Most tests open the app for one login with openApp, attach
 * colleagues to the same suite through connect, and compare what the page shows with what the
 * colleagues received. The suite outlives a single opening, so passing it to openApp again stands
 * for a later login against the same server. Messages from outside come mostly from fromSanjay,
 * and many tests first wait for joins to show that the app's own line is up.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { resumed } from '#base/lookAgain'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { fakeDevice } from '#device/fake'
import { localTable } from '#device/localData'
import { navigate } from '#frame/pages'
import { logoutApp } from '#session/logout'
import { openNotification } from '#session/tappedNotification'
import { personOf } from '#suite/company'
import { admitToChat, createSuite } from '#suite/start'
import type { Suite } from '#suite/suite'
import { withoutAnchoring } from '#tests/anchoring'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { button, field, sees } from '#tests/taps'
import { chatRecord } from './message'
import { receiveChatMessage } from './receive'
import { chatChanged } from './store'

// What an address or a message calls him counts for nothing.
const withSanjay = 'chat/M1001/Deepa Menon' as const
/**
 * These locators look the page up anew at each use, so they can be shared by tests that open the
 * app several times.
 */
const input = page.getByLabelText('Type a message')
const messages = page.getByRole('log').getByRole('listitem')
const title = page.getByRole('heading', { level: 1 })
const sanjaysCard = page.getByRole('link', { name: /Sanjay/ })

/**
 * Builds the envelope that the server takes: `to` is both the room and the addressee in the
 * record. A null text makes it a typing status instead of a message. Tests pass small numbers such
 * as 1 or 2 as `ts` where identity or order matters.
 */
const fromSanjay = (msg: string | null, ts = Date.now(), to = 'demo_e1001') => ({
  room: to,
  msg: {
    msg,
    type: msg ? 'TEXT' : 'USER_TYPING',
    fromEmployeeCode: 'm1001',
    to,
    toName: 'Priya',
    fromName: 'Deepa Menon',
    from: 'demo_m1001',
    ts,
  },
})

/** Somebody else's phone. */
function connect(suite: Suite, code: string, room = `demo_${code.toLowerCase()}`) {
  const company = suite.company('DEMO')
  const got: unknown[] = []
  const token = suite.token({ company, person: personOf(company, code) })
  // The token was just issued by this suite, so admission succeeds; for an unknown one admitToChat
  // gives undefined. Only 'message' events are collected, other events are dropped.
  const guest = admitToChat(suite, token, (event, told) => event === 'message' && got.push(told))!
  guest.hear('create or join', room)
  // Typing statuses carry a null text and are filtered out, so texts() can be compared with just
  // what was written.
  const texts = () => got.map(told => chatRecord(told).msg).filter(Boolean)
  return { ...guest, got, texts }
}

/**
 * Each connection of the app sends one such event, so the length counts connections, and waiting
 * for it shows that the line is up.
 */
const joins = (chat: { sent: [string, unknown][] }) =>
  chat.sent.filter(([event]) => event === 'create or join')

/**
 * Enter goes to whatever has the focus, so this relies on fill having left it in the text field.
 * What stood there before is replaced.
 */
async function write(text: string) {
  await input.fill(text)
  await userEvent.keyboard('{Enter}')
}

test('finds a colleague, sends what is written, and keeps it for this user alone', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'recentChats' })
  const sanjay = connect(suite, 'M1001')
  await expect.element(page.getByText('No Chat Yet.')).toBeVisible()
  await page.getByRole('link', { name: 'Start Chat' }).click()
  await scrollTo(page.getByRole('link', { name: /Vikram Shetty/ }))
  const search = page.getByLabelText('Enter Employee Name')
  await search.fill('a&b=c')
  await expect.element(page.getByText('Sorry! No matching record found')).toBeVisible()
  // The number of requests is taken before the search is cleared. That it is the same afterwards
  // shows that the full list was kept, not fetched again.
  const asked = suite.asked('GetEmployeeDirectory_Mservice').length
  expect(suite.last('GetEmployeeDirectory_Mservice').searchTerm).toBe('a&b=c')
  await page.getByRole('button', { name: 'Clear' }).click()
  await expect.element(sanjaysCard).toBeVisible()
  // The user's own entry is drawn without a link, so nobody can start a chat with themselves.
  expect(page.getByRole('link', { name: /Priya Nair/ }).elements()).toEqual([])
  expect(suite.asked('GetEmployeeDirectory_Mservice')).toHaveLength(asked)
  await sanjaysCard.click()

  await expect.element(title).toHaveTextContent('Sanjay KulkarniM1001 · Online')
  const text = `It's "ठीक" <b>now</b>`
  // Blanks alone are not sent in either way: the button leaves them standing, Enter empties the
  // field.
  await input.fill('  ')
  await page.getByRole('button', { name: 'Send' }).click()
  await expect.element(input).toHaveValue('  ')
  await userEvent.keyboard('{Enter}')
  await expect.element(input).toHaveValue('')
  await write(` ${text} `)
  await expect.poll(sanjay.texts).toEqual([text])
  // The field was filled twice, with blanks and with the text, yet one typing status arrives. The
  // text comes without the spaces around it, and the names are those of the directory.
  expect(sanjay.got).toEqual([
    expect.objectContaining({ msg: null, type: 'USER_TYPING' }),
    {
      msg: text,
      type: 'TEXT',
      fromEmployeeCode: 'e1001',
      to: 'demo_m1001',
      toName: 'Mr Sanjay Kulkarni',
      fromName: 'Ms Priya Nair',
      from: 'demo_e1001',
      ts: expect.any(Number),
    },
  ])
  await expect.element(messages).toHaveTextContent('Today')
  // The table's name holds the user's own room, demo_e1001. That keeps the chats of several logins
  // on one device apart, as the empty list of E1002 then shows.
  const [row] = await localTable<{ ChatMessage: string }>('CommonChatForAll_demo_e1001').all()
  expect(row?.ChatMessage).toBe('SXQncyAi4KSg4KWA4KSVIiA8Yj5ub3c8L2I+')

  await openApp({ as: 'E1002', route: 'recentChats', suite })
  await expect.element(page.getByText('No Chat Yet.')).toBeVisible()
  await openApp({ as: 'E1001', route: 'recentChats', suite })
  await expect.element(sanjaysCard).toHaveTextContent(`me: ${text}`)
  await sanjaysCard.click()
  await expect.element(messages).toHaveTextContent(text)
  // The draft is kept under the colleague's code, so it is back when the same chat is opened
  // again.
  await input.fill('Half a thought')
  navigate('recentChats')
  await sanjaysCard.click()
  await expect.element(input).toHaveValue('Half a thought')
})

test('counts what comes until the chat is opened, shows who is typing, and drops what is not for the user', async () => {
  const suite = createSuite()
  const sanjay = connect(suite, 'M1001')
  // Sent while E1001 has no line: the server keeps it and hands it over when the app joins.
  sanjay.hear('message', fromSanjay('While you were away', 1))
  // Its notice may be gone before a slow machine has opened the home page.
  const isTold = sees(/^Mr Sanjay Kulkarni\s*While you were away/)
  const { chat } = await openApp({ as: 'E1001', suite })
  await isTold
  await button('Menu 1').click()
  await page.getByRole('link', { name: 'Chat 1' }).click()
  await expect.element(sanjaysCard).toHaveTextContent('1 unread')
  // These go straight to the app's line, past the server's own checks. The last one is a proper
  // record, but addressed to the room of E1002.
  for (const junk of ['STATE_USER_LEFT', null, { msg: 'x' }, fromSanjay('Secret', 2, 'demo_e1002').msg])
    chat.deliver(junk)
  // The same message again, with the same time, is not counted twice: one from before, none for
  // the junk or the repetition, one for "Second" makes 2 unread.
  sanjay.hear('message', fromSanjay('While you were away', 1))
  sanjay.hear('message', fromSanjay('Second', 3))
  await expect.element(sanjaysCard).toHaveTextContent(/Second.*2 unread/)

  await sanjaysCard.click()
  await expect.element(title).toHaveTextContent('Online')
  sanjay.hear('message', fromSanjay(null))
  await expect.element(title).toHaveTextContent('Typing…')
  // A text ends the typing status at once. Its time, 2, lies before the 3 of "Second", but it
  // still stands third, because rows keep the order of arrival.
  sanjay.hear('message', fromSanjay('Third, by a clock that is late', 2))
  await expect.element(title).toHaveTextContent('Online')
  await expect.element(messages.nth(2)).toHaveTextContent(/^\s*Sanjay.*Third/)
  await write('Yes')
  await expect.element(messages.last()).toHaveTextContent(/^\s*You\s*Yes/)
  // Three from Sanjay and one of the user's own: neither the junk, the repetition nor the typing
  // status left a row.
  expect(messages.elements()).toHaveLength(4)
  await page.getByRole('button', { name: 'Back' }).click()
  await expect.element(sanjaysCard).toHaveTextContent('me: Yes')
  await expect.element(sanjaysCard).not.toHaveTextContent('unread')
  await button('Menu').click()
  await expect.element(page.getByRole('link', { name: 'Chat', exact: true })).toBeVisible()
})

test('a message that comes late keeps its own time in the list, too', async () => {
  const { suite, chat } = await openApp({ as: 'E1001', route: 'recentChats' })
  await expect.poll(() => joins(chat)).toHaveLength(1)
  // The time is 24 × 3,600,000 ms back, so the list must show the day of writing and not that of
  // arrival.
  connect(suite, 'M1001').hear('message', fromSanjay('Good night', Date.now() - 24 * 3_600_000))
  await expect.element(sanjaysCard).toHaveTextContent(/Good night\s*Yesterday/)
})

test('Shift and Enter begin a new line', async () => {
  const { suite } = await openApp({ as: 'E1001', route: withSanjay })
  const sanjay = connect(suite, 'M1001')
  await input.click()
  // With Shift held, the key handler steps aside and the field adds the line break itself; the
  // plain Enter after it sends both lines as one message.
  await userEvent.keyboard('Or Monday{Shift>}{Enter}{/Shift}or Tuesday{Enter}')
  await expect.poll(sanjay.texts).toEqual(['Or Monday\nor Tuesday'])
  await expect.element(input).toHaveValue('')
})

test('who writes on and on has one notice, with the latest message, and is counted', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => joins(chat)).toHaveLength(1)
  const sanjay = connect(suite, 'M1001')
  for (let number = 1; number <= 5; number++) sanjay.hear('message', fromSanjay(`Message ${number}.`, number))
  const hello = fromSanjay('Hello')
  // Code and room must both be changed, for the server refuses a record whose writer is not the
  // one on the line. The false name stays in it, and the notice still says Vikram Shetty.
  const fromVikram = { ...hello.msg, fromEmployeeCode: 'e1004', from: 'demo_e1004' }
  connect(suite, 'E1004').hear('message', { ...hello, msg: fromVikram })
  await sees(/Vikram Shetty\s*Hello/)
  await sees('Message 5.')
  // Five messages leave one notice, since each takes the place of the one before from the same
  // writer. The list counts all five nevertheless.
  expect(page.getByText(/Message [1-4]/).elements()).toHaveLength(0)
  navigate('recentChats')
  await expect.element(sanjaysCard).toHaveTextContent('5 unread')
})

test('the notice of a message leads to its chat', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => joins(chat)).toHaveLength(1)
  connect(suite, 'M1001').hear('message', fromSanjay('Can you come?', 1))
  // It stays for four seconds only: no time for a pointer's way through a busy machine.
  await expect.element(button('Reply')).toBeVisible()
  ;(button('Reply').element() as HTMLElement).click()
  await expect.element(messages).toHaveTextContent('Can you come?')
})

test('a locked kiosk shows nobody what is written to its operator', async () => {
  await openApp({ as: 'E1001' })
  // Calling the receiver directly, without a server, lets the test await its end. The absence of a
  // notice can then be checked right after the second call.
  await receiveChatMessage(fromSanjay('Lunch?', 1).msg)
  await sees(/Lunch\?/)
  localStorage.setItem('QPinLock', 'true')
  await receiveChatMessage(fromSanjay('My salary', 2).msg)
  // A moment later it would have gone by itself.
  expect(document.body.textContent).not.toContain('My salary')
})

test('a message without a line or an acknowledgement is "Not sent" and goes out only with Retry', async () => {
  const { suite, chat, online } = await openApp({ as: 'E1001', route: withSanjay })
  const sanjay = connect(suite, 'M1001')
  await expect.poll(() => joins(chat)).toHaveLength(1)
  // The line stays up but nothing is acknowledged, which is the first way to fail; going offline
  // below is the second.
  chat.isDeaf = true
  await write('Unheard')
  await expect.element(messages.first()).toHaveTextContent('Not sent')
  chat.isDeaf = false
  online(false)
  await write('Offline')
  await expect.element(messages.nth(1)).toHaveTextContent('Not sent')
  // Counted while offline, so that exactly one more join proves the reconnection. Being online
  // again does not send the failed messages by itself.
  const before = joins(chat).length
  online(true)
  await expect.poll(() => joins(chat).length).toBe(before + 1)
  navigate('recentChats')
  await expect.element(sanjaysCard).toHaveTextContent(/me: Offline.*Not sent/)

  await openApp({ as: 'E1001', route: withSanjay, suite })
  // Retry passes the message's old time along, and the row is renewed in place: there are still
  // two rows afterwards. Sanjay gets "Offline" only, as "Unheard" was never retried.
  await messages.nth(1).getByRole('button', { name: 'Retry' }).click()
  await expect.element(messages.nth(1)).toHaveTextContent('Today')
  await expect.element(messages.first()).toHaveTextContent('Not sent')
  expect(messages.elements()).toHaveLength(2)
  expect(sanjay.texts()).toEqual(['Offline'])
})

test('joins again after a lost line, with a new token if need be, but not after the log-out', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => joins(chat)).toEqual([['create or join', 'demo_e1001']])
  // The tokens expire before the line drops, so the second join can succeed only with a newly
  // fetched one.
  suite.expireTokens()
  chat.drop()
  await expect.poll(() => joins(chat)).toHaveLength(2)

  // The next wait is longer, here endless, but the user's return ends it.
  onTestFinished(() => void vi.useRealTimers())
  // Timers now stand still, so a reconnection that waits for one cannot start by itself. Each turn
  // of the loop therefore needs resumed.tell(), and adds one join to the two before: 3 up to 7.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  for (const count of [3, 4, 5, 6, 7]) {
    chat.drop()
    resumed.tell()
    await expect.poll(() => joins(chat)).toHaveLength(count)
  }
  // Each call connects Sanjay anew and asks the server about the user's room. After the log-out it
  // is polled until the line is closed, and the join count staying at 7 shows that the user's
  // return opened no other.
  const isOnline = () => connect(suite, 'M1001').hear('isonline', { room: 'demo_e1001' })
  expect(isOnline()).toEqual({ isonline: true })
  logoutApp()
  resumed.tell()
  await expect.poll(isOnline).toEqual({ isonline: false })
  expect(joins(chat)).toHaveLength(7)
})

test('messages reach also those who leave home at once', async () => {
  const { chat } = await openApp({ as: 'E1001' })
  // The page is left before the join is awaited, so connecting must not depend on home staying
  // open.
  navigate('holiday_list')
  await expect.poll(() => joins(chat)).toHaveLength(1)
})

test('where chat is off, it is neither offered nor connected', async ({ onTestFinished }) => {
  settings.enableChat = false
  // The settings object is shared by all tests in this file, so the value is put back even if this
  // one fails.
  onTestFinished(() => {
    settings.enableChat = true
  })
  const { chat } = await openApp({ as: 'E1001' })
  await page.getByRole('button', { name: 'Menu' }).click()
  // Waits for an entry that does belong in the menu; otherwise the missing chat could just mean
  // that the menu was not drawn yet.
  await expect.element(page.getByRole('dialog').getByRole('link', { name: /^Help Desk/ })).toBeInTheDocument()
  expect(page.getByRole('dialog').getByText('Chat').elements()).toEqual([])
  expect(chat.sent).toEqual([])
})

test('on a phone only a text for somebody who is away is pushed', async () => {
  const { suite } = await openApp({ as: 'E1001', route: withSanjay })
  // Nobody has connected as M1001 yet, so he counts as away. Filling the field also reports
  // typing, but only the text leads to a push.
  fakeDevice.become('android')
  await write('Are you there?')
  await expect
    .poll(() => suite.last('pushNotifications'))
    .toEqual({
      contents: { en: 'Ms Priya Nair : Are you there?' },
      data: { room: 'demo_m1001', msg: expect.objectContaining({ msg: 'Are you there?' }) },
      priority: 10,
      small_icon: 'notification_icon',
      include_external_user_ids: ['demo_m1001'],
      app_id: 'kelvohr-demo',
    })
  expect(suite.asked('pushNotifications')[0]?.headers.get('Authorization')).toMatch(/^Basic \w{48}$/)
  // On joining, Sanjay gets the message that waited for him. From then on he is online, so "Good"
  // reaches him over the line and the number of pushes stays at one.
  const sanjay = connect(suite, 'M1001')
  await write('Good')
  await expect.element(messages.nth(1)).toHaveTextContent('Today')
  expect(sanjay.texts()).toEqual(['Are you there?', 'Good'])
  expect(suite.asked('pushNotifications')).toHaveLength(1)
})

test('a tapped notification opens its chat for its own user, and brings no message of its own', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => joins(chat)).toHaveLength(1)
  fakeDevice.become('android')
  const envelope = fromSanjay('Call me')
  connect(suite, 'M1001').hear('message', envelope)
  // The group is the writer's room. Opening his chat dismisses notifications by that same room,
  // which is why none is left further down.
  await expect
    .poll(() => fakeDevice.reminders)
    .toMatchObject([{ title: 'Mr Sanjay Kulkarni', text: 'Call me', group: 'demo_m1001', data: envelope }])

  // A room other than the user's own opens nothing and gives a hint instead.
  await openNotification({ ...envelope, room: 'demo_e1001_x' })
  await expect
    .element(page.getByText('This chat belongs to another login. Please log in with that one to open it.'))
    .toBeVisible()
  await openNotification(envelope)
  await expect.element(title).toHaveTextContent(/^Sanjay Kulkarni\s*M1001/)
  expect(fakeDevice.reminders).toEqual([])
  // The room is matched regardless of case, and the message may come as a JSON string. Its text is
  // not taken over: the chat ends with two rows, both of which came over the line.
  await openNotification({ room: 'DEMO_E1001', msg: JSON.stringify(fromSanjay('You are dismissed', 5).msg) })
  connect(suite, 'M1001').hear('message', fromSanjay('Where are you?', 6))
  await expect.element(messages.nth(1)).toHaveTextContent('Where are you?')
  expect(messages.elements()).toHaveLength(2)

  // Those of an earlier run are still there.
  const reminder = { id: 1, title: 'Task', text: 'Due' }
  // The log-out removes notifications that have a group, as chats do, and leaves the plain task
  // reminder alone.
  fakeDevice.reminders = [reminder, { ...reminder, id: 2, group: 'demo_e1004' }]
  logoutApp()
  expect(fakeDevice.reminders).toEqual([reminder])
  await openNotification(envelope)
  await expect.element(page.getByText('Please log in to open this chat.')).toBeVisible()
  // A tap made while logged out waits for the next login. It must not lead another user into the
  // chat: E1002 lands on home, and E1001, after a tap of their own, in the chat.
  await openApp({ as: 'E1002', suite })
  expect(location.hash).toBe('#home')
  logoutApp()
  await openNotification(envelope)
  await openApp({ as: 'E1001', suite })
  await expect.element(title).toHaveTextContent(/^Sanjay Kulkarni\s*M1001/)
})

test('a tapped notification opens its chat after the login, also where something waits unsent', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'leaveNavigation' })
  await field('Remark').fill('Fever')
  logoutApp()
  await openNotification(fromSanjay('Call me'))
  // Without effect, clear() cannot take away what waits in storage between the log-out and the
  // next login.
  const emptied = vi.spyOn(Storage.prototype, 'clear').mockImplementation(() => {})
  onTestFinished(() => emptied.mockRestore())
  // Holds the token's answer back until the app is open, so the chat has to open after a login
  // that is still under way. Going back must then find the unsent remark.
  const giveToken = suite.hold('getMServiceTokenKelvoToken')
  await openApp({ as: 'E1001', suite })
  giveToken()
  await expect.element(title).toHaveTextContent(/^Sanjay Kulkarni/)
  history.back()
  await expect.element(field('Remark')).toHaveValue('Fever')
})

test('a long chat opens with its newest messages, and has the others as one goes back; what is read stays', async () => {
  await openApp({ as: 'E1001' })
  const stored = localTable('Chat_demo_e1001/m1001')
  // The keys are padded to nine digits because they sort as text: '10' would come before '2', but
  // '000000010' comes after '000000002'. The times lie one second apart, ending now with number
  // 250.
  for (let ID = 1; ID <= 250; ID++)
    await stored.put(String(ID).padStart(9, '0'), {
      ID,
      ChatMessage: btoa(`Message ${ID}`),
      SendByMe: ID % 2,
      CreatedDate: Date.now() - 1000 * (250 - ID),
      IsUnsent: 0,
    })
  navigate(withSanjay)
  await expect.element(messages.last()).toBeInViewport()
  expect(messages.elements()).toHaveLength(100)
  await input.fill('See above')
  // The chat opens with numbers 151 to 250. Older ones come in parts that end at multiples of 12:
  // first 145 to 150, then 133 to 144, and so on down to 1.
  while (messages.elements().length < 250) {
    const [top] = messages.elements()
    window.scrollTo(0, 500)
    // The row that was on top is measured before the older ones arrive and again after. With a
    // precision of -1 it may move by less than 5 pixels.
    const place = top!.getBoundingClientRect().top
    await expect.poll(() => messages.elements()[0]).not.toBe(top)
    await pause(50)
    expect(top!.getBoundingClientRect().top).toBeCloseTo(place, -1)
  }
  // Leaves 1.5 screens to the end, which is more than the one screen plus 100 pixels that count as
  // being at the end. The smaller viewport below must therefore not scroll.
  window.scrollTo(0, document.documentElement.scrollHeight - 1.5 * innerHeight)
  await pause(50)
  const place = scrollY
  await page.viewport(390, 500)
  onTestFinished(() => page.viewport(390, 844))
  await userEvent.keyboard(', please')
  await pause(50)
  expect(scrollY).toBe(place)
  // An own message scrolls to the end wherever one was reading, and makes 251 of the 250 rows.
  await userEvent.keyboard('{Enter}')
  await expect.element(messages.last()).toHaveTextContent('See above')
  await expect.element(messages.last()).toBeInViewport()
  expect(messages.elements()).toHaveLength(251)
})

test('what is read stays in its place where a message comes together with old ones', async () => {
  withoutAnchoring()
  await openApp({ as: 'E1001' })
  const stored = localTable('Chat_demo_e1001/m1001')
  for (let ID = 1; ID <= 150; ID++)
    await stored.put(String(ID).padStart(9, '0'), { ID, ChatMessage: btoa('A long message. '.repeat(50)) })
  navigate(withSanjay)
  await expect.element(messages.last()).toBeInViewport()
  const [top] = messages.elements()
  // As soon as older rows enter the log, a change of this chat is announced. The reload then falls
  // together with the step back, where the place on screen could be lost.
  const comesWithThem = new MutationObserver(() => chatChanged.tell('m1001'))
  comesWithThem.observe(page.getByRole('log').element(), { childList: true })
  window.scrollTo(0, 0)
  const place = top!.getBoundingClientRect().top
  await expect.poll(() => messages.elements()[0]).not.toBe(top)
  await pause(100)
  expect(top!.getBoundingClientRect().top).toBeCloseTo(place, -1)
})

test('messages bear the name that the directory has for their writer now', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const row = { ReceiverEmployeeCode: 'm1001', ReceiverEmployeeName: btoa('Sanjay Rao'), ChatMessage: '' }
  await localTable('CommonChatForAll_demo_e1001').put('m1001', row)
  await localTable('Chat_demo_e1001/m1001').put('000000001', { ID: 1, ChatMessage: btoa('Hello') })
  // While the directory's answer is held back, the name stored with the chat is shown. Once it
  // comes, the rows already drawn must change to the directory's name.
  const answer = suite.hold('GetEmployeeDirectory_Mservice')
  navigate(withSanjay)
  await expect.element(messages).toHaveTextContent('Sanjay Rao Hello')
  answer()
  await expect.element(messages).toHaveTextContent('Sanjay Kulkarni Hello')
})

test('a long Arabic name is cut at its end', async () => {
  await openApp({
    as: 'E1001',
    prepare: suite =>
      Object.assign(suite.company('DEMO').people.find(({ code }) => code === 'M1001')!, {
        firstName: 'فاطمة الزهراء عبدالرحمن',
        lastName: 'محمد الصالح العتيبي',
      }),
  })
  const row = { ReceiverEmployeeCode: 'm1001', ReceiverEmployeeName: '', ChatMessage: '' }
  await localTable('CommonChatForAll_demo_e1001').put('m1001', { ...row, UpdatedDate: Date.now() })
  navigate('recentChats')
  await sees(/فاطمة/)
  const name = document.querySelector('main b')!
  // The element can also hold comment nodes and blank text from the template, so the first text
  // node with visible content is looked for.
  const letters = [...name.childNodes].find(node => node instanceof Text && node.data.trim())!
  const range = document.createRange()
  range.setStart(letters, 0)
  range.setEnd(letters, 1)
  const [first, shown] = [range, name].map(part => part.getBoundingClientRect())
  // Arabic runs from right to left, so the first letter belongs at the right edge. If it lies
  // within the box there, the cut has fallen on the left, at the name's end.
  expect(first!.left).toBeGreaterThan(shown!.left)
  expect(first!.right).toBeLessThanOrEqual(shown!.right)
})

test('a device that can keep no message still tells of those that come and go', async ({
  onTestFinished,
}) => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  await expect.poll(() => joins(chat)).toHaveLength(1)
  const { open } = indexedDB
  onTestFinished(() => {
    indexedDB.open = open
  })
  // Broken only after the app has joined, so what fails from here on is keeping messages, not
  // connecting. Both directions must still be told by a notice, without an error dialog.
  indexedDB.open = () => {
    throw new DOMException('Full', 'UnknownError')
  }
  connect(suite, 'M1001').hear('message', fromSanjay('Lunch?'))
  await sees(/^Mr Sanjay Kulkarni\s*Lunch\?/)
  navigate(withSanjay)
  await write('At one')
  await sees(/^Sent\s*At one/)
  expect(page.getByRole('alertdialog').elements()).toEqual([])
})

test("the demo company lets nobody into another's room, or write as another or to another company", () => {
  const suite = createSuite()
  expect(admitToChat(suite, 'forged', () => {})).toBeUndefined()
  // E1002 asks for the room of E1001. The request gives nothing: "Private" does not reach this
  // line, E1001 still counts as offline, and the message waits for the real owner.
  const spy = connect(suite, 'E1002', 'demo_e1001')
  const sanjay = connect(suite, 'M1001')
  expect(spy.hear('message', fromSanjay('Forged'))).toBeUndefined()
  expect(sanjay.hear('message', fromSanjay('Abroad', 1, 'next_e1001'))).toBeUndefined()
  expect(sanjay.hear('message', fromSanjay('Private'))).toEqual({ isonline: false })
  expect(spy.got).toEqual([])
  expect(connect(suite, 'E1001').texts()).toEqual(['Private'])
})

test('a message that went down a dead line comes with the next one, and what has arrived does not', () => {
  const suite = createSuite()
  const [sanjay, phone] = [connect(suite, 'M1001'), connect(suite, 'E1001')]
  sanjay.hear('message', fromSanjay('Arrived'))
  // The answered question settles "Arrived" as received. The second one stays unanswered, so
  // "Lost", sent after it, is not taken as delivered and comes again on the next line.
  phone.ask()
  phone.answer()
  phone.ask()
  sanjay.hear('message', fromSanjay('Lost', 2))
  // She is back before the server has missed her.
  expect(connect(suite, 'E1001').texts()).toEqual(['Lost'])
})
