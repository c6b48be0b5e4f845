/*
 * Describes the menu item for calls for explanation: four lists, each of which asks the server and
 * turns the rows into cards. An `Open` function decides which popup a card leads to, one for the
 * calling side and one for the employee who replies. Three of the lists need `team`, which `start`
 * grants.
 */
import { user } from '#base/user'
import { showPopup } from '#frame/popups'
import { icon } from '#ui/icon'
import { caseCard } from '../caseCard'
import { dateText } from '../caseParts'
import type { CaseItem, SubItem } from '../subItem'
import { type CallListKey, type CallRow, getCalls, getEmpList } from './calls.server'
import { deciphered } from './contact'

type Open = (row: CallRow, reload: () => unknown) => Promise<boolean | undefined>

/**
 * The contacts are deciphered only when a card is opened, not for the whole list. `reload` is not
 * used on this side.
 */
const asCaller: Open = row => showPopup('sundriesCallForExplainationPopupView', { row: deciphered(row) })

/** The row's contacts are written in another cipher each time: a reply that waits for it would not know it again. */
const asEmployee: Open = ({ requestNo, status }, onAcknowledged) =>
  showPopup('sundriesSubmitExplanationPopupView', { row: { requestNo, status }, onAcknowledged })

/**
 * A row without a status has no call to describe, so its card drops the facts and offers to raise
 * one.
 */
const card = (row: CallRow, open: Open) =>
  caseCard(row, {
    values: row.status
      ? {
          'Request No.': row.requestNo,
          'Raised by': row.initiatorName,
          'Raised on': dateText(row.createdDate),
          'Expiry Date': dateText(row.expiryDate),
        }
      : undefined,
    action: row.status ? undefined : 'Call for explanation',
    // `reload` comes from the card; `asEmployee` hands it on as `onAcknowledged`, so the list can
    // refresh while the popup is open.
    open: reload => open(row, reload),
  })

const calls = (key: CallListKey, open: Open) =>
  ({
    search: { label: 'Search by name or number' },
    hasStatusFilter: true,
    list: async question => (await getCalls(key, question)).map(row => card(row, open)),
  }) satisfies Partial<SubItem>

export const callExplanation: CaseItem = {
  title: 'Call for explanation',
  detail: 'Raise a call, or reply to one',
  icon: icon('chat-left-text'),
  // Without a user, or with a team count of 0, the answer is empty, and "Submit Reply" is the only
  // list whose needs are met.
  start: async () => (user?.TeamCount ? ['team'] : []),
  subItems: [
    {
      fieldCode: 'callForExplanation',
      title: 'Call for Explanation',
      needs: ['team'],
      choices: [
        { value: 'Controller', label: 'My team' },
        { value: 'Other', label: 'Somebody else' },
      ],
      search: { label: 'Search your team by PF index' },
      // Only the choice "Other" sets a minimum here, of one digit; for "Controller" undefined sets
      // none.
      leastDigits: initiator => (initiator === 'Other' ? 1 : undefined),
      empty: 'Data not found',
      list: async question => (await getEmpList(question)).map(row => card(row, asCaller)),
    },
    {
      fieldCode: 'viewInitiator',
      title: 'Raised by Me',
      needs: ['team'],
      ...calls('getViewForInitiatorDetails', asCaller),
    },
    {
      fieldCode: 'viewController',
      title: "My Team's Calls",
      needs: ['team'],
      ...calls('getControllerRequestList', asCaller),
    },
    { fieldCode: 'submitReplyStatus', title: 'Submit Reply', ...calls('getSubmitedReaplyLlist', asEmployee) },
  ],
}
