/*
 * Runs the punch flow in a browser against a simulated server and a fake device, from the tap to
 * the recorded punch. Most tests set the company's rules before the app opens, make calls fail,
 * hang or lose their answers, and then compare the buttons offered, the texts shown and the
 * punches the server holds. Many turn on one question: what the app may offer while it does not
 * know whether a punch arrived. Tests that fake the date or change a setting put it back when they
 * finish.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { lookAgain } from '#base/lookAgain'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { getDeviceInformation } from '#device/information'
import { writeSecret } from '#device/secrets'
import { dayLastSeen } from '#features/time/attendance/atWork'
import { isCovered } from '#frame/loader'
import { navigate, reloadPage } from '#frame/pages'
import { boundDevices } from '#suite/account/account'
import type { Company } from '#suite/company'
import { surveysOf } from '#suite/company/outside'
import { addRequest } from '#suite/requests'
import { localTime } from '#suite/sent'
import type { Suite } from '#suite/suite'
import { punchesOf } from '#suite/time/punch'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { button, marks, sees } from '#tests/taps'
import { clockText } from '#ui/dayName'

/** Popups stand after the page, whose parts may offer the same. */
const retry = () => button('Retry').last()
/**
 * Reads the buttons as they stand at this moment, in page order and without waiting, so tests poll
 * it until the list is right. The pattern leaves out a button called just "Punch".
 */
const offers = () =>
  button(/^Punch (in|out)$/)
    .elements()
    .map(element => element.textContent!.trim())
/**
 * This is the server's own list, so pushing to it or popping from it stages punches that the app
 * knows nothing of.
 */
const punches = (suite: Suite) => punchesOf(suite.company('DEMO'))

const open = (rules: Company['configuration'], as: string | undefined = 'E1001') =>
  openApp({
    as,
    now: '2026-03-17T08:56:00',
    // Overwrites only the rules given; the rest of the company's configuration stays.
    prepare: suite => Object.assign(suite.company('DEMO').configuration, rules),
  })

/**
 * The fake device stands here unless a test moves it.
 */
const place = { latitude: 18.5204, longitude: 73.8567, address: expect.stringContaining('Plant 2') }
/**
 * What a punch carries when no position was asked for or the employee declined: zeros and a marker
 * instead of an address.
 */
const noPlace = { latitude: 0, longitude: 0, address: 'not_required' }
/**
 * Rules 1 and 3 share this beginning and differ in how the sentence ends.
 */
const mandatory = 'You have chosen not to track your location.Your organization has made this mandatory'

// A rule may come as a number or as text, and a missing one acts like 0: no question and no
// position. Declining stops the punch under 1 and 3. Under 2 it is explained and the punch goes
// out without a position, so that row has both a text and something sent.
test.each([
  { rule: undefined, sent: noPlace },
  { rule: '0', sent: noPlace },
  { rule: 1, answer: 'Ok', sent: place },
  { rule: 1, answer: 'Cancel', told: `${mandatory} and hence you cannot Login / Punch In.` },
  { rule: '2', answer: 'Ok', sent: place },
  {
    rule: 2,
    answer: 'Cancel',
    told: 'You have chosen not to track your location hence your location details will not be captured while punching.',
    sent: noPlace,
  },
  { rule: 3, answer: 'Ok', sent: place },
  { rule: 3, answer: 'Cancel', told: `${mandatory} and hence you cannot Punch In.` },
])('under location rule $rule, answered with $answer', async ({ rule, answer, told, sent }) => {
  const { suite } = await open({ forceGeoLocation: rule })
  await button('Punch in').click()
  if (answer) await button(answer).click()
  if (told) {
    await expect.element(page.getByText(told)).toBeVisible()
    await button('Ok').click()
  }
  // An enabled button marks the end of the flow. Without this wait, an empty list could simply
  // mean that the punch was still on its way.
  if (sent) await expect.element(button('Punch out')).toBeEnabled()
  else await expect.element(button('Punch in')).toBeEnabled()
  expect(punches(suite)).toEqual(
    sent ? [expect.objectContaining({ employee: 'E1001', type: 'PUNCHIN', ...sent })] : [],
  )
})

test('whoever is signed in for somebody else is asked before that person is punched', async () => {
  const { suite } = await open({ forceGeoLocation: 0 })
  // Set once the app is open, so that the flow meets it at the tap.
  sessionVars.isProxyLogin = true
  await button('Punch in').click()
  const question = page.getByRole('dialog', { name: 'Punch in for Priya Nair?' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect.element(question).not.toBeInTheDocument()
  expect(punches(suite)).toEqual([])
  // The question comes again at the second tap. Its own button is looked up inside the dialog,
  // because the card has one of the same name.
  await button('Punch in').click()
  await question.getByRole('button', { name: 'Punch in' }).click()
  await expect.poll(() => punches(suite).length).toBe(1)
})

test('a browser that may tell where it is has nothing to ask', async () => {
  const { suite } = await open({ forceGeoLocation: 1 })
  // Rule 1 would ask first, as the table above shows; a permission already given makes that
  // question needless.
  fakeDevice.isLocationAllowed = true
  await button('Punch in').click()
  await expect.element(button('Punch out')).toBeEnabled()
  expect(punches(suite)).toMatchObject([place])
})

test('refuses a false position, and reads again after one that came too late', async () => {
  const { suite } = await open({ forceGeoLocation: 3 })
  // The app takes this reading for a fake position and records nothing.
  fakeDevice.position = { latitude: 1, longitude: 1, accuracy: 1 }
  await button('Punch in').click()
  await button('Ok').click()
  await expect
    .element(page.getByText('Your phone is using a fake location. Please turn it off and try again.'))
    .toBeVisible()
  await button('Ok').click()

  // A position that times out offers a choice. Cancel is taken first and must leave no punch
  // behind.
  fakeDevice.position = 'timeout'
  await button('Punch in').click()
  await button('Ok').click()
  await expect
    .element(
      page.getByText(
        'Your location could not be found. Please turn on location and try again, near a window if you can.',
      ),
    )
    .toBeVisible()
  await button('Cancel').click()
  await sees('No punch was recorded.')
  expect(punches(suite)).toEqual([])
  await button('Punch in').click()
  await button('Ok').click()
  await expect.element(retry()).toBeVisible()
  // The device moves before the retry, so the punch can carry 18.59 and 73.74 only if the position
  // is read anew.
  fakeDevice.position = { latitude: 18.59, longitude: 73.74, accuracy: 20 }
  await retry().click()
  await expect.element(button('Punch out')).toBeVisible()
  expect(punches(suite)).toMatchObject([{ latitude: 18.59, longitude: 73.74 }])
})

test('sends a selfie first, where the company wants one', async () => {
  const { suite } = await open({ forceGeoLocation: 0, selfieWithPunchIn: true })
  await button('Punch in').click()
  // The fake device has no photo yet, so the selfie step ends without one and the punch is given
  // up.
  await button('Ok').click()
  await expect.element(page.getByText('No punch was recorded.')).toBeVisible()

  fakeDevice.photo = new File(['me'], 'photo.jpg', { type: 'image/jpeg' })
  // Without a count the trouble meets one call only, so the retry gets through. Until the selfie
  // is stored, the punch must not go out.
  suite.trouble('uploadSelfieAfterLogin', { status: 500 })
  await button('Punch in').click()
  await button('Ok').click()
  await expect.element(page.getByText('Error in upload image, please try again.')).toBeVisible()
  expect(punches(suite)).toEqual([])
  await retry().click()
  await expect.element(button('Punch out')).toBeVisible()
  // The punch names the file as the server stored it, not the "photo.jpg" that was handed in.
  expect(punches(suite)).toMatchObject([{ selfie: expect.stringMatching(/^\d+-DEMO\.png$/) }])
})

test('lets a survey that is due come first', async () => {
  const { suite } = await open({ forceGeoLocation: 0 })
  // A mandatory survey tied to punching stands before the punch, so cancelling the survey gives up
  // the punch too.
  surveysOf(suite.company('DEMO')).push({
    surveyName: 'How was your shift?',
    surveyPath: 'shift',
    actionSource: 'punchInOut',
    isMandatory: true,
  })
  await button('Punch in').click()
  await expect.element(page.getByText('How was your shift?')).toBeVisible()
  await button('Cancel').click()
  await expect.element(page.getByText('No punch was recorded.')).toBeVisible()
  expect(punches(suite)).toEqual([])
})

test('finds out what became of a punch without an answer before it offers to repeat it', async () => {
  const { suite, online } = await open({ forceGeoLocation: 0 })
  // A 504 leaves open whether the punch was recorded. The app looks at the day, finds nothing
  // there and can therefore say that it has not arrived.
  suite.trouble('punchInOutAfterLogin', { status: 504 })
  await button('Punch in').click()
  await sees('It has not arrived. Please try again.')
  await retry().click()
  await expect.element(button('Punch out')).toBeVisible()
  expect(punches(suite)).toHaveLength(1)

  suite.trouble('punchInOutAfterLogin', { status: 504 })
  await button('Punch out').click()
  await sees('It has not arrived. Please try again.')
  // Recorded late, it isn't sent again, whichever button is tapped.
  await button('Cancel').click()
  await expect.element(button('Punch out')).toBeEnabled()
  punches(suite).push({ ...punches(suite)[0]!, type: 'PUNCHOUT', time: suite.now() })
  await button('Punch out').click()
  await expect.element(button('Punch in')).toBeVisible()
  // Three calls: the first punch in, its retry and the punch out that got the 504. The last tap
  // found the late record and sent nothing.
  expect(suite.asked('punchInOutAfterLogin')).toHaveLength(3)
  // Taking the record away and having the app look again brings back the state of being in, from
  // which the next part starts.
  punches(suite).pop()
  lookAgain.tell(true)
  await expect.element(button('Punch out')).toBeVisible()

  suite.setTime(Date.parse('2026-03-17T18:05:00'))
  suite.trouble('punchInOutAfterLogin', { status: 504 })
  // Now the day cannot be read either, so the app can only say that it does not know.
  suite.trouble('GetEmployeeAttendance', { status: 500, times: 99 })
  punches(suite).push({ ...punches(suite)[0]!, type: 'PUNCHOUT', time: suite.now() })
  await button('Punch out').click()
  await sees(/know yet whether it has arrived/)
  suite.trouble('GetEmployeeAttendance', { times: 0 })
  // With the day readable again, Retry looks before it sends and finds the punch that was pushed
  // above.
  await retry().click()
  await expect.element(button('Punch in')).toBeVisible()
  expect(punches(suite)).toHaveLength(2)

  online(false)
  await button('Punch in').click()
  await expect.element(page.getByText('Check your network connection and try again.')).toBeVisible()
  // One more call than before, for the punch out at 18:05. The tap without a network sent nothing.
  expect(suite.asked('punchInOutAfterLogin')).toHaveLength(4)
})

test('without a network the card keeps the day, with the punch that has just gone out, and who comes back finds it', async () => {
  const { suite, online } = await open({ forceGeoLocation: 0 })
  await expect.poll(offers).toEqual(['Punch in'])
  // The server records the punch at once while its answer waits, which leaves room to cut the
  // network in between.
  const answer = suite.hold('punchInOutAfterLogin')
  await button('Punch in').click()
  await expect.poll(() => punches(suite)).toHaveLength(1)
  // From here on the day cannot be fetched again, so the card has to add the punch to what it
  // already knows.
  online(false)
  answer()
  await sees(/^Punched in, 8:56/)
  // Looks at the card twice: as it stands, and after leaving the page and coming back.
  for (const isBack of [false, true]) {
    if (isBack) {
      navigate('holiday_list')
      // Waits until the old card is gone; otherwise the checks could pass on what was still on the
      // screen.
      await expect.element(button('Current Location')).not.toBeInTheDocument()
      navigate('home')
    }
    await sees('In 8:56 am')
    await expect.poll(offers).toEqual(['Punch out'])
  }

  // The gate has seen what the phone couldn't.
  punches(suite).push({ ...punches(suite)[0]!, type: 'PUNCHOUT', time: suite.now() + 1000 })
  // With the network back, the server's day replaces the one the card had kept.
  online(true)
  await expect.poll(offers).toEqual(['Punch in'])
})

test('a day that is remembered says nothing of the next one', async () => {
  await open({ forceGeoLocation: 0 })
  await button('Punch in').click()
  await expect.poll(offers).toEqual(['Punch out'])
  expect(dayLastSeen()).toMatchObject({ isIn: true, day: { swipes: [{ type: 'In' }] } })
  // Only the date is faked, so timers and waits go on as usual. One day later, the remembered
  // punch must no longer count as being in.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 })
  onTestFinished(() => void vi.useRealTimers())
  expect(dayLastSeen()).toMatchObject({ isIn: false, day: { swipes: [] } })
})

test('a punch that waited for the network has its address', async () => {
  const { suite, online } = await open({ forceGeoLocation: 1 })
  fakeDevice.isLocationAllowed = true
  await expect.poll(offers).toEqual(['Punch in'])
  // Cut only after the day has loaded, so that it is the punch itself that meets the missing
  // network.
  online(false)
  await button('Punch in').click()
  await sees('Check your network connection and try again.')
  online(true)
  await retry().click()
  // The expected place includes an address, so the lookup has to be made, or made again, once the
  // network is back.
  await expect.poll(() => punches(suite)).toMatchObject([place])
})

// In the first row the server has the punch and only the answer is lost; in the second the punch
// itself fails.
test.each([
  { trouble: 'got lost', answer: { isLost: true }, told: /know yet whether it has arrived/, way: 'Ok' },
  { trouble: 'failed', answer: { status: 503 }, told: /could not be recorded/, way: 'Cancel' },
])('who came in by a punch that $trouble punches out for a break, and in again', async one => {
  const { suite } = await open({ forceGeoLocation: 0 })
  await expect.poll(offers).toEqual(['Punch in'])
  suite.trouble('punchInOutAfterLogin', one.answer)
  // The day fails as well, so the app cannot clear up by itself what became of the punch.
  suite.trouble('GetEmployeeAttendance', { status: 500, times: 99 })
  await button('Punch in').click()
  await sees(one.told)
  await button(one.way).click()
  // Or at the gate, where the app had failed.
  const gate = { employee: 'E1001', latitude: 0, longitude: 0, address: '' }
  // Only added where the app's own punch was not recorded, so that both rows go on from exactly
  // one way in.
  if (!punches(suite).length) punches(suite).push({ ...gate, type: 'PUNCHIN', time: suite.now() })
  suite.trouble('GetEmployeeAttendance', { times: 0 })
  // The day can be read again by now, and this makes the card ask for it.
  lookAgain.tell(true)
  await button('Punch out').click()
  await sees(/^Punched out/)
  await button('Punch in').click()
  // The last tap goes the same way as the troubled first one. It must count as a punch of its own,
  // not as the answer to the old question.
  await expect.poll(() => punches(suite).map(({ type }) => type)).toEqual(['PUNCHIN', 'PUNCHOUT', 'PUNCHIN'])
})

test('the first punch of a day whose answer gets lost is found, though the card is of the evening before', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    now: '2026-03-17T18:05:00',
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 0
      // Both earlier days have a way in at 08:56, the same time as the lost punch to come, so a
      // match by clock time alone would find the wrong one.
      for (const day of [16, 17])
        for (const [type, time] of [
          ['PUNCHIN', '08:56'],
          ['PUNCHOUT', '18:01'],
        ] as const)
          punches(suite).push({
            ...{ employee: 'E1001', latitude: 0, longitude: 0, address: '' },
            ...{ type, time: Date.parse(`2026-03-${day}T${time}:00`) },
          })
    },
  })
  await expect.poll(offers).toEqual(['Punch in'])
  // The night passes while the app stays open, so the lost punch belongs to a day that the card
  // has not shown yet.
  suite.setTime(Date.parse('2026-03-18T08:56:00'))
  suite.trouble('punchInOutAfterLogin', { isLost: true })
  await button('Punch in').click()
  await sees(/^Punched in, 8:56/)
})

test('a punch goes out once more where nobody can look what became of the first', async () => {
  const { suite } = await open({ forceGeoLocation: 0 })
  await expect.poll(offers).toEqual(['Punch in'])
  suite.trouble('punchInOutAfterLogin', { status: 504 })
  suite.trouble('GetEmployeeAttendance', { status: 500, times: 99 })
  await button('Punch in').click()
  await sees(/know yet whether it has arrived/)
  await button('Ok').click()
  // The first punch was not recorded and the day still cannot be read. The second tap therefore
  // has to send, and the server ends up with one punch.
  await button('Punch in').click()
  await expect.poll(() => punches(suite)).toMatchObject([{ type: 'PUNCHIN' }])
  await expect.element(page.getByRole('region', { name: 'Punch' })).toHaveTextContent('In 8:56 am')
})

/** The server has the punch, and neither its answer nor the day tells so. */
async function punchWithoutAnswer() {
  const opened = await open({ forceGeoLocation: 0 })
  await expect.poll(offers).toEqual(['Punch in'])
  // The server records the punch, but the app gets a 504 for it.
  opened.suite.trouble('punchInOutAfterLogin', { isLost: 504 })
  opened.suite.trouble('GetEmployeeAttendance', { status: 503, times: 99 })
  await button('Punch in').click()
  await sees(/know yet whether it has arrived/)
  await button('Ok').click()
  // Calls still under way have to end first, or a late answer would mix with what the test sets up
  // next.
  await untilCalm(opened.suite)
  return opened
}

test('who punches the same way minutes after a lost answer means another one, though the card is out of date', async () => {
  const { suite } = await punchWithoutAnswer()
  suite.trouble('GetEmployeeAttendance', { times: 0 })
  // Makes the lost punch five minutes older in the app's own record instead of moving the clock.
  // At that age a tap in the same direction means a new punch, so the server gets a second one.
  for (const lost of sessionVars.unanswered!.values()) lost.at -= 5 * 60_000
  await button('Punch in').click()
  await expect.poll(() => punches(suite)).toHaveLength(2)
})

test('who taps again while there is no network, and has one minutes later, has punched once', async () => {
  const { suite, online } = await punchWithoutAnswer()
  online(false)
  const card = page.getByRole('region', { name: 'Punch' })
  await expect.element(card).toHaveTextContent("Your last punch isn't confirmed yet.")
  // Tapped and cancelled without a network, which must neither send anything nor forget that a
  // punch is still open.
  await button('Punch in').click()
  await sees('Check your network connection and try again.')
  await button('Cancel').click()
  await expect.element(page.getByText("Your last punch isn't confirmed yet.").nth(1)).toBeVisible()
  // This tap comes before the clock moves on, so it still means the unanswered punch. The retry
  // five minutes later belongs to this tap and has to find that punch, unlike the test above,
  // where the tap itself comes late.
  await button('Punch in').click()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * 60_000 })
  onTestFinished(() => void vi.useRealTimers())
  suite.trouble('GetEmployeeAttendance', { times: 0 })
  online(true)
  await retry().click()
  await sees(/^Punched in/)
  expect(punches(suite)).toHaveLength(1)
  await expect.element(card).toHaveTextContent('In 8:56 am')
})

test('who has tapped the wrong one of two buttons can tap the other, though the day takes long', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    // While the day is held the direction is unknown, so the card offers both ways.
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 0
      suite.hold('GetEmployeeAttendance', { times: 9 })
    },
  })
  await expect.poll(offers).toEqual(['Punch in', 'Punch out'])
  suite.hold('GetEmployeeAttendance', { times: 9 })
  await button('Punch out').click()
  await sees(/^Punched out/)
  // The way just punched is locked, while the other stays open to put a wrong tap right.
  await expect.element(button('Punch out')).toBeDisabled()
  await button('Punch in').click()
  await expect.poll(() => punches(suite).map(({ type }) => type)).toEqual(['PUNCHOUT', 'PUNCHIN'])
})

test('lets the employee choose the direction where the day did not load, and takes a refusal for one', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 0
      // The day keeps failing for the whole test, so nothing below can rest on what it says.
      suite.trouble('GetEmployeeAttendance', { status: 500, times: 99 })
    },
  })
  suite.trouble('punchInOutAfterLogin', { refuse: 'You are too far away.' })
  await button('Punch out').click()
  await sees('You are too far away.')
  await button('Ok').click()
  await untilCalm(suite)
  // A refusal is a clear answer: nothing was recorded, so nothing is left to confirm, even though
  // the day cannot be read.
  await expect.element(page.getByText("Your last punch isn't confirmed yet.")).not.toBeInTheDocument()
  // As no punch is open, the same way can be tapped again and goes out.
  await button('Punch out').click()
  await expect.poll(() => punches(suite)).toMatchObject([{ type: 'PUNCHOUT' }])
})

test('lets the employee choose the direction where the day takes long, and changes no button before that', async () => {
  // The release function is made inside the preparation but needed later, so it is kept out here.
  let answer = () => {}
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 0
      answer = suite.hold('GetEmployeeAttendance')
    },
  })
  await expect.poll(offers).toEqual(['Punch in', 'Punch out'])
  answer()
  await sees('No punches yet')
  // Checked at once and without polling. A day without punches would call for "Punch in" alone,
  // yet the buttons stay as they are, or one could change just as it is tapped.
  expect(offers()).toEqual(['Punch in', 'Punch out'])
  await button('Punch in').click()
  await expect.poll(offers).toEqual(['Punch out'])
  expect(punches(suite)).toMatchObject([{ type: 'PUNCHIN' }])
})

test('keeps the page covered from the tap to the punch, also while the day is unknown', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 0
      // The day is not released in this test, so the punch has to go out without it.
      suite.hold('GetEmployeeAttendance')
    },
  })
  await expect.poll(offers).toEqual(['Punch in', 'Punch out'])
  await button('Punch in').click()
  let uncovered = 0
  // Looks every 20 ms whether the page is covered. Fewer than 10 misses allow gaps of about 200 ms
  // in all, but no stretch in which the employee could tap again at leisure.
  const watch = setInterval(() => (uncovered += isCovered() ? 0 : 1), 20)
  await expect.poll(() => punches(suite)).toMatchObject([{ type: 'PUNCHIN' }])
  clearInterval(watch)
  expect(uncovered).toBeLessThan(10)
})

test('punches once however often one taps until the answer is there', async () => {
  const { suite } = await open({ forceGeoLocation: 0 })
  await expect.poll(offers).toEqual(['Punch in'])
  // The spot is measured once, so later taps land on whatever lies there by then, as those of an
  // impatient finger would.
  const { x, y, width, height } = button('Punch in').element().getBoundingClientRect()
  // Counts down only while "Punch out" is the first button offered, so the tapping goes on for
  // five more rounds after the change. Those taps hit the place of the new button and must not
  // punch out.
  for (let left = 5; left; left -= offers()[0] === 'Punch out' ? 1 : 0) {
    // This finds the topmost element. Where a cover lies over the card there is no button to
    // click, and the tap is lost.
    const hit = document.elementFromPoint(x + width / 2, y + height / 2)
    hit?.closest<HTMLElement>('button')?.click()
    await pause(50)
  }
  expect(punches(suite)).toMatchObject([{ type: 'PUNCHIN' }])
  await button('Punch out').click()
  await expect.poll(() => punches(suite)).toMatchObject([{ type: 'PUNCHIN' }, { type: 'PUNCHOUT' }])
})

test('leads out in the morning who came for the night', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    now: '2026-04-01T06:05:00',
    prepare: suite => {
      const company = suite.company('DEMO')
      company.configuration.forceGeoLocation = 0
      const date = '2026-03-31'
      // An approved shift change for this one day gives the employee the night shift that is
      // checked below.
      addRequest(company, {
        ...{ employee: 'E1001', module: 'TNA', subModule: 'ShiftChange', status: 'Approved' },
        ...{ applied: company.now(), from: date, to: date, details: { shift: '4' } },
      })
      // The way in lies on the last day of March and the app opens on 1 April, so the card has to
      // look beyond the current month.
      const time = Date.parse(`${date}T21:50:00`)
      punchesOf(company).push({
        employee: 'E1001',
        type: 'PUNCHIN',
        time,
        ...{ latitude: 0, longitude: 0, address: '' },
      })
    },
  })
  await expect.element(page.getByText('10:00 pm to 6:00 am')).toBeVisible()
  // The half of the day stands small beside the time.
  await expect.element(page.getByText('am')).toBeVisible()
  await button('Punch out').click()
  await expect.element(button('Punch in')).toBeVisible()
  expect(punches(suite)).toMatchObject([{ type: 'PUNCHIN' }, { type: 'PUNCHOUT' }])
})

/**
 * An ordinary night as day and time in January 2027, in on the 13th and out on the 14th. Rows
 * without punches of their own use it.
 */
const night = ['13T21:55', '14T06:04']

// The rows at 11:30 and 12:30 enclose the change from the finished night to a new day. The extra
// way in at 06:20 leaves only "Punch out" at 09:00, but both ways at 21:50, more than 15 hours
// later. The s flag lets a pattern run across line breaks in the card.
test.each<{ at: string; punched?: string[]; shown: string | RegExp; offered: string[] }>([
  {
    at: '14T00:05',
    punched: ['13T21:55', '13T23:30'],
    shown: /In 9:55 pm.*Out 11:30 pm/s,
    offered: ['Punch in'],
  },
  {
    at: '14T03:00',
    punched: ['13T21:55', '13T23:30', '14T00:20'],
    shown: /Out 11:30 pm.*In 12:20 am/s,
    offered: ['Punch out'],
  },
  // Came by day, whatever the roster says.
  { at: '14T07:50', punched: ['13T08:00', '13T17:00'], shown: 'No punches yet', offered: ['Punch in'] },
  { at: '14T06:20', shown: /In 9:55 pm.*Out 6:04 am/s, offered: ['Punch in'] },
  { at: '14T11:30', shown: /In 9:55 pm.*Out 6:04 am/s, offered: ['Punch in'] },
  { at: '14T12:30', shown: 'No punches yet', offered: ['Punch in'] },
  // Taken for the way in, it was no way into the next night.
  {
    at: '14T21:50',
    punched: [...night, '14T06:20'],
    shown: 'In 6:20 am',
    offered: ['Punch in', 'Punch out'],
  },
  { at: '14T09:00', punched: [...night, '14T06:20'], shown: 'In 6:20 am', offered: ['Punch out'] },
])(
  'who watches by night sees $shown on the $at and can do $offered',
  async ({ at, punched = night, shown, offered }) => {
    await openApp({
      as: 'KT-0044',
      now: `2027-01-${at}:00`,
      prepare: suite => {
        // Directions follow from the position: the first entry is a way in, the second a way out,
        // the third in again.
        for (const [index, time] of punched.entries())
          punches(suite).push({
            ...{ employee: 'KT-0044', latitude: 0, longitude: 0, address: '' },
            ...{ type: index % 2 ? 'PUNCHOUT' : 'PUNCHIN', time: Date.parse(`2027-01-${time}:00`) },
          })
      },
    })
    await expect.element(page.getByRole('region', { name: 'Punch' })).toHaveTextContent(shown)
    await expect.poll(offers).toEqual(offered)
  },
)

/**
 * In for a late shift, out at 18:00 and in again at 18:30, so the last way in is left open.
 */
const late = ['13:55', '18:00', '18:30']

// Each row ends with a way in that was never closed. Counted from the first punch, the rows with
// known directions offer "Punch out" up to 12 h 28 min (09:02 to 21:30), both ways at 15 h 28 min
// and 15 h 55 min, and "Punch in" from 23 h 48 min on.
test.each<{ when: string; punched?: string[]; at: string; isUntold?: boolean; offered: string[] }>([
  { when: 'in the evening', at: '17T21:30', offered: ['Punch out'] },
  { when: 'after midnight', at: '18T00:30', offered: ['Punch in', 'Punch out'] },
  { when: 'in the morning', at: '18T08:50', offered: ['Punch in'] },
  { when: 'after lunch', punched: ['09:02', '13:00', '13:45'], at: '18T08:50', offered: ['Punch in'] },
  { when: 'late in the evening', punched: late, at: '17T22:40', offered: ['Punch out'] },
  { when: 'before an early shift', punched: late, at: '18T05:50', offered: ['Punch in', 'Punch out'] },
  { when: 'before a late shift', punched: late, at: '18T13:50', offered: ['Punch in'] },
  // As in New York, where the company's midnight lies within the working day.
  { when: 'after a day’s work', punched: ['19:28'], at: '18T04:34', offered: ['Punch out'] },
  { when: 'without directions', at: '18T08:50', isUntold: true, offered: ['Punch in', 'Punch out'] },
])(
  'who has not punched out can do $offered $when',
  async ({ punched = ['09:02'], at, isUntold, offered }) => {
    await openApp({
      as: 'E1001',
      now: `2026-03-${at}:00`,
      prepare: suite => {
        // The punches are on 17 March whatever day the app opens. Even positions are ways in, odd
        // ones ways out.
        for (const [index, clock] of punched.entries())
          punches(suite).push({
            ...{ employee: 'E1001', latitude: 0, longitude: 0, address: '' },
            ...{ type: index % 2 ? 'PUNCHOUT' : 'PUNCHIN', time: Date.parse(`2026-03-17T${clock}:00`) },
          })
        if (isUntold)
          suite.alter('GetEmployeeAttendance', ({ employeeSwipeString }) => {
            // Only the answer loses its directions; the server's own punches keep theirs.
            for (const row of employeeSwipeString) delete row.type
          })
      },
    })
    await expect.poll(offers).toEqual(offered)
    // A time without a direction cannot be shown as in or out, so the card must not mention it.
    if (isUntold)
      await expect.element(page.getByRole('region', { name: 'Punch' })).not.toHaveTextContent('9:02')
  },
)

test('who forgot to punch in is at work again after lunch', async () => {
  await openApp({
    as: 'E1001',
    now: '2026-03-17T14:00:00',
    prepare: suite => {
      // Today begins with a way out that has no way in before it. Pairing punches by their order
      // would take 13:45 for a way out; the recorded types tell that the employee is in.
      for (const [type, time] of [
        ['PUNCHIN', '16T09:00'],
        ['PUNCHOUT', '16T18:00'],
        ['PUNCHOUT', '17T13:00'],
        ['PUNCHIN', '17T13:45'],
      ] as const)
        punches(suite).push({
          ...{ employee: 'E1001', latitude: 0, longitude: 0, address: '' },
          ...{ type, time: Date.parse(`2026-03-${time}:00`) },
        })
    },
  })
  await expect.poll(offers).toEqual(['Punch out'])
})

/** The company writes its own time, so many hours ahead of the phone's. */
const setAhead = (suite: Suite, hours: number, hasTypes = true) =>
  suite.alter('GetEmployeeAttendance', month => {
    // Built from the server's punches when the answer is made, so those of the running test are
    // included. With 3.5 hours, a punch at 14:00 is written as 17:30.
    const swipes = punches(suite).map(({ time, type }) => ({
      date: localTime(time + hours * 3_600_000),
      type: hasTypes ? { PUNCHIN: 'In', PUNCHOUT: 'Out' }[type] : undefined,
    }))
    // The shift can carry a punch into another month, so each answer keeps only those whose year
    // and month are its own.
    const isIn = ({ date }: { date: string }) => date.slice(0, 7) === month.attendance[0].calDate.slice(0, 7)
    month.employeeSwipeString = swipes.filter(isIn)
  })

// Two rows cross a month's end: 21:45 on 30 April becomes 00:15 on 1 May, and 02:10 on 1 January
// becomes 22:40 on 31 December. The last row has no directions either.
test.each([
  { now: '2027-01-13T14:00', hours: 3.5 },
  { now: '2027-04-30T21:45', hours: 2.5 },
  { now: '2027-01-01T02:10', hours: -3.5 },
  { now: '2027-01-13T14:00', hours: -3.5, hasTypes: false },
])(
  'tells a punch as it is at $now, with the company $hours hours ahead',
  async ({ now, hours, hasTypes }) => {
    const { suite } = await openApp({
      as: 'E1001',
      now,
      prepare: suite => {
        suite.company('DEMO').configuration.forceGeoLocation = 0
        setAhead(suite, hours, hasTypes)
      },
    })
    const card = page.getByRole('region', { name: 'Punch' })
    await button('Punch in').click()
    // The company's clock is expected, not the phone's: at 14:00 with 3.5 hours ahead, half past
    // five.
    const written = clockText(suite.now() + hours * 3_600_000).replace(/\s/, ' ')
    await expect.element(card).toHaveTextContent(written)
    await sees(`Punched in, ${written}`)
    // Without directions the card cannot tell that the employee is in, so this is checked only
    // where they are known.
    if (hasTypes !== false) await expect.element(button('Punch in')).not.toBeInTheDocument()

    suite.trouble('punchInOutAfterLogin', { status: 503 })
    await button('Punch out').click()
    await sees('Your punch could not be recorded. Please try again.')
    // The first attempt has failed for certain. The retry is recorded but its answer gets lost, so
    // the app must recognise it in a day whose times differ from the phone's by hours.
    suite.trouble('punchInOutAfterLogin', { isLost: true })
    await retry().click()
    await sees('Punched out')
    await expect.element(button('Punch in')).toBeVisible()
    expect(punches(suite)).toMatchObject([{ type: 'PUNCHIN' }, { type: 'PUNCHOUT' }])
  },
)

test('offers no second punch before it is seen what became of the first', async () => {
  const { suite } = await open({ forceGeoLocation: 0 })
  await button('Punch in').click()
  await expect.element(button('Punch out')).toBeVisible()
  // What the page asked for at its start is old.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 120_000 })
  onTestFinished(() => void vi.useRealTimers())
  // Too slow to be asked first.
  const release = suite.hold('GetEmployeeAttendance')
  suite.trouble('punchInOutAfterLogin', { isLost: true })
  await button('Punch out').click()
  await sees('know yet whether it has arrived')
  // Releases the slow look only after the message has appeared. The next one is held afresh, so
  // that the state after "Ok" can be examined.
  release()
  const see = suite.hold('GetEmployeeAttendance')
  await button('Ok').click()
  // Exactly one look is waiting now. Until it is answered, no usable "Punch out" may be there, or
  // the lost punch could be sent twice.
  await expect.poll(() => suite.held).toBe(1)
  await expect
    .element(page.getByRole('button', { name: 'Punch out', disabled: false }))
    .not.toBeInTheDocument()
  see()
  await expect.element(button('Punch in')).toBeEnabled()
  // The lost punch had been recorded: one way in, one way out and nothing repeated.
  expect(punches(suite)).toHaveLength(2)
})

test('leaves it to the employee to find out where the login page can’t', async () => {
  const { suite } = await open({ forceGeoLocation: 0 }, '')
  // The time has neither a Z nor an offset, so it does not tell which moment it means and cannot
  // settle whether the lost punch arrived.
  suite.alter('lastPunchOnLogin', last => Object.assign(last, { time: '2026-03-17T05:26:00' }))
  suite.trouble('MobilePunchInOut', { isLost: true })
  const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text)
  await type('Company code', 'demo')
  await type('Employee code', 'E1002')
  await type('Password', 'demo')
  await button('More').click()
  await button('Punch in').click()
  await sees('know yet whether it has arrived')
})

test('shows no punch card where the company has none; its second edition has a tile for it', async () => {
  await open({ isPunchIn: false })
  // Waits for the greeting first, because a card that is missing before the page has loaded would
  // prove nothing.
  await expect.element(page.getByText('Good Morning, Priya')).toBeVisible()
  await expect.element(button('Punch in')).not.toBeInTheDocument()

  await openApp({ as: 'E1001', company: 'NEXT' })
  await expect.element(button('Punch in')).not.toBeInTheDocument()
  // The tile opens the card in a popup, so the button is looked for only after this tap.
  await button('Punch').click()
  await expect.element(button('Punch in')).toBeVisible()
})

test('waits for the position to be confirmed on the map, where the company wants that', async () => {
  const { suite } = await open({ forceGeoLocation: 2 })
  settings.locationCheckNewLogicOn = true
  // The settings are shared between tests, so the map step has to be switched off again.
  onTestFinished(() => {
    settings.locationCheckNewLogicOn = undefined
  })
  await button('Punch in').click()
  await button('Ok').click()
  // Closing the map without confirming gives up the punch, although the position had been found.
  await button('Close').click()
  await expect.element(page.getByText('No punch was recorded.')).toBeVisible()
  expect(punches(suite)).toEqual([])

  await button('Punch in').click()
  await button('Ok').click()
  await expect.element(page.getByText('Latitude: 18.5204, Longitude: 73.8567')).toBeVisible()
  await button('Confirm').click()
  await expect.element(button('Punch out')).toBeVisible()
})

test('says so where the map finds no position, and names its marker also without an address', async () => {
  const { suite } = await open({})
  // Both sources of addresses answer without a result, so only coordinates are left to show.
  suite.alter('getAddressForLatLong', reply => Object.assign(reply, { address: null }))
  suite.alter('geocoding', reply => Object.assign(reply, { results: [] }))
  fakeDevice.position = 'off'
  await button('Current Location').click()
  await expect.element(page.getByText('Your location could not be found. Please try again.')).toBeVisible()
  // Eight decimals go in and six are shown: 72.87772891 becomes 72.877729.
  fakeDevice.position = { latitude: 19.07601234, longitude: 72.87772891, accuracy: 8 }
  await retry().click()
  await expect.element(page.getByText('Latitude: 19.076012, Longitude: 72.877729')).toBeVisible()
  // With no address to name it, the marker falls back to a general title.
  await expect.element(page.getByRole('region', { name: 'Map' }).getByTitle('Location')).toBeVisible()
})

test('punches from the login screen, by password and by quick PIN', async () => {
  const { suite } = await open({ forceGeoLocation: 2 }, '')
  const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text)
  await type('Company code', 'demo')
  await type('Employee code', 'E1002')
  await button('More').click()
  await button('Punch in').click()
  // A missing password is marked in the form before any question about the location comes.
  await marks('Please enter your password.')
  await type('Password', 'wrong')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('textbox', { name: 'Password' })).not.toHaveFocus()
  await button('Punch in').click()
  // Under rule 2 declining does not stop the punch, so it still reaches the server, which then
  // refuses the password.
  await button('Cancel').click()
  await sees('captured while logging and punching.')
  await button('Ok').click()
  await expect.element(page.getByText('The employee code or the password is wrong.')).toBeVisible()
  await button('Ok').click()

  await type('Password', 'demo')
  await button('More').click()
  await button('Punch in').click()
  await button('Ok').click()
  await expect.element(page.getByText(/^Punched in, 8:5\d\sam/)).toBeVisible()
  await button('Ok').click()
  // The company code and the password were both typed as "demo", and what was sent may not contain
  // it in that spelling.
  expect(JSON.stringify(suite.last('MobilePunchInOut'))).not.toContain('demo')
  // Nothing is asked for yet, and the phone's owner finds nobody else's code.
  await expect.element(page.getByText('Please enter your password.')).not.toBeInTheDocument()
  await expect.element(page.getByRole('textbox', { name: 'Employee code' })).toHaveValue('')

  await type('Employee code', 'E1002')
  await type('Password', 'demo')
  await button('More').click()
  await button('Punch in').click()
  // The same employee is already in, so a second punch in is asked about first. The pattern leaves
  // the last digit of the minute open, as the clock runs on during the test.
  const question = page.getByRole('dialog', { name: /^Punched in, 8:5\d\sam/ })
  await expect.element(question).toHaveTextContent('Do you want to punch in again?')
  await button('Cancel').click()
  expect(punches(suite)).toHaveLength(1)
  // Cancelling must also clear the password, so that it does not stay behind on a shared phone.
  await expect.element(page.getByRole('textbox', { name: 'Password' })).toHaveValue('')

  // With these two stored values the login screen offers the punch by PIN after a reload, here for
  // E1003.
  await writeSecret('uude', 'Anita Joseph,,E1003')
  await writeSecret('detval', 'Y')
  await reloadPage()
  await button('Punch out').click()
  await expect.element(page.getByText('Your PIN to punch out')).toBeVisible()
  for (const digit of '1234') await button(digit).click()
  await button('Ok').click()
  await expect.element(page.getByText(/^Punched out, 8:5\d\sam/)).toBeVisible()
  // One punch for each employee, the first by password and the second by PIN, both with position
  // and address.
  expect(punches(suite)).toMatchObject([
    { employee: 'E1002', type: 'PUNCHIN', ...place },
    { employee: 'E1003', type: 'PUNCHOUT', ...place },
  ])
})

test('a phone punches by its id and PIN; a punch that fails stays a punch', async () => {
  const { suite } = await open({ selfieWithPunchIn: true }, '')
  await page.getByRole('textbox', { name: 'Company code' }).fill('demo')
  await page.getByRole('textbox', { name: 'Employee code' }).fill('E1003')
  await button('More').click()
  await expect.element(button('Punch out')).toBeVisible()
  fakeDevice.become('android')
  // Read only after the device has become an Android phone, since the id bound to the employee has
  // to be the one this phone will send.
  const { deviceuuid: DeviceId } = await getDeviceInformation()
  boundDevices(suite.company('DEMO')).push({
    employee: 'E1003',
    DeviceId,
    DeviceManufacturerName: '',
    DeviceOS: '',
    since: 0,
  })
  await writeSecret('uude', 'Anita Joseph,,E1003')
  await writeSecret('detval', 'Y')
  await reloadPage()

  await button('Punch out').click()
  // No further button is needed: the fourth digit starts the punch, which then asks for the
  // selfie.
  for (const digit of '1234') await button(digit).click()
  await button('Cancel').click()
  // Giving up the selfie keeps the PIN entered, so the next attempt starts from the button alone.
  await expect.element(page.getByRole('img', { name: 'PIN: 4 / 4' })).toBeVisible()
  suite.company('DEMO').configuration.selfieWithPunchIn = false
  suite.trouble('quickpin_punch_out', { refuse: 'Not now' })
  await button('Punch out').click()
  await expect.element(page.getByText('Not now')).toBeVisible()
  await button('Ok').click()
  // After the refusal the PIN is typed anew without tapping "Punch out" again, and the entry still
  // has to end in a punch.
  for (const digit of '1234') await button(digit).click()
  await expect.element(page.getByText(/^Punched out, 8:5\d\sam/)).toBeVisible()
  expect(punches(suite)).toMatchObject([{ employee: 'E1003', type: 'PUNCHOUT' }])
  // The same PIN could also log in, so this makes sure that no login was tried along the way.
  expect(suite.asked('loginWithQP')).toEqual([])
})
