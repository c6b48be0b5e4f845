/*
 * Lists the interactive packages of the course handed over and plays the one tapped.
 */
import { icon } from '#ui/icon'
import { CoursePage } from '../courses/coursePage'
import { playPackage } from './playPackage'

/** A course's interactive content. */
export default class LMSHvpLayout extends CoursePage {
  override render() {
    const rows = (this.handed.hvp ?? []).map(content =>
      this.activityRow(content, {
        sign: icon('hand-index-thumb'),
        kind: 'Interactive content',
        // The page's signal stops `playPackage` from opening the window if the page has gone while
        // the cookie was fetched.
        onOpen: () => playPackage(content, 'Interactive content', this.signal),
      }),
    )
    return this.activities(rows, 'No interactive content')
  }
}
