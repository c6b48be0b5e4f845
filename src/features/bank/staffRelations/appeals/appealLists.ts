/*
 * Describes the appeal section to the list view: its title, its tabs, and who may see which. The
 * grants read at the start are matched against what each tab needs. Every tab fetches its rows
 * through the same builder, and a card opens the request in a popup together with the place it was
 * opened from.
 */
import { t } from '#base/translate'
import { showPopup } from '#frame/popups'
import { icon } from '#ui/icon'
import { without } from '#ui/typing'
import { caseCard } from '../caseCard'
import { dateText } from '../caseParts'
import type { CaseItem, SubItem } from '../subItem'
import { type AppealPlace, officeNames } from './appealRules'
import { type AppealListKey, type AppealRow, getAppeals, getTabConfigForAppealReview } from './appeals.server'

const offices = ['lho', 'da', 'cc'] as const

/**
 * Without a row the popup starts a new request.
 */
const open = (place: AppealPlace, appealReviewDetails?: AppealRow) =>
  showPopup('createAppealReviewPopupView', { place, appealReviewDetails })

const card = (row: AppealRow, place: AppealPlace) =>
  caseCard(row, {
    values: {
      'Request No.': row.requestId,
      Kind: t(row.submittingappealreview),
      Case: row.caseId,
      'Raised on': dateText(row.createdDate),
      ...(row.divertedTo ? { 'Diverted to': row.divertedTo } : {}),
    },
    open: () => open(place, row),
  })

/**
 * The tab's name doubles as its code and as the place given to the popup, where it decides what
 * the user may do.
 */
const requests = (tab: AppealPlace['tab'], title: string, key: AppealListKey): SubItem => ({
  fieldCode: tab,
  title,
  search: { label: 'Search by name, case or number', typing: without(/[^a-z\d]/i) },
  // The chosen office both narrows the list and travels with each card, since an office may act
  // only when it is the one in turn.
  list: async question =>
    (await getAppeals(key, question)).map(row => card(row, { tab, office: question.choice })),
})

export const appealReview: CaseItem = {
  title: 'Appeal and review',
  detail: 'Contest a penalty, or handle an appeal',
  icon: icon('bank'),
  // The grants have the same names as the configuration's flags, and those set to true are
  // returned.
  async start() {
    const configuration = await getTabConfigForAppealReview()
    return ([...offices, 'closed', 'admin'] as const).filter(grant => configuration[grant])
  },
  // Whoever handles requests has them first: an appeal of one's own is rare.
  subItems: [
    {
      ...requests('viewAppealReview', 'Office Requests', 'getViewAppealReviewRequestList'),
      needs: [...offices],
      choices: offices.map(office => ({ value: office, label: officeNames[office], needs: [office] })),
    },
    { ...requests('adminAppealReview', 'Administration', 'getAppealAndReview'), needs: ['admin'] },
    {
      ...requests('appealReview', 'My Appeals', 'getAppealReviewRequestList'),
      action: { label: 'New appeal or review', run: () => open({ tab: 'appealReview' }) },
    },
    { ...requests('closedAppealReview', 'Closed Requests', 'getAppealAndReview'), needs: ['closed'] },
  ],
}
