import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { film } from '#suite/growth/learning/film'
import type { Suite } from '#suite/suite'
import type { startAgain } from './comeBack'
import { openApp } from './openApp'
import { button, field, sees } from './taps'

export const tap = (name: string | RegExp) => button(name).last().click()

export const isAt = (address: string) => expect.poll(() => location.hash).toBe(`#${address}`)

export const choose = (name: string) => page.getByRole('radio', { name }).click()

export const write = (text: string) => field('Your answer').fill(text)

/** Goes on, and waits for the question with this number. */
export async function nextTo(question: number) {
  await tap('Next')
  await sees(`Question ${question} of`)
}

/** Reads an alert and closes it. */
export async function acknowledge(text: string | RegExp) {
  const alert = page.getByRole('alertdialog')
  await expect.element(alert).toHaveTextContent(text)
  await button('Ok', alert).click()
}

/** The modules that the app has marked complete. */
export const marks = (suite: Suite): string[] =>
  suite.asked('set_module_completed').map(({ body }) => body.coursemoduleid)

/** A player doesn't fetch through the test's demo company: this address holds the video itself. */
export const playableFilm = `data:video/webm;base64,${film}`

/** The video on show, once it can be played. */
export async function videoOnShow() {
  await expect.poll(() => document.querySelector('video')?.readyState).toBeGreaterThan(2)
  const video = document.querySelector('video')!
  video.muted = true
  return video
}

/** Drags a video's position, and gives where it comes to rest. */
export async function drag(video: HTMLVideoElement, to: number) {
  // The player, which may send it back, hears of it later than this.
  const hasArrived = new Promise(done =>
    video.addEventListener('seeked', () => setTimeout(done), { once: true }),
  )
  video.currentTime = to
  await hasArrived
  await expect.poll(() => video.seeking).toBe(false)
  return video.currentTime
}

export async function playToEnd(video: HTMLVideoElement) {
  video.playbackRate = 8
  await video.play()
}

/** Opens a kind of activity in E1001's course that has them all. */
export async function openActivity(
  kind: string,
  prepare?: (suite: Suite) => void,
  open: typeof startAgain = openApp,
) {
  const app = await open({ as: 'E1001', route: 'LMSCategories', prepare })
  await tap(/^Safety/)
  await tap(/^Plant safety essentials/)
  await page.getByRole('link', { name: new RegExp(`^${kind}`) }).click()
  return app
}
