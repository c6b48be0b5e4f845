/*
 * Lists the exercise packages of the course handed over and plays the one tapped.
 */
import { icon } from '#ui/icon'
import { CoursePage } from '../courses/coursePage'
import { playPackage } from './playPackage'

/** A course's exercises: its SCORM packages. */
export default class LMSScormActivityLayout extends CoursePage {
  override render() {
    const rows = (this.handed.scorm ?? []).map(content =>
      this.activityRow(content, {
        sign: icon('box-seam'),
        kind: 'Activity',
        // `playPackage` marks the exercise when its window closes, unless loading failed or the
        // login has ended.
        onOpen: () => playPackage(content, 'Exercises', this.signal),
      }),
    )
    return this.activities(rows, 'No exercises')
  }
}
