import { expect, onTestFinished, test } from 'vitest'
import { openLiveCamera } from './liveCamera'
import { startRecording } from './recorder'

test('a recording that is finished at once can be played', async () => {
  const use = new AbortController()
  onTestFinished(() => use.abort())
  const camera = await openLiveCamera({ hasSound: true, onLost() {} }, use.signal)
  const finish = startRecording(camera, () => {}, use.signal)
  const video = document.createElement('video')
  video.src = URL.createObjectURL(await finish())
  await expect.poll(() => video.videoWidth).toBe(720)
})
