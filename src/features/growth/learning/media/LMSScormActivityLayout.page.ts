import { icon } from '#ui/icon'
import { activityRow } from '../activityRow'
import { CoursePage } from '../courses/coursePage'
import { playPackage } from './playPackage'

/** A course's SCORM packages. */
export default class LMSScormActivityLayout extends CoursePage {
  override render() {
    const rows = (this.handed.scorm ?? []).map(content =>
      activityRow(content, {
        sign: icon('box-seam'),
        kind: 'SCORM',
        onOpen: () => playPackage(content, 'SCORM', this.signal),
      }),
    )
    return this.activities(rows, 'No SCORM packages')
  }
}
