/*
 * Runs the life certificate's whole way in a browser: a pensioner records a video or captures a
 * face, staff reject or approve it, and the pensioner sees the outcome. Each opening of the app
 * names a person; handing the `suite` of one opening to the next keeps the same requests, so one
 * test can change sides. Through `suite` a test also rewrites, refuses or holds the server's
 * answers and reads what was sent. `watchTracks` has to come before the camera is opened, as it
 * replaces `getUserMedia`.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { takeBackEntries, unsentEntries } from '#frame/unsent'
import { logoutApp } from '#session/logout'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { expectLarge, openBank, openTab } from '#tests/pensioner'
import { scrollTo } from '#tests/scrollTo'
import { button, marks, sees, told } from '#tests/taps'

/**
 * Anchored at the start only, because a row's button goes on with its second line, such as "Face
 * capture" and then "Send a picture of your face". The name goes into the pattern unescaped.
 */
const row = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })
const own = page.getByRole('article', { name: 'Your certificate' })
const remark = page.getByRole('textbox', { name: 'Remark' })

/**
 * Waits for the first card, which is drawn only from loaded certificates, so a test doesn't act on
 * a page that is still loading.
 */
async function openOwn(as = 'P1001', suite?: Suite) {
  const app = await openApp({ as, company: 'AMBRA', suite })
  await page.getByRole('tab', { name: 'Life certificate' }).click()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  return app
}

const openStaff = (as = 'M1001', suite?: Suite) =>
  openApp({ as, company: 'AMBRA', route: 'lifeCertificateDashboard', suite })

/** Every track that the app opens from now on; each opening first waits for `before`. */
function watchTracks(before?: () => Promise<unknown>) {
  // Shared by the spy, which fills it, and the returned function, which reads each `readyState`
  // when called. A poll can therefore ask again until the tracks have ended.
  const tracks: MediaStreamTrack[] = []
  // Taken and bound before the spy goes in: inside the mock, `navigator.mediaDevices.getUserMedia`
  // would be the mock itself, and unbound the method would lose its `this`.
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  const spy = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async wanted => {
    // If `before` rejects, the real camera stays closed and the app gets that rejection as its
    // answer.
    await before?.()
    const stream = await open(wanted)
    tracks.push(...stream.getTracks())
    return stream
  })
  // Without this the next test would wrap the spy of this one.
  onTestFinished(() => spy.mockRestore())
  return () => tracks.map(({ kind, readyState }) => `${kind} ${readyState}`)
}

/**
 * Passes both popups of `recordVideo`: "Continue" ends the choice of the beneficiary, and "Start"
 * belongs to the recorder.
 */
async function startVideo() {
  await row('Record a video').click()
  await button('Continue').click()
  await button('Start').click()
}

const question = page.getByRole('dialog', { name: /^Are you sure/ })

/**
 * The verb names two buttons, one on the page and one in the question that follows. The second
 * click therefore looks inside the dialog.
 */
async function decide(verb: 'Approve' | 'Reject', text: string) {
  await remark.click()
  await remark.fill(text)
  await button(verb).click()
  await question.getByRole('button', { name: verb }).click()
}

/** How far the white text reaches in the last line of a video's picture, four times a second. */
async function captionWidths(file: Blob) {
  const video = Object.assign(document.createElement('video'), { src: URL.createObjectURL(file) })
  // Each wait listens for one event and is set up right after the step that causes it. The event
  // comes in a later task, so it can't be missed.
  const next = (event: string) =>
    new Promise(resolve => video.addEventListener(event, resolve, { once: true }))
  await next('loadeddata')
  const { videoWidth: width, videoHeight: height } = video
  expect([width, height]).toEqual([720, 540])
  // The pixels are read back for every frame, which this hint makes cheaper.
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })!
  const widths: number[] = []
  // A video of one second is looked at 0.25, 0.5 and 0.75 seconds; its very end is left out.
  for (let time = 0.25; time < video.duration; time += 0.25) {
    video.currentTime = time
    await next('seeked')
    context.drawImage(video, 0, 0)
    // A strip near the lower edge: with a height of 540 it covers the pixel rows 520 to 534.
    const { data } = context.getImageData(0, height - 20, width, 15)
    let widest = 0
    // Four bytes make a pixel, and the first, red, decides whether it is bright. The remainder
    // turns its place into a column: at byte 3280 stands pixel 820, which in a width of 720 is
    // column 100.
    for (let at = 0; at < data.length; at += 4)
      if (data[at]! > 170) widest = Math.max(widest, (at / 4) % width)
    widths.push(widest)
  }
  // `measureText` goes by the font set on the context, so this must match the font of the
  // captions.
  context.font = '20px Arial'
  // The caller gets a check for one caption, not the widths. A caption of 200 pixels is found if
  // the last bright column of some frame lies between 205 and 215.
  return (caption: string) => widths.some(one => Math.abs(one - 10 - context.measureText(caption).width) < 6)
}

test('a video is recorded, rejected with a reason, recorded again and approved', async () => {
  const tracks = watchTracks()
  const { suite } = await openOwn()
  // Out of order on purpose, and with one time as text: `getQuestions` has to sort by `seqNo` and
  // read "2" as a number. The short times let questions run out by themselves, while the 60
  // seconds leave room to tap.
  suite.alter('pensioner/getQuestions', () => [
    { seqNo: 4, question: 'And your branch?', timeInSecond: 1 },
    { seqNo: 3, question: 'And today?', timeInSecond: 2 },
    { seqNo: 1, question: 'What is your full name?', timeInSecond: '2' },
    { seqNo: 2, question: 'Where were you born, and on which day?', timeInSecond: 60 },
  ])
  // Used for the first recording and for the retake. Question 1 passes after its two seconds,
  // question 2 is ended by hand, and the last two run out before the finished video shows.
  const record = async () => {
    await expect.element(page.getByRole('heading', { name: 'What is your full name?' })).toHaveFocus()
    await sees('Question: 2')
    await expect.element(page.getByRole('timer')).toHaveTextContent(/5\d/)
    // The second click of the pair must not skip a question: "And today?" is the third and has to
    // appear after it.
    await button('Next question').dblClick({ delay: 100 })
    await sees('And today?')
    await expect.element(page.getByLabelText('Life certificate video')).toBeVisible()
  }
  await expect.element(own).toHaveTextContent('Not started')
  // The cards show no year, but the rows of the approved list do, so this is the certificate of
  // the year before.
  await sees('Your certificate 2025')
  await expectLarge()
  await startVideo()
  await record()
  // Read without polling: camera and microphone must already be off when the finished video is
  // shown.
  expect(tracks()).toEqual(['audio ended', 'video ended'])
  await expectLarge()
  // Closing with an unsent video asks first, and "Keep" leads back to it.
  await button('Close').click()
  await button('Keep').click()
  await button('Retake').click()
  await button('Start').click()
  await record()

  // A refusal leaves the video in place, so that "Submit" can be tapped again without a new
  // recording.
  suite.trouble('saveVideoLifeCertificate', { refuse: 'The store is full.' })
  await button('Submit').click()
  await told('The store is full.')
  // Though this call counts as lost, the pensioner is told a number. `handIn` passes along a check
  // that finds the new pending certificate and reads its number. The next request below gets
  // 70128, so this one was stored once.
  suite.trouble('saveVideoLifeCertificate', { isLost: true })
  await button('Submit').click()
  await told('Your video was submitted with request no. 70127')
  await expect.element(own).toHaveTextContent('Pending')
  // A pending certificate can't be submitted again, so the ways to give one disappear.
  await expect.element(row('Record a video')).not.toBeInTheDocument()
  await expect.element(row('Face capture')).not.toBeInTheDocument()

  const file: File = suite.last('saveVideoLifeCertificate').VideoFile
  expect(file.type).toBe('video/mp4')
  // The context serves only to decode, so its length of one sample doesn't matter. A silent
  // recording would have no sample above 0.01.
  const sound = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(await file.arrayBuffer())
  expect(sound.getChannelData(0).some(sample => Math.abs(sample) > 0.01)).toBe(true)
  const shows = await captionWidths(file)
  const captions = [
    '1. What is your full name?',
    '2. Where were you born, and on which day?',
    '3. And today?',
  ]
  // The last caption was never drawn. It shows that the check can also say no.
  expect([...captions, '4. No'].map(shows)).toEqual([true, true, true, false])

  // The same `suite` goes on, so staff find the request that was just made.
  await openStaff('M1001', suite)
  await row('Ramesh Bhatt').click()
  await row('Watch video').click()
  await sees('Photo on record')
  // Compares what the player was given with what was uploaded, byte by byte.
  const played = await fetch(document.querySelector('video')!.src)
  expect(new Uint8Array(await played.arrayBuffer()).join()).toBe(
    new Uint8Array(await file.arrayBuffer()).join(),
  )
  await button('Close', page.getByRole('dialog', { name: 'Life certificate video' })).click()
  await decide('Reject', "Too dark, we can't see you.")
  await sees('The life certificate was rejected.')
  await expect.element(row('Ramesh Bhatt')).not.toBeInTheDocument()

  await openApp({ as: 'P1001', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await sees('The life certificate was rejected.')
  await openOwn('P1001', suite)
  // The `s` flag lets the pattern run across line breaks between the badge and the reason.
  await expect.element(own).toHaveTextContent(/Rejected.*Too dark, we can't see you\./s)
  // With a single question there is no next one, so "Finish" stands alone. The timer is awaited
  // first, as the missing button would prove nothing before the recording runs.
  suite.alter('pensioner/getQuestions', () => [{ seqNo: 1, question: 'Your name?', timeInSecond: 60 }])
  await startVideo()
  await expect.element(page.getByRole('timer')).toHaveTextContent(/\d/)
  await expect.element(button('Next question')).not.toBeInTheDocument()
  await button('Finish').click()
  await button('Submit').click()
  await told('70128')

  // A player asks the network itself, where no test answers.
  const blobFileName = URL.createObjectURL(suite.last('saveVideoLifeCertificate').VideoFile)
  suite.alter('pendingVlcTransaction', ({ transactions }) => {
    Object.assign(transactions[0], { blobFileName })
  })
  await openStaff('M1001', suite)
  await row('Ramesh Bhatt').click()
  await remark.fill('Seen')
  await button('Approve').click()
  // The warning depends on playing: it shows now, and after the video has been opened and played
  // it must be gone.
  await expect.element(question).toHaveTextContent('You have not watched the video.')
  await button('Cancel', question).click()
  await row('Watch video').click()
  // `played` gets its first range once something has run. Closing earlier could leave the video
  // counted as not watched.
  await expect.poll(() => document.querySelector('video')!.played.length).toBe(1)
  await button('Close', page.getByRole('dialog', { name: 'Life certificate video' })).click()
  await button('Approve').click()
  await expect.element(question).not.toHaveTextContent('You have not')
  await button('Approve', question).click()
  await sees('The life certificate was approved.')
  await openOwn('P1001', suite)
  await expect.element(own).toHaveTextContent('Approved')
  // Only approved rows carry a year, so the certificate of 2026 has now joined the list that began
  // with 2025.
  await sees('Your certificate 2026')
})

/**
 * What both interruptions end in: the recording is dropped, and the popup is ready to start
 * afresh.
 */
async function isInterrupted() {
  await told('nothing was kept')
  await expect.element(button('Start')).toBeEnabled()
}

/**
 * A test can't really hide the page, so the property is faked while the event is sent. Listeners
 * run within `dispatchEvent`, which is why the fake can go right after it.
 */
function leaveTheApp() {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  hidden.mockRestore()
  return isInterrupted()
}

/**
 * Needs `watchTracks` first, whose spy remembers the stream of the first call. The event is sent
 * by hand and the track itself stays live, so it is the app that has to stop both tracks.
 */
async function loseTheCamera() {
  const stream: MediaStream = await vi.mocked(navigator.mediaDevices.getUserMedia).mock.results[0]!.value
  stream.getVideoTracks()[0]!.dispatchEvent(new Event('ended'))
  await isInterrupted()
}

// Each row gives the words for the test's name and the way of leaving. The tracks are seen live
// first, so that "ended" afterwards is the work of leaving.
test.each([
  ['closes the popup', () => button('Close').click()],
  ['goes to another page', () => navigate('pensionerOrganDashboardLayout')],
  ['is logged out', () => logoutApp()],
  ['leaves the app', leaveTheApp],
  ['loses the camera to another app', loseTheCamera],
])('camera and microphone go off when the pensioner %s', async (_, leave) => {
  const tracks = watchTracks()
  await openOwn()
  await startVideo()
  await sees('Question: 1')
  expect(tracks()).toEqual(['audio live', 'video live'])
  await leave()
  await expect.poll(tracks).toEqual(['audio ended', 'video ended'])
})

test('a camera that is granted after the popup has closed goes off at once', async () => {
  // Replaced by the promise's `resolve` when the app asks for the camera. Until then a call does
  // nothing.
  let grant = () => {}
  const tracks = watchTracks(() => new Promise<void>(resolve => (grant = resolve)))
  await openOwn()
  await startVideo()
  await button('Close').click()
  grant()
  // Before the grant the list is empty, so this can't pass too early: the tracks must have been
  // opened and then stopped.
  await expect.poll(tracks).toEqual(['audio ended', 'video ended'])
})

test('a refused camera is explained, and without questions nothing starts', async () => {
  // Rejects as a browser does when the user or a setting forbids the camera.
  watchTracks(() => Promise.reject(new DOMException('', 'NotAllowedError')))
  const { suite } = await openOwn()
  await startVideo()
  await told('may not use your camera and microphone')
  await button('Close').click()
  await row('Face capture').click()
  await button('Capture').click()
  // The full stop tells this message from the one above: a face capture asks for the camera
  // without the microphone.
  await told('may not use your camera.')
  await button('Close').click()

  // Without questions the recorder explains itself and offers no "Start".
  suite.alter('pensioner/getQuestions', () => [])
  await row('Record a video').click()
  await button('Continue').click()
  await told('Some error in fetching data.')
  await expect.element(button('Start')).not.toBeInTheDocument()
})

test("a family pensioner's captured face becomes a request that staff see", async () => {
  const tracks = watchTracks()
  const { suite } = await openOwn('P1002')
  await row('Face capture').click()
  // Two beneficiaries are listed here, so none is chosen beforehand, and the form's check stops
  // the capture.
  await button('Capture').click()
  await sees('Please choose whose life certificate this is.')
  await expect.element(page.getByRole('radio', { name: /^Anand Gokhale/ })).toBeDisabled()
  await page.getByRole('radio', { name: /^Sushila Gokhale/ }).click()
  await expectLarge()
  await button('Capture').click()
  await expect.element(button('Retake')).toBeVisible()
  // One track only, as no sound is asked for.
  expect(tracks()).toEqual(['video ended'])
  // With a picture taken, closing discards it and leads back to the choice, so "Capture" is there
  // again.
  await button('Close').click()
  await button('Capture').click()
  await button('Submit').click()
  await told('Image updated successfully with request no. 70127. Your life certificate has been sent.')
  await expect.element(page.getByRole('article', { name: 'Sushila Gokhale' })).toHaveTextContent('Pending')

  await openStaff('M1001', suite)
  await row('Sushila Gokhale').click()
  await sees('70127')
  // A face capture brings a picture and no video.
  await expect.element(row('Watch video')).not.toBeInTheDocument()
  const picture = await fetch(page.getByAltText('Captured picture').element().getAttribute('src')!)
  expect((await createImageBitmap(await picture.blob())).width).toBe(640)
})

test('one tap leads back to a captured face after the phone has ended the app', async () => {
  const { suite } = await openOwn()
  await row('Face capture').click()
  await button('Capture').click()
  await expect.element(button('Submit')).toBeVisible()
  // Taken before the app opens anew and handed back afterwards, as when the phone had ended it in
  // between.
  const left = unsentEntries()
  await openBank('P1001', { suite, route: 'holiday_list' })
  takeBackEntries(left)
  navigate('pensionerDashboard')
  await page.getByRole('link', { name: /^Face capture/ }).click()
  // The picture itself has come back: "Submit" shows without another capture.
  await expect.element(button('Submit')).toBeVisible()
})

test('a certificate of which the server says nothing is not called "Not started"', async () => {
  const refuse = 'The certificates are being moved.'
  await openTab('Life certificate', {
    // Both refusals are used up before "Retry", so that the next read succeeds. The pattern wants
    // the message twice, before and after the heading "This year".
    prepare: suite => suite.trouble('getCurrentLifeCertificates', { refuse, times: 2 }),
  })
  const main = page.getByRole('main')
  await expect.element(main).toHaveTextContent(new RegExp(`${refuse}.*This year.*${refuse}`, 's'))
  await expect.element(main).not.toHaveTextContent('Not started')
  await button('Retry').last().click()
  await expect.element(main).toHaveTextContent('Not started')
})

test('the ways to give a certificate come once it is known which are open, so that none moves', async () => {
  let release = () => {}
  const hold = (suite: Suite) => {
    release = suite.hold('getCurrentLifeCertificates', { times: 2 })
  }
  const { suite } = await openTab('Life certificate', { prepare: hold })
  // Used for the first load and for the one after submitting. While the answer is held the ways
  // must be absent, and only then is it let through.
  const comesLate = async () => {
    await untilCalm(suite)
    // After some seconds the page no longer waits with what stands below.
    for (const animation of document.getAnimations()) animation.cancel()
    // `query` looks once without waiting. This row stands for the whole list, since all ways are
    // drawn together.
    expect(row('Visit a branch').query()).toBeNull()
    release()
  }
  await comesLate()
  await row('Face capture').click()
  await button('Capture').click()
  await expect.element(button('Submit')).toBeVisible()
  // Held before submitting, because the page reads the certificates again as soon as the popup
  // reports success.
  hold(suite)
  await button('Submit').click()
  await comesLate()
  await expect.element(own).toHaveTextContent('Pending')
})

test('the portal opens outside, and the form is a PDF', async () => {
  await openOwn()
  await row('Jeevan Pramaan').click()
  expect(await (await fetch(fakeDevice.opened[0]!)).text()).toContain('Digital life certificate')
  await row('Visit a branch').click()
  await expectLarge()
  await row('Download the form').click()
  await sees('File downloaded successfully')
  expect(await fakeDevice.saved[0]!.file.text()).toMatch(/^%PDF.*Life certificate/s)
})

test('staff open the blank form, page through the list, and decide only with a fit remark', async () => {
  const { suite } = await openStaff()
  await button('Blank form').click()
  expect(await (await fetch(fakeDevice.opened[0]!)).text()).toMatch(/^%PDF/)
  // Far down the list, so scrolling has to load further pages. The next check wants each page
  // asked for once, in order.
  await (await scrollTo(row('Vasant Apte'))).click()
  expect(suite.asked('pendingVlcTransaction').map(({ query }) => query.pageIndex)).toEqual(['1', '2', '3'])
  await expect.element(row('Madhav Varma')).toHaveTextContent('Family Pensioner · Sarala Varma 14 Dec 2026')
  // A dash stands where this row has nothing to show.
  await expect.element(row('Prakash Naik')).toHaveTextContent('Family Pensioner -')

  await button('Approve').click()
  await sees('This field is required.')
  // The exclamation mark is what fails here; the brackets and the "#" of the later remark are
  // accepted.
  await remark.fill('Fine!')
  await button('Approve').click()
  await marks(/are allowed in this section/)
  // Neither attempt, with an empty remark or an unfit one, reached the server.
  expect(suite.asked('approveRejectVlc')).toEqual([])
  suite.trouble('approveRejectVlc', { refuse: 'Somebody was quicker.' })
  await decide('Reject', 'Not (yet) #1')
  await told(/Failed.*Somebody was quicker\./s)
  expect(suite.last('approveRejectVlc')).toEqual({
    registrationId: 70_101,
    isApproved: false,
    comment: 'Not (yet) #1',
  })
  // The refused decision has left the remark in place, and "Keep" holds on to it as well.
  await button('Close').click()
  await button('Keep').click()
  await expect.element(remark).toHaveValue('Not (yet) #1')

  await row('Watch video').click()
  await expect
    .poll(() => document.querySelector('video')?.getAttribute('src'))
    .toMatch(/Life%20certificate\.webm$/)
  await page
    .getByRole('dialog', { name: 'Life certificate video' })
    .getByRole('button', { name: 'Close' })
    .click()
  await expect.element(remark).toHaveValue('Not (yet) #1')

  // After a decision the list must not jump back to its top: the page may move up by less than 200
  // pixels. The last check shows that it stood beyond 500, without which the comparison would mean
  // little.
  const place = window.scrollY
  await decide('Approve', 'Seen')
  await expect.element(row('Vasant Apte')).not.toBeInTheDocument()
  await expect.element(row('Leela Naik')).toBeVisible()
  expect(window.scrollY).toBeGreaterThan(place - 200)
  expect(place).toBeGreaterThan(500)
})

test("staff submit for one of a family's beneficiaries, and a colleague decides", async () => {
  const { suite } = await openStaff()
  const code = page.getByRole('textbox', { name: 'PF index' })
  // Typing another index must take the earlier result away at once, or one could submit for the
  // wrong pensioner.
  const search = async (typed: string) => {
    await code.click()
    await code.fill(typed)
    await expect.element(button('Submit')).not.toBeInTheDocument()
    await button('Search').click()
  }
  await button('Submit for a pensioner').click()
  await search('1012')
  await sees('No data found')
  await search('1001')
  await expect.element(button('Submit')).toBeVisible()
  // The letter is dropped from what was typed.
  await search('P1002')
  await expect.element(code).toHaveValue('1002')
  await expect.element(page.getByRole('radio', { name: /^Anand Gokhale/ })).toBeVisible()
  expect(page.getByRole('checkbox').elements()).toEqual([])
  // Nothing can be submitted for this beneficiary, so the boxes are locked and "Submit" is
  // missing.
  await page.getByRole('radio', { name: /^Anand Gokhale/ }).click()
  await expect.element(page.getByRole('checkbox').first()).toBeDisabled()
  await expect.element(button('Submit')).not.toBeInTheDocument()

  await page.getByRole('radio', { name: /^Sushila Gokhale/ }).click()
  await button('Submit').click()
  await sees('Please tick every box.')
  await sees('This field is required.')
  for (const box of page.getByRole('checkbox').all()) await box.click()
  await remark.fill('Came with her son')
  // A search would throw away the filled form, so it asks first. "Keep" also puts the former index
  // back.
  await code.fill('1001')
  await button('Search').click()
  await button('Keep').click()
  await expect.element(code).toHaveValue('1002')
  await button('Submit').click()
  await sees(/A colleague decides on it/)
  const visits = page.getByRole('tab', { name: 'Branch visit' })
  await visits.click()
  await expect.element(row('Indira Naik')).toBeVisible()
  // Whoever submitted the request doesn't find it in the own list; the colleague opened below
  // decides on it.
  await expect.element(row('Sushila Gokhale')).not.toBeInTheDocument()

  await openApp({ as: 'H1001', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await button(/^Life certificate of Sushila Gokhale/).click()
  await button('Life certificate', page.getByRole('dialog')).click()
  await expect.element(row('Sushila Gokhale')).toHaveTextContent('Family Pensioner · Sushila Gokhale')
  await row('Sushila Gokhale').click()
  await sees('Came with her son')
  await decide('Approve', 'In order')
  await sees('The life certificate was approved.')
  await openOwn('P1002', suite)
  await expect.element(page.getByRole('article', { name: 'Sushila Gokhale' })).toHaveTextContent('Approved')

  await openStaff('E1001', suite)
  await sees('Nothing is waiting')
})

test("a family pensioner's video says who is in it, and isn't watched while it can't be played", async () => {
  await openApp({
    as: 'M1001',
    company: 'AMBRA',
    route: 'lifeCertificateDashboard',
    // Set up before the app opens, so that the first page of the list already holds the changed
    // names.
    prepare: suite =>
      suite.alter('pendingVlcTransaction', ({ transactions }) => {
        Object.assign(transactions[0], { employeeName: 'Girish Bose', beneficiary: 'Mira Bose' })
      }),
  })
  await row('Girish Bose').click()
  await row('Watch video').click()
  const video = page.getByRole('dialog', { name: 'Life certificate video' })
  await expect.element(video).toHaveTextContent(/could not be played.*In the video\s*Mira Bose/s)
  await button('Close', video).click()
  await remark.fill('Seen')
  await button('Reject').click()
  // A video that failed to play doesn't count as watched, though its popup was opened.
  await expect
    .element(question)
    .toHaveTextContent(/Life certificate of Mira Bose\s*You have not watched the video\./)
})
