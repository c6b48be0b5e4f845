import { keyed } from 'lit/directives/keyed.js'
import { settings } from '#base/settings'
import { html, nothing } from '#frame/view'
import type { Content } from '../courses/course'
import { letScreenTurn } from './rotation'
import { SeekLock } from './seekLock'

declare global {
  interface Settings {
    /** Despite its name: when on, videos can't be wound forward. */
    allowVideoSeeking: boolean
  }
}

const locks = new WeakMap<HTMLVideoElement, SeekLock>()

/** A listener that works only while the lock is on. */
const locked = (action: (video: HTMLVideoElement, lock: SeekLock) => unknown) => (event: Event) => {
  if (!settings.allowVideoSeeking) return
  const video = event.target as HTMLVideoElement
  if (!locks.has(video)) locks.set(video, new SeekLock())
  action(video, locks.get(video)!)
}

/** The player rounds the positions that it is given. */
const rounding = 0.001

const onPlay = locked(letScreenTurn)
const onTimeUpdate = locked((video, lock) => video.seeking || lock.played(video.currentTime))
const onSeeking = locked((video, lock) => {
  const landing = lock.seek(video.currentTime)
  const windBack = () => {
    if (video.currentTime > landing + rounding) video.currentTime = landing
  }
  // Chromium may hang for good when a standing video is sent back before it has arrived.
  if (video.paused) video.addEventListener('seeked', windBack, { once: true })
  else windBack()
})

interface Playing {
  label: string
  startsAtOnce?: boolean
  onEnded: () => unknown
  onError: () => unknown
}

/** A video with its controls. Whoever shows one calls `holdScreenUpright` on closing. */
export const lessonVideo = (video: Content, { label, startsAtOnce, onEnded, onError }: Playing) =>
  keyed(
    video,
    html`<video
      class="d-block w-100 rounded-4 bg-black"
      style="aspect-ratio: 16 / 9"
      src=${video.address}
      aria-label=${label}
      controls
      controlslist=${settings.allowVideoSeeking ? 'noplaybackrate' : nothing}
      playsinline
      ?autoplay=${startsAtOnce}
      @play=${onPlay}
      @timeupdate=${onTimeUpdate}
      @seeking=${onSeeking}
      @ended=${(event: Event) => (event.target as HTMLVideoElement).ended && onEnded()}
      @error=${onError}
    ></video>`,
  )
