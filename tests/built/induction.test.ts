/*
 * Checks that the induction's video can be played and searched, and that its code of conduct is
 * drawn as an image.
 */
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

test("the welcome video streams from the server, and the code of conduct's pages are drawn", async () => {
  const page = await built.logIn('E1010')
  // Nobody has to scroll down to it.
  await page.setViewportSize({ width: 390, height: 3000 })
  await page.getByRole('region', { name: 'Learning' }).getByRole('button', { name: 'Open' }).click()
  await page.getByRole('button', { name: 'Play', exact: true }).click()
  // `seekable.end(0)` is the last second that can be jumped to, read once playing has begun.
  const seekable = await page.getByLabel('Welcome video').evaluate(async (video: HTMLVideoElement) => {
    video.playbackRate = 4
    await video.play()
    return video.seekable.end(0)
  })
  expect(seekable).toBe(6)
  await page.getByRole('img', { name: /^Our code of conduct/ }).waitFor()
})
