/*
 * Lists a course's classroom activities and opens the sessions of the one tapped, which it hands
 * on through the shared `learningState`.
 */
import { navigate } from '#frame/pages'
import { icon } from '#ui/icon'
import { activityRow } from '../activityRow'
import { CoursePage } from '../courses/coursePage'
import { learningState } from '../learningState'
import type { FaceToFace } from './sessions.server'

declare global {
  interface Pages {
    f2fLayout: F2fLayout
  }
}

function showSessions(activity: FaceToFace) {
  // Must be set before the change of page, so that the next page finds the activity there.
  learningState().currentF2FSession = activity
  navigate('f2fSessionLayout')
}

const row = (activity: FaceToFace) =>
  activityRow(activity, {
    sign: icon('easel'),
    kind: 'Classroom training',
    onOpen: () => showSessions(activity),
  })

/** What a course teaches in a classroom. */
export default class F2fLayout extends CoursePage {
  override render() {
    return this.activities(this.handed.facetoface.map(row), 'Sessions unavailable.')
  }
}
