/*
 * Drives the camera popup through its buttons in a browser, and checks both what its promise gives
 * and which camera tracks still film. The first two tests let the browser open its camera and
 * record each opening with `watchCameras`; the third makes each opening fail with a chosen error
 * name. Spies are put back when their test finishes, even a failed one, so that the next test
 * meets the browser's own functions.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import { showThirdPopup } from '#frame/popups'
import { openApp } from '#tests/openApp'
import { button, told } from '#tests/taps'

/** Each camera that the page has opened: the side that it asked for, and whether it still films. */
function watchCameras() {
  const opened: { side: unknown; track: MediaStreamTrack }[] = []
  // Taken before the spy is set, or the mock would call itself without end.
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  const spy = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async wanted => {
    const stream = await open(wanted)
    const { facingMode: side } = wanted!.video as MediaTrackConstraints
    opened.push({ side, track: stream.getVideoTracks()[0]! })
    return stream
  })
  onTestFinished(() => spy.mockRestore())
  // Worked out anew at each call, so it tells the state of the tracks as of then, in the order of
  // opening: `user ended`, then `environment live`.
  return () => opened.map(({ side, track }) => `${side} ${track.readyState}`)
}

const photo = page.getByRole('img', { name: 'Your photo' })

async function shoot() {
  await button('Take the photo').click()
  await expect.element(photo).toBeVisible()
}

test('takes a picture within the page, no larger than asked for', async () => {
  const cameras = watchCameras()
  await openApp({ as: 'E1001' })
  const taken = showThirdPopup('camera', { width: 720, height: 1280 })
  await shoot()
  // The camera is off as soon as the still shows, not only once the popup closes.
  expect(cameras()).toEqual(['environment ended'])
  await button('Take again').click()
  await shoot()
  // With a still on show, back leads to the live camera. Had it closed the popup, the next shot
  // would find no button.
  backButtonHandler()
  await shoot()
  await button('Use photo').click()
  const file = (await taken)!
  const { width, height } = await createImageBitmap(file)
  // Compared by longer and shorter side, so that 1280 by 720 passes as well as 720 by 1280.
  expect([file.type, Math.max(width, height) <= 1280, Math.min(width, height) <= 720]).toEqual([
    'image/jpeg',
    true,
    true,
  ])
  // One camera for each of the three shots: taking again opens a new one.
  expect(cameras()).toEqual(Array(3).fill('environment ended'))
})

test('changes sides, and rests while the app is in the background', async () => {
  const cameras = watchCameras()
  // The button to switch sides shows only with more than one video input, which the machine that
  // runs the test may lack.
  const devices = vi
    .spyOn(navigator.mediaDevices, 'enumerateDevices')
    .mockResolvedValue(Array(2).fill({ kind: 'videoinput' }))
  const hidden = vi.spyOn(document, 'hidden', 'get')
  onTestFinished(() => {
    devices.mockRestore()
    hidden.mockRestore()
  })
  const hide = (isHidden: boolean) => {
    hidden.mockReturnValue(isHidden)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  await openApp({ as: 'E1001' })
  const taken = showThirdPopup('camera', { front: true })
  await button('Switch the camera').click()
  await expect.poll(cameras).toEqual(['user ended', 'environment live'])
  // A track can be live before the popup has its `live`, and hiding the page turns off only a
  // camera that has come that far. The enabled button tells that it has.
  await expect.element(button('Take the photo')).toBeEnabled()
  hide(true)
  // Needs no polling: the handler turns the camera off before `dispatchEvent` returns. Coming back
  // opens a camera, which takes time, so that is polled.
  expect(cameras()[1]).toBe('environment ended')
  hide(false)
  await expect.poll(() => cameras()[2]).toBe('environment live')
  await button('Cancel').click()
  expect(await taken).toBeUndefined()
  expect(cameras()[2]).toBe('environment ended')
})

test('says why there is no camera, and leads to where a phone allows it', async () => {
  const camera = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  onTestFinished(() => camera.mockRestore())
  const open = (trouble: string) => {
    // The popup tells troubles apart by the error's name, and this one stands until the next call.
    camera.mockRejectedValue(new DOMException('', trouble))
    return showThirdPopup('camera')
  }
  await openApp({ as: 'E1001' })
  const refused = /Please allow the camera and storage for this app/
  const words = open('NotAllowedError')
  await told(refused, 'Ok')
  expect(await words).toBeUndefined()
  // Where no camera is found, the desktop asks for a file instead. An empty one is refused, and
  // the popup then gives undefined rather than a rejected promise.
  fakeDevice.photo = new File([], 'empty.jpg')
  const empty = open('NotFoundError')
  await told('This file is empty.')
  expect(await empty).toBeUndefined()
  fakeDevice.photo = new File(['bill'], 'bill.jpg')
  expect((await open('NotFoundError'))!.name).toBe('bill.jpg')

  // From here on as a phone: the refused permission now offers the way to the settings, where the
  // desktop had just an Ok.
  fakeDevice.become('android')
  const busy = open('NotReadableError')
  await told(/Please close other apps that use it/)
  expect(await busy).toBeUndefined()
  open('NotAllowedError')
  await told(refused, 'Open settings')
  await expect.poll(() => fakeDevice.opened).toEqual(['settings:app'])
})
