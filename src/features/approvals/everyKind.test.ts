/*
 * Proves that an approver has seen what a request is about before approving it, and that whoever
 * asked can read the same again. Both tests take one request per kind from the simulated company,
 * open it in the running app and match the visible text against the kind's row in `toRead`. The
 * first walks through the approver's cards, the second through the asker's own requests.
 */
import { expect, test, vi } from 'vitest'
import { navigate } from '#frame/pages'
import { askerOf, type Request, requestsOf, waitsFor } from '#suite/requests'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { ownRequests } from './approvals.server'
import { ownOpenerOf } from './details'
import { viewRequest } from './history/viewRequest'

/** What has been read of a request when it is approved, by its codes. A new kind needs a row. */
const toRead: Record<string, RegExp> = {
  'LMS 11': /Casual Leave.* Sat 2 Jan 2027.* 1 day/,
  'LMS 12': /Earned Leave.* [47] Jan 2027.* 1 day/,
  'LMS 13': /Sick Leave.* Thu 24 Dec.* 1 day/,
  'LMS LeaveEncashment': /Vikram Shetty.* 8 .*₹12,800/,
  'TNA Outdoor': /Visit to a customer.* Wed 30 Dec, Thu 31 Dec, Sat 2 Jan 2027, 9:00 am to 6:00 pm/,
  'TNA WFH': /Mon 28 Dec, 9:00 am to 6:00 pm/,
  'TNA Regularization': /Wed 23 Dec, 8:55 am to 6:10 pm/,
  'TNA ShiftChange': /Tue 29 Dec.* First shift/,
  'TNA ExtraTime': /Thu 24 Dec, punched .* 01:30 hours/,
  'TNA WOFFSwap': /Sun 6 Dec .*New weekly off .* 2027-01-04/,
  'TNA DutyResumption': /Earned Leave.* 26 Nov 2026.* 30 Nov 2026/,
  'shift roster ShiftRoster': /Tue 12 Jan 2027 Second shift/,
  'GeoConfig LocationMapping': /Hinjawadi, Pune 411057.* 25 Jan 2027.* 150 m/,
  'badge badge': /For Imran Sheikh E1006/,
  'travel Travel': /Pune to Coimbatore .*Advance ₹12,000/,
  'ed BankDetails': /3021 4477 1180 .*3388 2045 7712/,
  'ed ContactDetails': /Updated data/,
  'ed FamilyDetails': /Ishaan Pillai .*Son/,
  'ed NominationDetails': /Karthik Iyer .*60 %/,
  'ed PassportCertificateDetails': /Renewal of my passport/,
  'EC EmployeeCreation': /Tanvi .*Salary/,
  'CompensationAndBenefits SalaryFitment': /₹8,40,000 .*₹10,20,000/,
  'Recruitment PlanningAndBudgeting': /Positions 2 .*₹14,50,000/,
  'Recruitment Requisition': /REQ-2217/,
  'transfer Transfer': /Plant 2, Pune .*Plant 4, Surat/,
  'transfer transferpositioncode': /(Target|To) position POS\d/,
  'ESEP EResignation': /Eligible for rehire/,
  'ER ERevoke': /Reason for the revoke/,
  // The tests of the claims read each kind.
  CLAIM: /Claim.* ₹[\d,]+/,
}

/**
 * Claims share the one row `CLAIM`, whatever their submodule; others are told apart by both codes,
 * as in "TNA WFH".
 */
const kindOf = ({ module, subModule, details }: Request) =>
  details.claimCode ? module : `${module} ${subModule}`

/** What stands there, with a blank between its parts, and in its fields. */
const textOf = (element: HTMLElement) =>
  [element.innerText, ...[...element.querySelectorAll('input')].map(({ value }) => value)]
    .join(' ')
    .replace(/\s+/g, ' ')

/**
 * A card gets its body only when it is open and no longer loading, so finding one means that its
 * text is there.
 */
const openCard = () => document.querySelector<HTMLElement>('article:has(> .card-body)')

test.each([
  ['DEMO', 'M1001'],
  ['NEXT', 'M1001'],
  ['AMBRA', 'M1001'],
  ['AMBRA', 'H1001'],
])(
  'in %s %s approves nothing unread',
  async (company, as) => {
    // Keyed by kind: a later request of the same kind replaces the earlier one, which leaves one
    // of each to open.
    const kinds = new Map<string, Request>()
    const { suite } = await openApp({
      as,
      company,
      route: 'approvals',
      prepare(suite) {
        for (const request of requestsOf(suite.company(company)))
          if (waitsFor(request) === as) kinds.set(kindOf(request), request)
      },
    })
    const unread: Record<string, string> = {}
    for (const [kind, { id }] of kinds) {
      navigate(`approvals/${id}`)
      await untilCalm(suite)
      const card = await vi.waitUntil(openCard, { interval: 20, timeout: 60_000 })
      // Taken before the click, which may decide the request or cover the card. `textOf` folds
      // line breaks into blanks, without which `.*` in the patterns would stop at the end of a
      // line.
      const told = textOf(card)
      const sent = suite.asked('approvals').length
      // "Approve" comes last; some have only their details.
      card.querySelector<HTMLElement>('.card-body button:last-of-type')!.click()
      await untilCalm(suite)
      const dialog = document.querySelector<HTMLElement>('[role=dialog]')
      // A new call to the server, or a mere "Are you sure" question, means that the card was all
      // there was to read. Otherwise the button has opened the details, in a dialog or on a page
      // of their own, and their text counts instead.
      const isDecided =
        suite.asked('approvals').length > sent || dialog?.ariaLabel?.startsWith('Are you sure')
      const read = isDecided ? told : textOf(dialog ?? document.querySelector('main')!)
      // A kind without a row in `toRead` lands here too, since the missing pattern gives
      // undefined. Collecting the texts rather than stopping at the first lets one run name all
      // kinds that fail.
      if (!toRead[kind]?.test(read)) unread[kind] = read
    }
    expect(unread).toEqual({})
  },
  120_000,
)

test('whoever asked reads again all that is decided on', async () => {
  const kinds = new Map<string, Request>()
  const { suite } = await openApp()
  for (const request of requestsOf(suite.company('DEMO')))
    if (waitsFor(request) === 'M1001') kinds.set(kindOf(request), request)
  const read: Record<string, string> = {}
  for (const [kind, request] of kinds) {
    // Signs in anew for each request, as its asker, on the same suite, so the requests collected
    // above still exist there.
    await openApp({ as: askerOf(request), suite })
    const record = (await ownRequests('allnote')).find(({ id }) => id === request.id)
    // Kinds that the asker's list lacks, or that have no details meant for both sides, are passed
    // over.
    if (!record || !ownOpenerOf(record)) continue
    viewRequest(record)
    const dialog = await vi.waitUntil(() => document.querySelector<HTMLElement>('[role=dialog]'), {
      timeout: 60_000,
    })
    await untilCalm(suite)
    read[kind] = textOf(dialog)
  }
  // Because kinds may be skipped, an empty `read` would satisfy the next check; these two have to
  // be among those read.
  expect(Object.keys(read)).toEqual(expect.arrayContaining(['travel Travel', 'shift roster ShiftRoster']))
  expect(Object.entries(read).filter(([kind, text]) => !toRead[kind]?.test(text))).toEqual([])
}, 120_000)
