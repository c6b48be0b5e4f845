import { waitsUnder } from '#frame/unsent'
import type { Id } from '#server/read'
import { hasUnsentRatings } from '../../shared/unsentRatings'
import { type OpenSheet, segmentsOf } from '../openSheet'

/** The tabs whose entries have a button of their own. */
const tabs = ['development_needs', 'progress_path'] as const

/** Under which a tab keeps what was entered, until it is saved there. */
export const entryName = (tab: (typeof tabs)[number], sheet: OpenSheet, id: Id = '') =>
  `${tab} ${segmentsOf(sheet)} ${id}`

/** The tab on which something was entered and not saved: the final submit would lose it. */
export const unsavedTab = (sheet: OpenSheet) =>
  hasUnsentRatings(sheet) ? 'comp_eval' : tabs.find(tab => waitsUnder(entryName(tab, sheet)))
