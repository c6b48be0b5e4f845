/*
 * Opens the app against a demo suite and checks what happens between a call and its answer:
 * tokens, headers, signing, the messages that the user gets, and above all that a change whose
 * answer got lost isn't made twice. A typical test bends the suite's replies with `trouble`,
 * `hold` or `alter`, starts a call without awaiting it, answers the dialog as a user would, and
 * then counts what the suite was asked. The order matters: a reply must be bent before the call
 * that gets it, and the dialog answered before the call is awaited. `user`, `settings`,
 * `sessionVars` and the deployment live outside the tests, so several put back what they change.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { now } from '#base/clock'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { track } from '#device/analytics'
import { fakeDevice } from '#device/fake'
import { getPromotionOptOutData } from '#features/career/promotionOptOut/optOut.server'
import { connectChatSocket } from '#features/company/chat/connection'
import { timeOf } from '#frame/waiting'
import { restartIdleTimer } from '#session/idle'
import { logoutApp } from '#session/logout'
import type { Answer } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { carriesCookies, setAllowedWithCredentialsURLs } from './addresses'
import type { FirstTry } from './again'
import { decryptText } from './crypto'
import { ajaxErrorCall, isNone, RequestError } from './errors'
import { formWith } from './formWith'
import { headersFor, isSigned } from './headers'
import { insist } from './insist'
import { type OpenChanges, openChanges, takeBackChanges } from './lostAnswer'
import { first, type Id, id, list, record, reply, text, unread } from './read'
import {
  addsTo,
  coreService,
  failureText,
  harmless,
  isAsSent,
  microService,
  orNone,
  otherService,
  quiet,
  seenBy,
  sentAs,
} from './servers'
import { headCommunication } from './serverTime'
import { signature } from './signature'

/**
 * It reads the whole reply and not just its `data`, so that a test can look at `code`.
 */
const getYears = () => microService.get('get_leave_years', undefined, reply(unread))

/** The home page's own parts may offer another try, too. */
const message = page.getByRole('alertdialog')

test('three calls refused at once cost one new token and are repeated once each', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.poll(() => user?.mServiceJWT).toBeTruthy()
  const old = user!.mServiceJWT
  // Opening the app has already cost tokens, so the tests compare with a count taken here and not
  // with zero.
  const tokens = suite.asked('getMServiceTokenKelvoToken').length
  // The page's own call has to be out before the tokens expire; refused along with the three, it
  // would blur what is counted.
  await expect.poll(() => suite.asked('getHolidayList').length).toBe(1)
  suite.expireTokens()
  const years = await Promise.all([1, 2, 3].map(() => getYears()))
  expect(years.map(({ code }) => code)).toEqual([1, 1, 1])
  expect(suite.asked('getMServiceTokenKelvoToken').length).toBe(tokens + 1)
  // Three first tries with the old token, then three repeats with the new one. A seventh call
  // would shift the slice and leave only two old tokens in it.
  const sent = suite.asked('get_leave_years').slice(-6)
  expect(sent.map(({ headers }) => headers.get('Authorization'))).toEqual([
    ...Array(3).fill(`Bearer ${old}`),
    ...Array(3).fill(`Bearer ${user!.mServiceJWT}`),
  ])
  expect(sent[0]!.headers.get('TransSource')).toBe('Mobile')
  expect(suite.last('getMServiceTokenKelvoToken')).toEqual({
    authToken: user!.authToken,
    subscriptionName: 'DEMO',
  })
  // The request for a token goes out without one, or an expired token could stand in the way of
  // its own renewal.
  expect(suite.asked('getMServiceTokenKelvoToken').at(-1)!.headers.has('Authorization')).toBe(false)
})

test('a call that is refused again ends in one message, with Retry', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  // Four refusals are two calls with two tries each, the second one with a new token. After that
  // the trouble is used up, so the single click on Retry lets both calls through.
  suite.trouble('get_leave_years', { status: 401, times: 4 })
  const answers = Promise.all([getYears(), getYears()])
  await message.getByRole('button', { name: 'Retry' }).click()
  expect((await answers).map(({ code }) => code)).toEqual([1, 1])
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
})

test('a failed token request says so and lets the next one through', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  await expect.poll(() => user?.mServiceJWT).toBeTruthy()
  // With the token gone the next call has to fetch one first, and that request is the one that
  // fails. Retry must then start a new request and not wait for the failed one.
  user!.mServiceJWT = undefined
  suite.trouble('getMServiceTokenKelvoToken', { status: 404 })
  const years = getYears()
  await expect.element(message.getByText('Token Service not found, please contact to you HR.')).toBeVisible()
  await message.getByRole('button', { name: 'Retry' }).click()
  expect((await years).code).toBe(1)
})

test('the token is renewed in its last three minutes, without holding up the call', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => {
      // 200 seconds of life leave the first token 20 seconds before its last three minutes begin.
      // It has to be set before the app opens and gets that token.
      suite.tokenLife = 200_000
    },
  })
  await expect.poll(() => user?.mServiceJWT).toBeTruthy()
  const tokens = suite.asked('getMServiceTokenKelvoToken').length
  await getYears()
  // Still outside the last three minutes, a call asks for no new token.
  expect(suite.asked('getMServiceTokenKelvoToken').length).toBe(tokens)
  // 200 − 25 leaves 175 seconds, just under the 180 at which the renewal is due.
  suite.setTime(suite.now() + 25_000)
  const old = user!.mServiceJWT
  // Replies from before may still tell the old time.
  const tokensAfterCall = async () => {
    // The app learns the time from replies, so the call is repeated until one of them has told it
    // the new time and the renewal follows.
    await getYears()
    return suite.asked('getMServiceTokenKelvoToken').length
  }
  await expect.poll(tokensAfterCall).toBe(tokens + 1)
  // The log keeps the order of the requests. The last call before the renewal still carries the
  // old token, which shows that it went out without waiting for the new one.
  const renewal = suite.log.findLastIndex(({ key }) => key === 'getMServiceTokenKelvoToken')
  const call = suite.log.slice(0, renewal).findLast(({ key }) => key === 'get_leave_years')!
  expect(call.headers.get('Authorization')).toBe(`Bearer ${old}`)
})

test('the performance service gets the login encrypted, and its own Authorization', async () => {
  await openApp({ as: 'E1001' })
  const before = await headersFor.SETCOMMONREQUESTHEADER()
  expect(before).not.toHaveProperty('Authorization')
  expect(before).toMatchObject({ Accept: 'application/json', 'Accept-Language': 'en-US' })
  // `Syncval` travels beside the encrypted login and is needed to decrypt it, so the two headers
  // must come from the same set.
  expect(decryptText(before.NewAuthorization!, before.Syncval!)).toBe(
    `{"Token":"${user!.authToken}","SubscriptionId":"DEMO-1"}`,
  )
  // `Authorization` appears only once this service has given its own `TokenId`. The employee code
  // goes in small letters, though the login was E1001.
  sessionVars.pmsAuthenticationDetails = { TokenId: 'T-9' }
  const after = await headersFor.SETCOMMONREQUESTHEADER()
  expect(after.Authorization).toBe(
    `apikey:demo01,tokenid:T-9,usertokenid:${user!.authToken},employeecode:e1001`,
  )
  // The value is made anew for each of the two sets of headers; a set that was kept and used again
  // would fail here.
  expect(after.Syncval).not.toBe(before.Syncval)
})

test('only what is posted to the versioned paths of the core web service is signed', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  await coreService.post('getBindDevices', { Name: 'é' }, unread)
  const sent = suite.asked('getBindDevices').at(-1)!
  expect(sent.headers.get('X-Request-Code')).toBe(signature('{"Name":"é"}'))
  // The path is the same as above, so it is the other kind of header alone that leaves the
  // signature out.
  await coreService.post('getBindDevices', {}, unread, { header: 'SETCOMMONREQUESTHEADER' })
  expect(suite.asked('getBindDevices').at(-1)!.headers.has('X-Request-Code')).toBe(false)

  expect(isSigned('https://x/2015/save')).toBe(true)
  // These miss by a hair: a path with no version, one with two, the login, the photo upload, and a
  // versioned path that belongs to `_lms`.
  for (const path of [
    '/other/save',
    '/mobilev21/mobilev10/save',
    '/mobilev21/Auth/Login',
    '/mobilev21/EmployeeProfile/updateEmployeeProfilePhoto',
    '/suite/lms/mobilev21/save',
  ])
    expect(isSigned(path), path).toBe(false)
  settings.sshMapOn = false
  expect(isSigned('/mobilev21/save')).toBe(false)
  settings.sshMapOn = true
  const { _lms } = deployment.serverSets.demo!
  // The server set is shared with the other tests, so its `_lms` comes back even where an
  // expectation below fails.
  onTestFinished(() => void Object.assign(deployment.serverSets.demo!, { _lms }))
  deployment.serverSets.demo!._lms = ''
  expect(isSigned('/mobilev21/save')).toBe(true)
})

test('takes the time that the server tells when it is asked', async () => {
  const { suite } = await openApp()
  suite.setTime(Date.parse('2030-01-01T00:00:00Z'))
  await headCommunication()
  // The clock is compared by its year alone, as it runs on while the test does.
  expect(new Date(now()).getUTCFullYear()).toBe(2030)
  // Without its zone it may be hours off, which the reply's own header isn't.
  suite.alter('getServerTime', () => ({ currentDateTime: '2030-01-02T05:30:00' }))
  // Read as it stands, this text would put the clock on 2 January. The expected time is still
  // midnight UTC of the 1st, so the reply's header has won.
  await headCommunication()
  expect(new Date(now()).toJSON()).toMatch(/^2030-01-01T00:00/)
  suite.trouble('getServerTime', { status: 500 })
  // `headCommunication` catches the failure and reads undefined as an empty time. There is nothing
  // to expect: the test fails if this throws.
  await headCommunication()
})

test('only the listed hosts get cookies', () => {
  // The spaces and the capital letters show that an entry is tidied before it is compared.
  setAllowedWithCredentialsURLs(' Api.Kelvo.example ')
  expect(carriesCookies('https://api.kelvo.example/x')).toBe(true)
  // The whole host has to match. Looking for the entry anywhere in the address would send cookies
  // to both of these.
  expect(carriesCookies('https://api.kelvo.example.evil.example/x')).toBe(false)
  expect(carriesCookies('https://evil.example/api.kelvo.example')).toBe(false)
  // An entry may be a full address, of which only the host counts: /x gets cookies although the
  // entry names /api/.
  setAllowedWithCredentialsURLs('https://own.example/api/')
  expect(carriesCookies('https://own.example/x')).toBe(true)
})

test('nothing goes to a server with a wrong certificate', async () => {
  const { suite, chat } = await openApp({ as: 'E1001' })
  fakeDevice.become('android')
  // The fake device answers for the certificate, so the demo server itself needs none.
  // `checkCertificate` also wants `sslPinning` on, which is why it is switched on next and off
  // again at the end.
  fakeDevice.isCertificateRight = false
  settings.sslPinning = true
  // The catch is attached at once: the call is rejected while the test is still busy with the
  // dialog, and would otherwise count as an unhandled rejection.
  const checked = coreService.post('CheckSessionIsAlive', undefined, unread).catch(error => error.name)
  await expect.element(message.getByText(/This connection is not secure/)).toBeVisible()
  await message.getByRole('button', { name: 'Cancel' }).click()
  expect(await checked).toBe('AbortError')
  expect(suite.asked('CheckSessionIsAlive')).toHaveLength(0)
  // The chat opens a connection of its own. Dropped first, it has to connect anew, and then gives
  // undefined where the call above was rejected.
  chat.drop()
  expect(await connectChatSocket()).toBeUndefined()
  settings.sslPinning = false
})

// In these rows the message goes with the reader and not with the sound of the key. `claim_edit`
// sounds like a change but gives a list, so trying again does no harm; `check_vocher_root_id`
// sounds like a question but its reply is left unread, so it may have changed something.
test.each([
  ['applyLeave', /know yet whether it has arrived/, 'Ok', unread],
  ['check_vocher_root_id', /know yet whether it has arrived/, 'Ok', unread],
  ['getTrips', /^Unable to connect/, 'Retry', list(text)],
  ['claim_edit', /^Unable to connect/, 'Retry', list(text)],
] as const)(
  'where no answer to %s comes, the user reads %s, and %s is the main button',
  async (key, told, main, reader) => {
    const { suite } = await openApp({ as: 'E1001' })
    // The reply is held and never released, so the timeout of 300 ms below is what ends the call.
    suite.hold(key)
    const asked = coreService
      .post<string, unknown, unknown>(key, {}, reader, { timeout: 300 })
      .catch(error => error.name)
    await expect.element(message.getByText(told)).toBeVisible()
    await expect.element(message.getByRole('button').last()).toHaveTextContent(main)
    await message.getByRole('button', { name: /Ok|Cancel/ }).click()
    expect(await asked).toBe('AbortError')
  },
)

test('whoever is asked to try again reads that the first try may have arrived', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  suite.trouble('applyLeave', { status: 502 })
  // The call itself is quiet, so the dialog comes from `insist`. A 502 leaves open whether the
  // change was made, and the text must say so in place of "It was not sent."
  const send = () => coreService.post('applyLeave', {}, unread, { quiet: true })
  const asked = insist(send, 'It was not sent.').catch(error => error.name)
  await expect.element(message.getByText(/know yet whether it has arrived/)).toBeVisible()
  await message.getByRole('button', { name: 'Ok' }).click()
  expect(await asked).toBe('AbortError')
})

/**
 * Both ends become a text, "done" or the error's name and message. So the promise never rejects,
 * and a test may answer the dialog before it awaits the result.
 */
const optOut = (transactionId: Id) =>
  microService.post('optOutOfPromotion', { transactionId }, unread, harmless).then(() => 'done', String)

test('where a harmless change loses its answer the app tries again by itself, and a refusal as done is good', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'settings' })
  const { promotionExercise } = await getPromotionOptOutData()
  // The change is made and only its answer gets lost. The second try is then refused because it is
  // already done, and after a lost answer that counts as success: two requests, one "done".
  suite.trouble('optOutOfPromotion', { isLost: true })
  expect(await optOut(promotionExercise.transactionId)).toBe('done')
  expect(suite.asked('optOutOfPromotion')).toHaveLength(2)
  // Without a lost answer before it, the same refusal is one.
  const refused = optOut(promotionExercise.transactionId)
  await message.getByRole('button').click()
  expect(await refused).toMatch('AbortError')
})

test('of two changes beside the work the newer one wins, though the older one is tried again', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  // Both calls change the same item, so the order in which they reach the server decides what
  // stays there.
  const set = (value: number) =>
    microService.post('updateMenuItem', { id: 1, value }, unread, { ...harmless, quiet: true })
  suite.trouble('updateMenuItem', { status: 504 })
  await Promise.all([set(1), set(0)])
  // The second change waits until the first is through, its repeat included. Sent side by side,
  // they could arrive as 1, 0, 1 and leave the older value.
  expect(suite.asked('updateMenuItem').map(({ body }) => body.value)).toEqual([1, 1, 0])
})

test('what waits for another change beside the work does not outlive the login', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  const set = (value: number) =>
    microService
      .post('updateMenuItem', { id: 1, value }, unread, { ...harmless, loader: false })
      .catch(error => error.name)
  suite.hold('updateMenuItem')
  const both = Promise.all([set(1), set(0)])
  // One request is held although two changes were made: the other still waits its turn. Logging
  // out must end both, and the waiting one must not go out under the next login.
  await expect.poll(() => suite.held).toBe(1)
  logoutApp()
  expect(await both).toEqual(['AbortError', 'AbortError'])
  expect(suite.asked('updateMenuItem')).toHaveLength(1)
})

test('a change that the user gave up while it hung is not tried again after a newer one', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  const set = (value: number) => microService.post('updateMenuItem', { id: 1, value }, unread, harmless)
  // `hold` gives back the function that lets the reply go, here as a 504.
  const fail = suite.hold('updateMenuItem', { status: 504 })
  const given = set(1).catch(error => error.name)
  await expect.poll(() => suite.held).toBe(1)
  // Set before the first reply is let go, this hold catches the app's own next try. That one is
  // what hangs when the user cancels, while the newer change goes through.
  const release = suite.hold('updateMenuItem', { status: 504 })
  fail()
  await message.getByRole('button', { name: 'Cancel' }).click()
  expect(await given).toBe('AbortError')
  await set(0)
  release()
  // Time enough for a further try, which would come after the newer change and put the older value
  // back.
  await pause(4000)
  expect(suite.asked('updateMenuItem').at(-1)?.body.value).toBe(0)
})

const getRaised = () => microService.get('raised', undefined, list(record({ id, subject: text })), quiet)

/**
 * `addsTo` gets three things: how to read the list, how to know the sent row in it, and what to
 * answer with once it is found. Here that is the row's id, just what the server would have
 * replied, so the caller can't tell a found answer from a received one.
 */
const raise = (subject: string, { file, timeout }: { file?: File; timeout?: number } = {}) =>
  microService.post('raise', formWith({ subject, file }), id, {
    timeout,
    ...addsTo(
      getRaised,
      one => one.subject === subject,
      one => one.id,
    ),
  })

/** A server that adds what is raised to a list, or to one of another place. */
async function openRaising() {
  // The list starts with one row, "Lift" with id 1, and new rows go on top with the next number.
  // So the first row added in a test is 2, the second 3, and the ids in the expectations tell how
  // many were really added.
  const { suite, online } = await openApp({ as: 'E1001', route: 'settings' })
  // A change of the app's own would outdate what a test has read, and the last one follows the page.
  await expect.poll(() => suite.asked('logUserIpAfterLogin')).toHaveLength(1)
  await untilCalm(suite)
  const rows = [{ id: 1, subject: 'Lift' }]
  const add = (subject: string) => rows.unshift({ id: rows.length + 1, subject })
  const { find } = suite.features
  // Only `raised` and `raise` are answered here; other keys go to the former `find`, called on its
  // own object because it was taken off it. `add` gives the new length, which is never 0, so `&&`
  // goes on to the new row's id. With a `place` nothing is added.
  suite.features.find = (server, key) => {
    const answers: Record<string, Answer> = {
      raised: () => rows,
      raise: ({ body }) => (body.place ? 1 : add(body.subject) && rows[0]!.id),
    }
    const answer = answers[key]
    return answer ? { answer, file: '', isOpen: false } : find.call(suite.features, server, key)
  }
  // The suite's features get their own `find` back, also where the test fails.
  onTestFinished(() => {
    suite.features.find = find
  })
  return { suite, add, online }
}

test.each([true, 200, 204])('what was added though no answer can be read is found (%s)', async isLost => {
  const { suite } = await openRaising()
  suite.trouble('raise', { isLost })
  // A "Lift" with id 1 stood there before. The answer has to be 2: the subject alone would also
  // fit the old row.
  expect(await raise('Lift')).toBe(2)
  expect(suite.asked('raise')).toHaveLength(1)
})

test.each([null, {}, 'Ok'])('a reply of %o is neither a no nor an empty list', async reply => {
  const { suite } = await openRaising()
  suite.trouble('raised', { reply })
  // Read as an empty list, such a reply would tell that nothing has arrived, and a change would be
  // sent twice.
  expect(await getRaised().catch(failureText)).toBe('Check your connection, then try again.')
  // Two replies, for the two sends below. With "Ok" only the first of them is made.
  suite.trouble('applyLeave', { reply, times: 2 })
  const send = (anyCode = false) => coreService.post('applyLeave', {}, unread, { quiet: true, anyCode })
  expect(await send().catch(failureText)).toMatch(/know yet whether it has arrived/)
  // Whoever judges the code themselves may take a word for an answer.
  if (reply !== 'Ok') expect(await send(true).catch(failureText)).toMatch(/know yet whether it has arrived/)
})

test('what has not arrived is said so', async () => {
  const { suite, add } = await openRaising()
  // A 504 alone adds no row. The list can be read and lacks "Lamp", so the message may say
  // outright that it has not arrived.
  suite.trouble('raise', { status: 504 })
  const lost = raise('Lamp')
  await expect.element(message.getByText('It has not arrived. Please try again.')).toBeVisible()
  // Recorded late, it isn't sent again.
  add('Lamp')
  // Retry looks at the list before it sends. It finds the row that came in the meantime and takes
  // its id, 2, as the answer.
  await message.getByRole('button', { name: 'Retry' }).click()
  expect(await lost).toBe(2)
  expect(suite.asked('raise')).toHaveLength(1)
})

/** Lets no answer through for now, though the phone thinks that it is connected. */
function cutOff() {
  const connected = window.fetch
  const end = () => {
    window.fetch = connected
  }
  onTestFinished(end)
  // The request does reach the suite; only its answer is lost, with the error that a browser's
  // fetch gives without a network. The function that is returned ends this early, and the end of
  // the test does so in any case.
  window.fetch = async (...asked) => {
    await connected(...asked)
    await pause(300)
    throw new TypeError('Failed to fetch')
  }
  return end
}

test.each(['a gateway', 'the app'])(
  'what came to its list long after %s gave it up is not sent again, however soon Retry is pressed',
  async who => {
    const { suite } = await openRaising()
    const former = await getRaised()
    // The list is frozen as it was before, so the row that the held request adds can't be seen
    // yet.
    suite.alter('raised', () => former)
    const release = suite.hold('raise', who === 'a gateway' ? { isLost: 504 } : {})
    // Either way the sender gives up after about 2.5 seconds: by the gateway's 504 once the reply
    // is released, or by the app's own timeout.
    const sent = raise('Lamp', { timeout: who === 'a gateway' ? undefined : 2500 })
    await expect.poll(() => suite.held).toBe(1)
    await pause(2500)
    release()
    await message.getByRole('button', { name: 'Retry' }).click()
    // Five more seconds with the frozen list. Had Retry sent at the first look that shows nothing,
    // `raise` would stand in the log twice.
    await pause(5000)
    suite.alter('raised', all => all)
    expect(await sent).toBe(2)
    expect(suite.asked('raise')).toHaveLength(1)
  },
)

test('whoever loses the signal after sending reads that it may have arrived, and Retry sends it once', async () => {
  const { suite, online } = await openRaising()
  await getRaised()
  const connect = cutOff()
  const sent = raise('Lamp')
  // The signal may go only once the request is out; before that nothing would be sent and there
  // would be no doubt.
  await expect.poll(() => suite.asked('raise').length).toBe(1)
  online(false)
  await expect.element(message.getByText(/know yet whether it has arrived. Please check/)).toBeVisible()
  await message.getByRole('button', { name: 'Retry' }).click()
  // Still without a signal they read the same.
  await expect.element(message.getByText(/know yet whether it has arrived. Please check/)).toBeVisible()
  // Both are needed: `connect` lets answers through again, and `online` tells the app that it has
  // a network.
  connect()
  online(true)
  await message.getByRole('button', { name: 'Retry' }).click()
  expect(await sent).toBe(2)
  expect(suite.asked('raise')).toHaveLength(1)
})

test.each([0, 3000])(
  'who sends another sum in place of what got lost reads that it has arrived, though its list takes %i ms',
  async ms => {
    const { suite, online } = await openRaising()
    await getRaised()
    const connect = cutOff()
    const lost = raise('3000').catch(error => error.name)
    await expect.poll(() => suite.asked('raise').length).toBe(1)
    online(false)
    await message.getByRole('button', { name: 'Ok' }).click()
    expect(await lost).toBe('AbortError')
    connect()
    online(true)
    // The list is held from now on; what the timer runs later is the function that releases it.
    // With 3000 the question has to wait for a slow list and must not be skipped.
    setTimeout(suite.hold('raised'), ms)
    const corrected = raise('3500')
    await expect.element(message.getByText(/^What you sent at .* has arrived/)).toBeVisible()
    // The corrected sum waits for the user's word. Sent at once, it would stand beside the 3000
    // that has already arrived.
    expect(suite.asked('raise')).toHaveLength(1)
    // Who has looked means it.
    await message.getByRole('button', { name: 'Send' }).click()
    // The lost 3000 took id 2, so the corrected one is 3.
    expect(await corrected).toBe(3)
  },
)

test.each([500, 503])(
  'what its server did before it failed with %s is not done again by Retry',
  async status => {
    const { suite } = await openRaising()
    // The row is added and the failure comes after it, so even a plain 500 doesn't prove that
    // nothing was done.
    suite.trouble('raise', { isLost: status })
    const sent = raise('Lamp')
    await message.getByRole('button', { name: 'Retry' }).click()
    expect(await sent).toBe(2)
    // The id came from the list and not from a second request.
    expect(suite.asked('raise')).toHaveLength(1)
  },
)

test.each([{ status: 500 }, { status: 504 }, { reply: null }])(
  'what its server has failed at, or nobody answered, goes out again at once by Retry (%o)',
  async trouble => {
    const { suite } = await openRaising()
    // Here no row is added, so the id 2 can only come from the request that Retry sends.
    suite.trouble('raise', trouble)
    const sent = raise('Lamp')
    await message.getByRole('button', { name: 'Retry' }).click()
    expect(await sent).toBe(2)
    // Who waits for a late one looks every other second.
    expect(suite.asked('raised').length).toBeLessThan(8)
  },
)

test('with its list on show a change asks for nothing more, though the app counts the pages that open', async () => {
  const { suite } = await openRaising()
  await getRaised()
  // To know a new row, `raise` needs the list from before it. The one just read serves, and
  // counting an opened page in between must not make it outdated; that would cost a second
  // request.
  await track('settings', 'opened', 'Mobile')
  await raise('Lamp')
  expect(suite.asked('raised')).toHaveLength(1)
})

test('what got lost says nothing of something else, nor of another place', async () => {
  const { suite, add } = await openRaising()
  suite.trouble('raise', { status: 504 })
  const lost = raise('Lamp').catch(error => error.name)
  await message.getByRole('button', { name: 'Cancel' }).click()
  expect(await lost).toBe('AbortError')
  // The same key and subject, but a list that already shows a "Lamp". The lost one belongs to
  // another list, so this goes out without a question: nobody answers a dialog here.
  const other = addsTo(async () => [{ subject: 'Lamp' }], { subject: 'Lamp' })
  await microService.post('raise', { subject: 'Lamp', place: 2 }, unread, other)
  expect(suite.asked('raise')).toHaveLength(2)

  suite.trouble('raise', { status: 504 })
  // The name is the same and the content differs, so a comparison by file name would take the two
  // for one.
  const photo = (content: string) => new File([content], 'photo.jpg')
  const late = raise('Bell', { file: photo('the gate') }).catch(error => error.name)
  await message.getByRole('button', { name: 'Cancel' }).click()
  expect(await late).toBe('AbortError')
  add('Bell')
  // Another subject is enough to raise the question, as it may be meant in place of the "Bell"
  // that got through late.
  const door = raise('Door')
  await expect.element(message.getByText(/^What you sent at .* has arrived/)).toBeVisible()
  await message.getByRole('button', { name: 'Send' }).click()
  // "Lift" is 1 and the late "Bell" 2, so "Door" is 3 and the "Bell" with the other photo 4. The
  // lost "Lamp" was never added and has no number.
  expect(await door).toBe(3)
  // What stands there has another photo.
  expect(await raise('Bell', { file: photo('the back door') })).toBe(4)
})

test.each(['Lamp', 'Door'])('what got lost on its way can be sent after a new %s', async other => {
  const { suite } = await openRaising()
  const photo = new File(['the gate'], 'photo.jpg')
  await getRaised()
  suite.trouble('raise', { status: 504 })
  // With the list unreadable too, the app can't tell whether the change has arrived and has to
  // leave the lost one open. `times: 0` below ends this.
  suite.trouble('raised', { status: 504, times: 99 })
  const lost = raise('Lamp', { file: photo }).catch(error => error.name)
  await message.getByRole('button', { name: 'Ok' }).click()
  expect(await lost).toBe('AbortError')
  suite.trouble('raised', { times: 0 })
  await raise(other)
  await raise('Lamp', { file: photo })
  // "Lift", the new one and the "Lamp" with its photo. Were the plain "Lamp" taken for the lost
  // one, the last `raise` would end in a question that nobody answers.
  expect(await getRaised()).toHaveLength(3)
})

test.each([
  { when: 'a moment later', answer: 'Cancel', ends: 'AbortError', sent: 1 },
  { when: 'a moment later', answer: 'Send', ends: 3, sent: 2 },
  // The app itself leads back to what may have arrived.
  { when: 'hours later', answer: 'Cancel', ends: 'AbortError', sent: 1 },
])('whoever sends $when what has arrived is asked whether they mean another one: $answer', async one => {
  const { suite } = await openRaising()
  await getRaised()
  // The row is added, but the user can't be told so while the list fails. The lost change stays in
  // `sessionVars.unanswered`, with the time that the later question names.
  suite.trouble('raise', { isLost: true })
  suite.trouble('raised', { status: 504, times: 99 })
  const lost = raise('Lamp').catch(error => error.name)
  await message.getByRole('button', { name: 'Ok' }).click()
  expect(await lost).toBe('AbortError')
  const [{ at: sentAt }] = [...sessionVars.unanswered!.values()] as [FirstTry]
  suite.trouble('raised', { times: 0 })
  if (one.when === 'hours later') {
    // Only `Date` is faked: the timers run on, or the polls and waits of the test would stand
    // still.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3 * 3_600_000 })
    onTestFinished(() => void vi.useRealTimers())
    // They were at work all the time.
    restartIdleTimer()
  }
  const again = raise('Lamp').catch(error => error.name)
  await expect.element(message.getByText(`What you sent at ${timeOf(sentAt)} has arrived.`)).toBeVisible()
  await message.getByRole('button', { name: one.answer }).click()
  expect(await again).toBe(one.ends)
  // Cancel leaves the one request that arrived; Send adds a second row, which gets id 3.
  expect(suite.asked('raise')).toHaveLength(one.sent)
})

test.each(['was known', 'was too slow'])(
  'what was under way when the phone ended the app is sent once where its list %s',
  async list => {
    const { suite } = await openRaising()
    // If the list was known, there is nothing to release and `answer` does nothing. Otherwise the
    // list is held, and the change goes out before anyone knows what stood there.
    const answer = list === 'was known' ? await getRaised().then(() => () => {}) : suite.hold('raised')
    const release = suite.hold('raise')
    const lost = raise('Lamp')
    await expect.poll(() => suite.asked('raise').length).toBe(1)
    // Written as JSON and read again, as it would be to outlive the app. Anything that JSON can't
    // carry would be lost here.
    const left: NonNullable<OpenChanges> = JSON.parse(JSON.stringify(openChanges()))
    const [[, first]] = left as [(typeof left)[0]]
    // An hour earlier, so that the time in the question shows that it comes from the entry taken
    // back and not from this run.
    first.at -= 3_600_000
    answer()
    release()
    // The change ends well here and closes its own entry. Taking back the copy then puts the app
    // where a restart would have left it: one row arrived, its answer unknown.
    await lost
    takeBackChanges(left)
    const again = raise('Lamp').catch(error => error.name)
    await expect.element(message.getByText(`What you sent at ${timeOf(first.at)} has arrived.`)).toBeVisible()
    await message.getByRole('button', { name: 'Cancel' }).click()
    expect(await again).toBe('AbortError')
    expect(suite.asked('raise')).toHaveLength(1)
  },
)

test.each([
  ['a record', (one: object) => one],
  ['a form', (one: Record<string, string>) => formWith(one)],
])('%s is known again after a new login, and never taken for another', (_, made) => {
  // `sentAs` gives a function whose result names the change. The login's tokens must not count in
  // it, or nothing would be known again after a new login; the sum must, down to 300 against 3000.
  const nameOf = (AuthToken: string, sum: string) =>
    sentAs('raise', made({ AuthToken, Token: AuthToken, sum }))()
  expect(nameOf('second', '3000')).toBe(nameOf('first', '3000'))
  expect(nameOf('first', '300')).not.toBe(nameOf('first', '3000'))
})

test.each([
  ["Anita's  lamp", 'Anita&#39;s lamp', true],
  ['A lamp for the second floor, please', 'A lamp for the second…', true],
  ['A lamp', 'A lam', false],
  ['A lamp', 'A &lt;lamp&gt;', false],
])('%s is known again in a list that says "%s": %s', (sent, given, isKnown) => {
  // Spaces and HTML entities don't count, and a text may be cut where an ellipsis says so. "A lam"
  // has none and so is another text, and the brackets of "<lamp>" are part of what was written.
  expect(isAsSent(given, sent)).toBe(isKnown)
})

test.each(['fails', 'is late'])(
  'what has begun is not begun again where the list that shows it %s at first',
  async trouble => {
    const { suite } = await openRaising()
    // `seenBy` asks a yes-or-no question where `addsTo` looks for a row. More than the one row
    // from the start means that it has begun.
    const hasBegun = async () => (await getRaised()).length > 1
    const begin = () => microService.post('raise', { subject: 'Trip' }, unread, seenBy(hasBegun))
    suite.trouble('raise', { isLost: true })
    suite.trouble('raised', { status: 504, times: 99 })
    const lost = begin().catch(error => error.name)
    await message.getByRole('button', { name: 'Ok' }).click()
    expect(await lost).toBe('AbortError')
    suite.trouble('raised', { status: 500 })
    // The list is held now and released after three seconds. Until then `begin` must wait and not
    // send.
    if (trouble === 'is late') setTimeout(suite.hold('raised'), 3000)
    const again = begin()
    // Where the list fails, it is unknown whether it has begun, so the user gets Retry, which
    // reads the list again.
    if (trouble === 'fails') await message.getByRole('button', { name: 'Retry' }).click()
    await again
    expect(suite.asked('raise')).toHaveLength(1)
  },
)

test('who has said that they mean another one is not asked again where its answer gets lost, too', async () => {
  const { suite } = await openRaising()
  /** While the list can't be read either. */
  const lose = async (sent: Promise<unknown>, release: () => void, answer: string) => {
    sent.catch(() => {})
    await expect.poll(() => suite.held).toBe(1)
    suite.trouble('raised', { status: 504, times: 99 })
    release()
    await expect.element(message.getByText(/know yet whether it has arrived/)).toBeVisible()
    suite.trouble('raised', { times: 0 })
    await message.getByRole('button', { name: answer }).click()
  }
  const first = suite.hold('raise', { isLost: true })
  await lose(raise('Lamp'), first, 'Ok')
  const second = suite.hold('raise', { isLost: true })
  const another = raise('Lamp')
  await message.getByRole('button', { name: 'Send' }).click()
  await lose(another, second, 'Retry')
  // The second "Lamp" is found under id 3. Retry must neither ask again because of the first one,
  // id 2, nor send a third.
  expect(await another).toBe(3)
  expect(suite.asked('raise')).toHaveLength(2)
})

test('what got lost and was sent again may be sent once more', async () => {
  const { suite } = await openRaising()
  suite.trouble('raise', { status: 504 })
  const lost = raise('Lamp')
  await message.getByRole('button', { name: 'Retry' }).click()
  expect(await lost).toBe(2)
  // The first loss was settled by Retry, so the same subject is a new wish and goes out without a
  // question.
  expect(await raise('Lamp')).toBe(3)
})

test('something else that is new meanwhile is not taken for what was sent: the user is told to look', async () => {
  const { suite, add } = await openRaising()
  suite.trouble('raise', { status: 504 })
  const release = suite.hold('raise', { status: 504 })
  const sent = raise('Lamp')
  await expect.poll(() => suite.asked('raise').length).toBe(1)
  // The list has grown, but by something else. That proves neither that "Lamp" has arrived nor
  // that it hasn't, so the doubt is told.
  add('Door')
  release()
  await expect.element(message.getByText(/know yet whether it has arrived/)).toBeVisible()
  // Who has looked means it.
  await message.getByRole('button', { name: 'Retry' }).click()
  // "Door" took id 2 in the meantime, so "Lamp" is 3.
  expect(await sent).toBe(3)
  expect(suite.asked('raise')).toHaveLength(2)
})

test('a new one that reads like another is not overlooked', async () => {
  const { suite } = await openRaising()
  // Without their ids the old and the new "Lift" read alike. A comparison by content would find
  // nothing new and wrongly say that it has not arrived.
  const subjects = async () => (await getRaised()).map(({ subject }) => ({ subject }))
  suite.trouble('raise', { isLost: true })
  const sent = microService
    .post('raise', { subject: 'Lift' }, unread, addsTo(subjects, { subject: undefined }))
    .catch(error => error.name)
  await expect.element(message.getByText(/know yet whether it has arrived/)).toBeVisible()
  await message.getByRole('button', { name: 'Ok' }).click()
  expect(await sent).toBe('AbortError')
})

test.each([
  'The help desk is closed.',
  'You have no access to these requests.',
  'There is no such request.',
  'Payroll data is not released yet.',
  'Payroll data is not available.',
  'Payroll data could not be loaded.',
  'No active session found.',
  'No connection available.',
  'User details not found.',
])('a list that is refused with "%s" does not tell that nothing has arrived', async words => {
  const { suite } = await openRaising()
  // These refusals leave open what the list holds. "No active session found." has the shape of an
  // empty list, but a server without a session could not look.
  suite.trouble('raised', { refuse: words, times: 9 })
  suite.trouble('raise', { isLost: true })
  const sent = raise('Lamp').catch(error => error.name)
  await expect.element(message.getByText(/know yet whether it has arrived/)).toBeVisible()
  await message.getByRole('button', { name: 'Ok' }).click()
  expect(await sent).toBe('AbortError')
})

test.each([
  'No data found',
  'Ok',
  'You have no requests.',
  'There are no pending leave requests.',
  'No claims yet',
  'No documents',
  'Leave data does not exist.',
  'No records to display',
  'No bookings found for the selected period.',
  'Nothing found!!',
  'Sorry, no data found for the selected user.',
  'No record found for this employee.',
  'No family members added',
  'No service requests found.',
  '0 records found',
  'No vendor mapped',
  'Successfully fetched data',
  'Data not available',
])('the first one in a list that said "%s" is found there', async words => {
  const { suite } = await openRaising()
  // Only the first look is refused; the one after the loss shows the rows. Taken as an empty list,
  // the refusal gives something to compare with, so the new row stands out.
  suite.trouble('raised', { refuse: words })
  suite.trouble('raise', { isLost: true })
  expect(await raise('Lamp')).toBe(2)
})

test.each([
  [401, 'Unable to confirm your login. Please try again.', 'Retry'],
  [403, 'This is not yours.', 'Ok'],
  [413, 'This is too large to send. Please shorten it, or choose a smaller file.', 'Ok'],
  [429, 'There are too many requests right now. Please wait a minute, then try again.', 'Retry'],
  [500, 'Unable to connect. Please try again.', 'Retry'],
])('a failure with %s says "%s" and offers %s', async (status, told, main) => {
  await openApp({ as: 'E1001', route: 'settings' })
  // Only the 403 carries words meant for the user. With the other statuses the server's own text
  // is technical and must not show up in the message.
  const reply = { message: status === 403 ? 'This is not yours.' : 'SqlException: login failed for svc_hr' }
  const failure = new RequestError('', status, JSON.stringify(reply))
  const answer = ajaxErrorCall(failure, true)
  await expect.element(message.getByText(told)).toBeVisible()
  await message.getByRole('button', { name: main }).click()
  // `ajaxErrorCall` answers whether to try again: true for Retry, false where Ok only closes the
  // message.
  expect(await answer).toBe(main === 'Retry')
})

test('who is asked whether to send another one answers that alone', async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  const another = Object.assign(new RequestError('It has arrived.'), { retryText: 'Send' })
  // Failures that come together can share one message, as the refused calls above do. One with a
  // `retryText` asks something of its own and has to get a dialog to itself.
  const answers = [new RequestError('', 500), another].map(failure => ajaxErrorCall(failure, true))
  const asked = (told: string) => message.filter({ hasText: told })
  await asked('It has arrived.').getByRole('button', { name: 'Cancel' }).click()
  await asked('Unable to connect').getByRole('button', { name: 'Retry' }).click()
  // The dialogs were answered in reverse, and the answers still belong to their own failures:
  // Retry to the first, Cancel to the second.
  expect(await Promise.all(answers)).toEqual([true, false])
})

test('offline one message stands and nothing is sent', async () => {
  const { suite, online } = await openApp({ as: 'E1001' })
  online(false)
  const asked = otherService('_pms_base')('x', {}, unread).catch(error => error.name)
  // Still offline, Retry brings the same message back, which the next line cancels. No try reaches
  // the suite.
  await message.getByRole('button', { name: 'Retry' }).click()
  await message.getByRole('button', { name: 'Cancel' }).click()
  expect(await asked).toBe('AbortError')
  expect(suite.asked('x')).toHaveLength(0)

  // One that a screen should have shown, and didn't.
  const uncaught = ajaxErrorCall(new RequestError(''))
  await expect.element(message.getByText(/Check your network connection/)).toBeVisible()
  await message.getByRole('button').click()
  await uncaught
})

/**
 * With this, code 0 is a refusal, even for a list; left out, it may mean that there is nothing.
 */
const strict = { zeroIsNone: false }

// A bare list does without a code, and "1" as a text is as good as 1. With code 0 the rows still
// count if there are any, even beside a message. A refusal tells the server's message, wherever it
// stands, then the caller's `fallback`, then the general text.
test.each([
  { reply: [4], read: ['4'] },
  { reply: { code: '1', data: null }, read: [] },
  { reply: { code: 0, data: 'No data found' }, read: [] },
  { reply: { code: 0, data: [4], message: 'Closed' }, read: ['4'] },
  { reply: { code: 0, data: { message: 'Closed' } }, asked: strict, told: 'Closed' },
  { reply: { code: 0, message: null }, asked: { ...strict, fallback: 'No years' }, told: 'No years' },
  { reply: { code: 2, message: null }, told: 'Something went wrong. Please try again.' },
])('the reply $reply is read or told', async ({ reply, asked, read, told }) => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  suite.trouble('get_leave_years', { reply })
  const answer = microService.get('get_leave_years', undefined, list(text), { ...asked, quiet: true })
  // `failureText` turns a failure into what the user would read, so one comparison serves both
  // kinds of rows.
  expect(await answer.catch(failureText)).toEqual(read ?? told)
})

test('only a list can be empty: code 0 in place of a record is a failure, and its reason is told', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'settings' })
  const year = record({ year: text, months: list(text) })
  // Two replies, one for each of the calls below, which differ in their reader and options.
  suite.trouble('get_leave_years', { reply: { code: 0, message: 'Closed' }, times: 2 })
  const answer = microService.get('get_leave_years', undefined, year, { quiet: true })
  // The failure is still marked as "none", so a caller can tell it from a broken connection.
  expect(await answer.catch(error => [isNone(error), failureText(error)])).toEqual([true, 'Closed'])
  // `first` allows for a missing record, so with `orNone` the same reply gives undefined and no
  // failure.
  expect(await microService.get('get_leave_years', undefined, first(year), orNone)).toBeUndefined()
})
