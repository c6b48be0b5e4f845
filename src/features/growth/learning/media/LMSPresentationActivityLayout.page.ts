/*
 * Lists the documents of the course handed over, opens the one tapped in the viewer and marks it
 * as done.
 */
import { textMessages } from '#base/texts'
import { icon } from '#ui/icon'
import { lmsAlert, lmsToast } from '../alerts'
import type { Content } from '../courses/course'
import { CoursePage } from '../courses/coursePage'
import { markModuleAsComplete } from '../learning.server'
import { openInViewer } from '../viewer'

function downloadFileGdoc({ address, cmid }: Content) {
  if (!address) return lmsToast('Document is missing.', 'Documents', 'error')
  openInViewer(address)
  // The mark needs the network, so offline the learner gets an alert and nothing is completed. It
  // isn't awaited, as `markModuleAsComplete` swallows its own failures.
  if (navigator.onLine) markModuleAsComplete(cmid)
  else lmsAlert({ message: textMessages.messageSubject.servicefail })
}

/** A course's documents. Opening one completes it. */
export default class LMSPresentationActivityLayout extends CoursePage {
  override init() {
    // Only a warning: the page stays and shows its empty list.
    if (!this.handed.files?.length)
      lmsToast('No Documents are available for this course', 'Documents', 'warning')
  }

  override render() {
    const rows = (this.handed.files ?? []).map(file =>
      this.activityRow(file, {
        sign: icon('file-earmark-text'),
        kind: 'Document',
        onOpen: () => downloadFileGdoc(file),
      }),
    )
    return this.activities(rows, 'No documents')
  }
}
