/*
 * Describes the silver jubilee entry of the dashboard, with one list for this month and one for
 * the next. Each list turns fetched rows into cards, and a card opens the award's popup with its
 * row.
 */
import { showPopup } from '#frame/popups'
import { icon } from '#ui/icon'
import { caseCard } from '../caseCard'
import { dateText } from '../caseParts'
import type { CaseItem, SubItem } from '../subItem'
import {
  type AwardRow,
  getGSTSlabList,
  getSJItemList,
  getSJRequestList,
  getStateWithGSTInList,
} from './awards.server'

export const awardDateOrder = 'DD MMM YYYY'

const card = (row: AwardRow) =>
  caseCard(row, {
    values: {
      'Request No.': row.requestNo,
      'Award date': dateText(row.awardDate, awardDateOrder),
      ...(row.extendedDate ? { 'Extended to': dateText(row.extendedDate, awardDateOrder) } : {}),
    },
    open: () => showPopup('addViewSJItemsPopupView', { row }),
  })

/**
 * The field code is also sent as the month, and the chosen value as the type; 'closedReq' further
 * decides how rows are read.
 */
const month = (fieldCode: string, title: string): SubItem => ({
  fieldCode,
  title,
  choices: [
    { value: 'pendingReq', label: 'Pending' },
    { value: 'closedReq', label: 'Closed' },
  ],
  search: { label: 'Search by name or number' },
  list: async question => (await getSJRequestList(fieldCode, question)).map(card),
})

export const silverJubilee: CaseItem = {
  title: 'Silver jubilee award',
  detail: 'Gifts for 25 years of service',
  icon: icon('award'),
  // Nothing waits for these lists, and allSettled keeps a failed one from becoming an unhandled
  // rejection.
  async start() {
    // Fetched ahead for the reply, which asks again for one that didn't come.
    Promise.allSettled([getSJItemList(), getStateWithGSTInList(), getGSTSlabList()])
    return []
  },
  subItems: [month('currentMonth', 'Awards this month'), month('nextMonth', 'Awards next month')],
}
