/*
 * Drives the kiosk and the pages of face registration in a real browser, against a suite that
 * answers as the server. A canvas stands in for the camera and must be set up before the kiosk
 * asks for one. What the canvas shows and whom the server recognises are separate settings, so a
 * test that brings another person changes both. The tests then compare what is seen and spoken
 * with the requests and punches the suite has noted.
 */
import { nets, tf } from '@vladmandic/face-api'
import people from '@vladmandic/face-api/demo/sample6.jpg?url'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { remember, writeStored } from '#base/store'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import type { Suite } from '#suite/suite'
import { beforeCamera, faceConfiguration } from '#suite/time/faces'
import { punchesOf } from '#suite/time/punch'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

/** Looking for a face takes a busy machine long. */
const patience = 100_000

/** Where their faces are in the picture. */
const faces = { Asha: [1438, 296], Bela: [617, 383] } as const

/**
 * `size` is a factor, `aside` counts canvas pixels with positive ones to the right, and `tilt` is
 * in degrees. Without `who` the picture is empty.
 */
interface Camera {
  who?: keyof typeof faces
  /** How large, how far to the side, and how much tilted the face is. */
  size?: number
  aside?: number
  tilt?: number
  /** Bela stands beside them. */
  isPair?: boolean
}

/** A camera before which people come and go. */
async function fakeCamera() {
  const picture = new Image()
  picture.src = people
  await picture.decode()
  const canvas = document.createElement('canvas')
  canvas.width = 320
  canvas.height = 240
  const pen = canvas.getContext('2d')!
  const camera: Camera = { who: 'Asha' }
  // The object is read again at each drawing, so a test moves people just by changing its fields.
  const timer = setInterval(() => {
    const draw = ({ who, size = 1, aside = 0, tilt = 0 }: Camera) => {
      if (!who) return
      const [left, top] = faces[who]
      // Transforms add up from one drawing to the next unless they are reset.
      pen.resetTransform()
      // Moved first, then turned and scaled, so that the face turns and grows around its own
      // middle and not around the canvas's corner.
      pen.translate(160 + aside, 120)
      pen.rotate((tilt * Math.PI) / 180)
      pen.scale(size, size)
      // Cuts a square of 440 around the face and draws it 180 wide around the origin. For Asha it
      // starts at 1358, 206 in the photo; at size 1 and not moved aside it covers 70 to 250 across
      // the canvas.
      pen.drawImage(picture, left - 80, top - 90, 440, 440, -90, -90, 180, 180)
    }
    // The last drawing left its transform behind. Without the reset the black would miss part of
    // the canvas and old faces would remain there.
    pen.resetTransform()
    pen.fillRect(0, 0, canvas.width, canvas.height)
    // Drawn first, so that whoever is in front covers her where they overlap. Her middle is at 250
    // and she is 144 wide, so she reaches from 178 to just past the right edge.
    if (camera.isPair) draw({ who: 'Bela', size: 0.8, aside: 90 })
    draw(camera)
  }, 30)
  // Each call makes a new stream, because the camera stops the tracks of the old one when it opens
  // again.
  const open = vi
    .spyOn(navigator.mediaDevices, 'getUserMedia')
    .mockImplementation(async () => canvas.captureStream(30))
  // Runs after a failed test too, so neither the timer nor the replaced camera reaches the next
  // one.
  onTestFinished(() => {
    clearInterval(timer)
    open.mockRestore()
  })
  return camera
}

/** The kiosk of a phone that has been used at the company before. */
async function openKiosk(prepare?: (suite: Suite) => void) {
  // The company code is remembered before the kiosk opens, as nobody signs in here. `punches` is a
  // function, so each call reads what has been noted by then.
  const { suite } = await openApp({ prepare })
  remember('SelvaneRememberBLCompanyCode', 'DEMO')
  navigate('faceAttendanceScanning')
  return { suite, punches: () => punchesOf(suite.company('DEMO')).map(({ type }) => type) }
}

test('opens from the login screen and marks whoever the server recognises', async () => {
  await fakeCamera()
  const { suite } = await openApp({
    prepare: suite => {
      suite.company('DEMO').configuration.forceGeoLocation = 2
    },
  })
  await page.getByRole('textbox', { name: 'Company code' }).fill('DEMO')
  await page.getByRole('textbox', { name: 'Employee code' }).fill('E1001')
  await button('More').click()
  await button('Punch with your face').click()
  // The position is optional here.
  await button('Cancel').click()
  await button('Capture').click()
  await sees('Attendance marked')
  // The picture is set apart and checked by its type. The rest is compared as a whole, so a field
  // too many fails as well.
  const { FileObject, ...sent } = suite.last('markFaceAttendance')
  expect(FileObject.type).toBe('image/jpeg')
  expect(sent).toEqual({
    subscriptionName: 'DEMO',
    deviceId: 'itsABrowser',
    visitId: expect.any(String),
  })
  const company = suite.company('DEMO')
  expect(punchesOf(company)).toMatchObject([{ type: 'PUNCHIN' }])
  // The name is looked up from the punch itself, so the greeting must be for the person who was
  // really marked.
  const { firstName } = personOf(company, punchesOf(company)[0]!.employee)
  expect(fakeDevice.spoken).toEqual([`Welcome ${firstName}, your attendance has been marked`])
  await expect.element(button('Capture')).toBeEnabled()
  await button('Close').click()
  await expect.element(page.getByRole('textbox', { name: 'Company code' })).toBeVisible()
})

test('captures by itself each person once, in a queue without gaps, and whoever comes back', async () => {
  // Without a graphics card its programs would take long to prepare.
  await (tf as unknown as { setBackend(name: string): Promise<boolean> }).setBackend('cpu')
  // The detector still does its work; the spy counts how often the kiosk has looked.
  const locate = vi.spyOn(nets.tinyFaceDetector, 'locateFaces')
  onTestFinished(() => locate.mockRestore())
  // Waits by looks and not by time, since their pace depends on the machine. With 10 looks so far
  // and a count of 3 it waits for the 14th.
  const looks = async (count: number) => {
    const before = locate.mock.calls.length
    await vi.waitFor(() => expect(locate.mock.calls.length).toBeGreaterThan(before + count), patience)
  }
  const camera = await fakeCamera()
  const { suite } = await openKiosk()
  const company = suite.company('DEMO')
  const punches = () => punchesOf(company).map(({ employee, type }) => `${employee} ${type}`)
  // Changes the face in the picture and the employee the server will name, which know nothing of
  // each other.
  const comes = (who: Camera['who'], employee: string) => {
    camera.who = who
    beforeCamera(company).employee = employee
  }
  // Keeps the answer to the first mark back although its punch is already noted. So the second
  // person's name can appear before the first one's.
  const answer = suite.hold('markFaceAttendance')
  comes('Asha', 'E1001')
  await page.getByRole('switch', { name: 'Auto Capture' }).click()
  await vi.waitFor(() => expect(punches()).toEqual(['E1001 PUNCHIN']), patience)

  // The next one waits neither for a gap nor for the answer to the first one.
  comes('Bela', 'E1002')
  await vi.waitFor(() => expect(punches()).toEqual(['E1001 PUNCHIN', 'E1002 PUNCHIN']), patience)
  await sees(/^Rahul Desai/)
  answer()
  await sees(/^Priya Nair/)
  await expect.element(page.getByRole('status').getByText(/^Rahul Desai/)).toBeVisible()
  // The first answer arrived after the second person's: it is shown, but not spoken.
  expect(fakeDevice.spoken).toEqual(['Welcome Rahul, your attendance has been marked'])

  // Whoever stays is not punched out.
  await expect.element(button('Capture')).toBeEnabled()
  // Each pose starts again from the plain one, so that changes do not add up, and stays for
  // several looks to give the kiosk the chance of a wrong second mark.
  for (const pose of [{ size: 1.3 }, { aside: -60 }, { tilt: 15 }]) {
    Object.assign(camera, { size: 1, aside: 0, tilt: 0 }, pose)
    await looks(3)
  }
  camera.who = undefined
  await looks(4)
  expect(punches()).toHaveLength(2)
  // Bound before the spy is set, as the replacement calls it: otherwise it would call itself
  // without end.
  const time = performance.now.bind(performance)
  const later = vi.spyOn(performance, 'now').mockImplementation(() => time() + 60_000)
  onTestFinished(() => later.mockRestore())
  // The server's clock moves along with the page's. A mark within the same minute would not count
  // as another punch.
  suite.setTime(suite.now() + 60_000)
  camera.who = 'Bela'
  await vi.waitFor(() => expect(punches().slice(2)).toEqual(['E1002 PUNCHOUT']), patience)
})

test('of two people side by side the server sees the one who is marked', async () => {
  await (tf as unknown as { setBackend(name: string): Promise<boolean> }).setBackend('cpu')
  const camera = await fakeCamera()
  // Asha now reaches from 9 to 171 and Bela starts at 178, so they stand close without covering
  // each other. Asha is larger and nearer to the middle, so she is the one to be marked.
  Object.assign(camera, { aside: -70, size: 0.9, isPair: true })
  const { suite } = await openKiosk()
  await page.getByRole('switch', { name: 'Auto Capture' }).click()
  await vi.waitFor(() => expect(suite.asked('markFaceAttendance')).toHaveLength(1), patience)
  // Takes the video as well as the sent file, since a bitmap can be made of both.
  const facesIn = async (picture: ImageBitmapSource) => {
    const seen = await createImageBitmap(picture)
    const canvas = document.createElement('canvas')
    canvas.width = seen.width
    canvas.height = seen.height
    canvas.getContext('2d')!.drawImage(seen, 0, 0)
    return nets.tinyFaceDetector.locateFaces(canvas, { inputSize: 320, scoreThreshold: 0.4 })
  }
  // Shows first that both faces can be found in the whole picture. Without this, a single face in
  // the sent one would prove nothing.
  expect(await facesIn(document.querySelector('video')!)).toHaveLength(2)
  expect(await facesIn(suite.last('markFaceAttendance').FileObject)).toHaveLength(1)
})

test('a mark whose answer got lost is not made again', async () => {
  await fakeCamera()
  const { suite, punches } = await openKiosk()
  const answer = suite.answer.bind(suite)
  // The suite handles the request first, so the punch is made, and then the answer fails as on a
  // broken connection. The original is put back before that, so the repeated request gets through.
  suite.answer = async (request, cookie) => {
    const answered = await answer(request, cookie)
    if (!request.url.includes('markFaceAttendance')) return answered
    suite.answer = answer
    throw new TypeError('Failed to fetch')
  }
  await button('Capture').click()
  await sees('Attendance marked')
  expect(punches()).toEqual(['PUNCHIN'])
  // Who isn't sure and taps again stays in; a minute later it is meant as another punch.
  await button('Capture').click()
  // The second tap adds a line to the list but no punch, as the minute is not over.
  await expect.poll(() => page.getByRole('listitem').elements()).toHaveLength(2)
  expect(punches()).toEqual(['PUNCHIN'])
  suite.setTime(suite.now() + 60_000)
  await button('Capture').click()
  await expect.poll(punches).toEqual(['PUNCHIN', 'PUNCHOUT'])
})

test('tells and speaks why nothing was marked', async () => {
  await fakeCamera()
  const { suite } = await openKiosk()
  const capture = async (trouble: Parameters<Suite['trouble']>[1]) => {
    suite.trouble('markFaceAttendance', trouble)
    await button('Capture').click()
  }
  await capture({ refuse: 'Face DOES NOT MATCH any employee' })
  await sees('unable to recognize you, please try again')
  await capture({ status: 503 })
  await expect.element(page.getByRole('heading', { name: 'Notice' })).toBeVisible()
  await button('Ok').click()
  await page.getByRole('button', { name: 'Voice' }).click()
  await capture({ refuse: 'Closed' })
  await sees('Closed')
  // After an answer it may be another person; after none it must not become a second mark.
  const [first, ...others] = suite.asked('markFaceAttendance').map(({ body }) => body.visitId)
  expect(others).not.toContain(first)
  // The first visit ended with a refusal, so a new id follows. The 503 left it open whether the
  // mark was made, so the next tap must send the same id again.
  expect(new Set(others).size).toBe(1)
  // "Closed" came after the tap on Voice: it is seen on the screen but is not among what was
  // spoken.
  await expect
    .poll(() => fakeDevice.spoken)
    .toEqual([
      'Sorry, unable to recognize you, please try again',
      'Sorry , Attendance could not be marked. Please try again.',
    ])
})

test('needs the position where the company says so, and the camera', async () => {
  await fakeCamera()
  await openApp()
  // With 1 the missing position bars capturing, while the 2 in the first test lets it go on.
  writeStored('SelvaneRemGeoConfig', { forceGeoLocation: 1 })
  navigate('faceAttendanceScanning')
  await button('Cancel').click()
  await sees('hence you cannot mark attendance.')
  await button('Ok').click()
  await expect.element(button('Capture')).toBeDisabled()
  // The name of the error matters: the camera tells of its trouble for this one and passes over
  // others in silence.
  vi.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValue(new DOMException('', 'NotAllowedError'))
  await button('Start the camera').click()
  await button('Ok').click()
  await expect
    .element(page.getByText('Please allow the camera and storage for this app in your phone settings.'))
    .toBeVisible()
})

test('approves what waits among the ticked pictures, and lets nobody decide on their own', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'faceRegistration' })
  await page.getByRole('tab', { name: 'All employees' }).click()
  await expect.element(page.getByText('Pending photo')).toBeVisible()
  await expect.element(button(/Anita Joseph/)).toBeVisible()
  await page.getByLabelText('Name or code').fill('rahul')
  await expect.element(button(/Anita Joseph/)).not.toBeInTheDocument()
  await button(/Rahul Desai/).click()
  await expect.element(button('Approve all')).toBeDisabled()
  await button('Select all').click()
  // All five are ticked, but the three that do not wait are left out of the count and of what is
  // sent.
  expect(page.getByRole('checkbox', { checked: true }).elements()).toHaveLength(5)
  await expect.element(page.getByText('2 selected')).toBeVisible()
  await button('Approve all').click()
  // The cards have buttons of the same name, so the last one is that of the question. Deleting
  // below works alike: first the card's button, then the question's.
  await button('Approve').last().click()
  await expect.element(button('Approve all')).not.toBeInTheDocument()
  const [one, other] = suite.last('updateFaceImages').imageApprovalList
  expect([one.statusId, other.statusId]).toEqual([1, 1])
  await button('Delete').first().click()
  await expect.element(page.getByText('Are you sure you want to delete the image?')).toBeVisible()
  await button('Delete').last().click()
  await expect.poll(() => page.getByRole('article').elements()).toHaveLength(4)
  expect(suite.last('deleteFaceImages').imageApprovalList).toMatchObject([{ statusId: 4 }])

  await openApp({ as: 'E1002', route: 'faceRegistration' })
  // An employee without a team or the admin role has a single choice, and so no tabs.
  await expect.element(page.getByRole('tab')).not.toBeInTheDocument()
  await button(/Rahul Desai/).click()
  await expect.element(button('Delete').first()).toBeVisible()
  await expect.element(button('Approve')).not.toBeInTheDocument()
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument()
})

test('takes the pictures of a face in a sequence, and registers them once none is missing', async () => {
  const { suite } = await openApp({
    as: 'E1004',
    route: 'faceRegistration',
    prepare: suite => {
      faceConfiguration(suite.company('DEMO')).isAzureService = true
    },
  })
  await button(/Vikram Shetty/).click()
  await button('Add pictures').click()
  const photo = (size: number) => new File([new Uint8Array(size)], 'photo.jpg', { type: 'image/jpeg' })
  fakeDevice.photo = photo(2000)
  // Expects the sequence to ask for exactly these pictures in this order, and agrees to each.
  const take = async (...ordinals: string[]) => {
    for (const ordinal of ordinals) {
      await expect.element(page.getByText(`Click okay to capture ${ordinal} image.`)).toBeVisible()
      await button('Ok').click()
    }
  }
  await button('Capture').click()
  await button('Yes').click()
  await take('1st', '2nd')
  // No photo comes back for the third, which ends the sequence. Two of five are there, so the next
  // one offers the remaining 3.
  fakeDevice.photo = undefined
  await take('3rd')
  await button('Capture').click()
  await expect
    .element(page.getByText('We are going to take 3 pictures of you in a sequence, click yes to initiate.'))
    .toBeVisible()
  await button('Yes').click()
  // So small a file is taken into the sequence, but does not pass the check later: of five
  // pictures four turn out good.
  fakeDevice.photo = photo(10)
  await take('3rd')
  fakeDevice.photo = photo(2000)
  await take('4th', '5th')
  await button('Ok').click()

  await button('Verify').click()
  await expect.poll(() => document.querySelectorAll('.is-good')).toHaveLength(4)
  await button('Remove Image 3').click()
  // With one picture missing there is nothing to verify yet. The new third one has to be verified
  // before all are registered.
  await expect.element(button('Verify')).not.toBeInTheDocument()
  await button('Image 3').click()
  await button('Verify').click()
  await button('Register').click()
  await expect.element(page.getByRole('article').first()).toHaveTextContent('Pending')
  // The fields are numbered from 1, so `image5` shows that the whole set was sent.
  expect(suite.last('registerFaceImages')).toMatchObject({ employeeCode: 'E1004', image5: { size: 2000 } })
})

test('a refusal without a message is shown and spoken', async () => {
  await fakeCamera()
  const { suite } = await openKiosk()
  // The reply carries a name but no message. The screen then says "Not marked", and the spoken
  // sentence ends after the name.
  suite.trouble('markFaceAttendance', { reply: { code: 0, data: { name: 'Asha' }, message: null } })
  await button('Capture').click()
  await expect.element(page.getByText('Not marked')).toBeVisible()
  expect(fakeDevice.spoken).toEqual(['Sorry Asha, '])
})

test('figures that did not load say so beside the list, and come with Retry', async () => {
  // Set before the app opens, because the page asks for the figures right away. The trouble meets
  // one request, so Retry succeeds.
  const prepare = (suite: Suite) => suite.trouble('getRegistrationStats', { status: 500 })
  await openApp({ as: 'E1001', route: 'faceRegistration', prepare })
  await expect.element(page.getByText(/^E1001 · /)).toBeVisible()
  await page.getByRole('alert').getByRole('button', { name: 'Retry' }).click()
  await expect.element(page.getByText('Pending photo')).toBeVisible()
})
