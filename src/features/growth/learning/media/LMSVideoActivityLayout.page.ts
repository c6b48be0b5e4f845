/*
 * Lists a course's videos and plays the chosen one on the same page. `playing` drives it all:
 * setting it draws the player and the row's badge, and clearing it after a failure removes both.
 * The end of the video marks that video's activity as done.
 */
import { state, t } from '#frame/view'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { lmsToast } from '../alerts'
import type { Content } from '../courses/course'
import { CoursePage } from '../courses/coursePage'
import { markModuleAsComplete } from '../learning.server'
import { lessonVideo } from './player'
import { holdScreenUpright } from './rotation'

/** A course's videos. One counts when it has been played to its end. */
export default class LMSVideoActivityLayout extends CoursePage {
  @state() private playing?: Content

  override init() {
    if (!this.handed.videos?.length) lmsToast('Videos are not configured', 'Video', 'warning')
  }

  override onClose() {
    // Playing may have let the screen turn, and `lessonVideo` leaves it to the page to turn that
    // back.
    holdScreenUpright()
  }

  private play(video: Content) {
    if (!video.address) return this.fail()
    this.playing = video
    scrollTo(0, 0)
  }

  /**
   * An arrow function, because it is handed to the player as a bare callback and still needs
   * `this`.
   */
  private fail = () => {
    this.playing = undefined
    lmsToast('error while loading video', 'Video', 'error')
  }

  override render() {
    const { playing } = this
    const rows = (this.handed.videos ?? []).map(video =>
      this.activityRow(video, {
        sign: icon('play-btn'),
        kind: 'Video',
        mark: video === playing ? badge('primary', 'Playing') : undefined,
        onOpen: () => this.play(video),
      }),
    )
    const screen =
      playing &&
      lessonVideo(playing, {
        label: playing.name || t('Video'),
        startsAtOnce: true,
        // `playing` is the constant of this render, so the mark goes to the video that the player
        // was drawn for.
        onEnded: () => markModuleAsComplete(playing.cmid),
        onError: this.fail,
      })
    return this.activities(rows, 'No videos', screen)
  }
}
