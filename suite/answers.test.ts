/*
 * Checks stories that run through several modules of the suite, asking it as a given employee and
 * comparing the replies. Each test begins with its own askSuite call for one demo company,
 * sometimes with a fixed time, and setTime moves the clock where the story goes on later. State is
 * arranged either by further requests or directly in the stores, as with moveHolder and
 * addRequest. Most steps build on the ones before, so their order within a test matters.
 */
import { expect, test } from 'vitest'
import { askSuite } from '#tests/askSuite'
import { moveHolder } from './career/positions/decision'
import { positionHeldBy, positionOf } from './career/positions/store'
import { personOf } from './company'
import type { Server } from './features'
import { competencies } from './growth/performance/competencyCatalogue'
import { idOf } from './growth/performance/people'
import { competencyRatingsOf, marksOf } from './growth/performance/third/marks'
import { sheetsOf } from './growth/performance/third/store'
import { addRequest, requestsOf } from './requests'

/**
 * Every entry names a server, a request key and what is sent with it. All are put to the suite as
 * E1001, first on 31 March 2027 and again on later days, so only questions whose answer is settled
 * by then belong here.
 */
const questions: [Server, key: string, asked: object][] = [
  ['core', 'payslip_details', { FinYear: '2026', FinMonth: '2' }],
  ['microService', 'exemption_details_new', { FinYear: '2026-2027' }],
  ['microService', 'getVehicleDetail', { date: '02/01/2027' }],
  ['microService', 'getMonthlyClaimDetails', { claimID: '801' }],
  ['microService', 'bindEntertainmentHistoryDetails', { employeeCode: 'E1001' }],
  ['microService', 'get_reimbursement_history', {}],
  ['microService', 'getResidentialDetails', { financialYear: '2026-2027' }],
  ['microService', 'getKRAConfiguration', { AssessmentYearId: '2026' }],
  ['microService', 'getEmployeeEventHistory', {}],
  ['core', 'getEOMList', { year: '2027', monthNumber: '2' }],
]

test('what is asked about a time that is over has the same answer ever after, also for whoever has moved on', async () => {
  const { company, setTime, ask } = askSuite('AMBRA', '2027-03-31T16:30+05:30')
  const askAll = () => Promise.all(questions.map(question => ask('E1001', ...question)))
  const answers = await askAll()

  const { code } = positionHeldBy(company, 'E1001')!
  const target = positionOf(company, 'POS316')
  const transfer = { kind: 'PositionTransfer', actionType: 1012, initiatedBy: 'H1001', files: [], before: {} }
  const effectiveDate = '2027-04-20'
  moveHolder(company, { ...transfer, from: code, to: target.code, after: target.units, effectiveDate })
  const moved = { designation: 'Senior Quality Analyst', location: 'Hinjewadi, Pune' }
  // Proves that the transfer really changed the person. Without this, the equal answers below
  // could mean merely that nothing had happened.
  expect(personOf(company, 'E1001')).toMatchObject(moved)

  // The days fall before the transfer's effective date of 20 April, after it, and more than a year
  // after it.
  for (const day of ['2027-04-01', '2027-05-03', '2028-05-03']) {
    setTime(`${day}T10:00+05:30`)
    expect(await askAll()).toEqual(answers)
  }
})

test('of all moves only a promotion counts as one, in the profile as on the talent card', async () => {
  const { company, ask } = askSuite('DEMO', '2027-02-01T10:00+05:30')
  // The present position is looked up at each call, because the second move starts from where the
  // first one led.
  const move = (actionType: number, to: string, effectiveDate: string) => {
    const from = positionHeldBy(company, 'E1001')!.code
    const { units } = positionOf(company, to)
    const transfer = { kind: 'PositionTransfer', initiatedBy: 'H1001', files: [], before: {}, after: units }
    moveHolder(company, { ...transfer, actionType, from, to, effectiveDate }, effectiveDate)
  }
  // Two replies as text, the profile tab first and the history second, so that the patterns below
  // can search them without knowing their structure.
  const told = async () => [
    JSON.stringify(await ask('E1001', 'microService', 'getEDFieldConfig', { tabId: 8 })),
    JSON.stringify(await ask('E1001', 'microService', 'getEmployeeEventHistory')),
  ]
  const [deputation, promotion] = [1004, 4]
  move(deputation, 'POS316', '2027-01-04')
  // The deputation of January 2027 must leave the last promotion at 1 April 2022 and must not
  // appear in the history.
  expect(await told()).toEqual([
    expect.stringMatching(/Last promotion.*1 Apr 2022/),
    expect.not.stringContaining('2027-01'),
  ])
  move(promotion, 'POS205', '2027-01-18')
  // The second pattern also fixes the order, newest first: 18 January 2027 has to stand before the
  // entry of 1 April 2022.
  expect(await told()).toEqual([
    expect.stringMatching(/Last promotion.*18 Jan 2027/),
    expect.stringMatching(/Promotion.*2027-01-18.*Became Senior Planner.*2022-04-01/),
  ])
})

test('the return to duty is about the leave that is running, else about the latest', async () => {
  const { company, setTime, ask } = askSuite('AMBRA', '2027-04-08T09:00+05:30')
  const leaveAskedAbout = async () =>
    (await ask('E1001', 'core', 'getDutyResumptionByUserRequest')).Table1[0].FromDate
  // The clock says 8 April, so this leave from the 5th to the 9th is still running at the first
  // question and is over by the 20th.
  const [from, to] = ['2027-04-05', '2027-04-09']
  const leave = { employee: 'E1001', module: 'LMS', subModule: '12', from, to, applied: 0, details: {} }
  addRequest(company, { ...leave, status: 'Approved' })
  expect(await leaveAskedAbout()).toBe('05/04/2027')
  await ask('E1001', 'core', 'submitDutyResumptionForm', { Remarks: 'The wedding is over.', Attachments: [] })
  // The request that was added last is the new form, and it carries the dates of the leave
  // although only remarks were sent.
  expect(requestsOf(company).at(-1)).toMatchObject({ subModule: 'DutyResumption', from, to })
  setTime('2027-04-20T09:00+05:30')
  // No leave is running any more, so the answer now rests on the second rule of the title, the
  // latest one.
  expect(await leaveAskedAbout()).toBe('05/04/2027')
})

test('the return to duty is about the leave whose form waits, whatever was taken since', async () => {
  const { company, ask } = askSuite('DEMO')
  // This is the stored request itself and not a reply, so the last expectation sees what the
  // submission did to it: the waiting form was filled in and went to M1001.
  const form = requestsOf(company).find(
    ({ employee, subModule }) => employee === 'E1004' && subModule === 'DutyResumption',
  )!
  const { Table1 } = await ask('E1004', 'core', 'getDutyResumptionByUserRequest')
  expect(Table1).toMatchObject([{ RequestID: form.id, LeaveType: 'Earned Leave', IsOpen: 1 }])
  await ask('E1004', 'core', 'submitDutyResumptionForm', { Remarks: 'No train', Attachments: [] })
  expect(form).toMatchObject({ remark: 'No train', approvers: ['M1001'] })
})

test('a claim that was approved in part is told with what was approved', async () => {
  const { company, ask } = askSuite('DEMO')
  const { id } = requestsOf(company).find(({ details }) => details.requestId === '301')!
  // The approver's amounts arrive as XML in one field. The space before 30101 belongs to the test:
  // the reply must still find the claim line and report the 1600.00 given for it as ₹1,600.
  await ask('M1001', 'core', 'approvals', {
    ...{ ID: id, RequestID: '301', ApprovalStatus: '1', Remark: 'Two trips' },
    XMLVariable1: "<NewDataset><Root ClaimDetailID = ' 30101'  ActionAmount = '1600.00'  /></NewDataset>",
  })
  const page = { pageIndex: 1, pageSize: 10 }
  const notices = await ask('E1004', 'microService', 'getNotificationHistory', page)
  expect(JSON.stringify(notices)).toMatch(/Approved: Car fuel claim, ₹1,600/i)
})

test('the notice of an approved swap names the day that the approver gave', async () => {
  const { company, ask } = askSuite('DEMO')
  // These dates put the month first: the weekly off of 3 January is to move to 7 January. The
  // approver then gives 8 January, and the notice must name that day and not the one asked for.
  const asked = { weeklyOffDate: '01/03/2027', swapDate: '01/07/2027', shiftId: 1 }
  await ask('E1001', 'microService', 'applyWeeklyOff', asked)
  const { id } = requestsOf(company).at(-1)!
  const decision = { ID: id, ApprovalStatus: '1', Remark: 'Loom 4 starts on Thursday.' }
  await ask('M1001', 'core', 'approvals', { ...decision, XMLVariable1: '{"date":"2027-01-08"}' })
  const page = { pageIndex: 1, pageSize: 10 }
  const [newest] = await ask('E1001', 'microService', 'getNotificationHistory', page)
  expect(newest.title).toBe('Approved: Weekly-off swap, 3 January, with changes')
  expect(newest.message).toBe(
    'Friday 8 January is off, and Sunday 3 January is a working day. Loom 4 starts on Thursday.',
  )
})

test('an evaluation with all competencies rated leaves none of them to assess', async () => {
  const { company, ask } = askSuite('NEXT')
  const person = personOf(company, 'E1003')
  const sheet = sheetsOf(company).find(({ owner, stage }) => owner === person && stage === 'self')!
  // Ratings go straight into the marks of the sheet, goals here and competencies in the next line,
  // so that nothing rateable is left when the list is asked for.
  for (const { id } of sheet.goals) marksOf(sheet, person).set(id, { actual: 1, rating: 3 })
  for (const { id } of competencies) competencyRatingsOf(sheet, person).set(id, { rating: 3, comment: null })
  const pending = async () => {
    const rows: { Type: number }[] = await ask('E1003', 'pms', 'pmsV3getListOfGoalsByAssmId', {
      AssessmentYearId: sheet.cycle.id,
      Status: 2,
    })
    return rows.map(({ Type }) => Type)
  }
  // With everything rated, only rows of types 3 and 4 remain, and the final evaluation clears
  // these as well.
  expect(await pending()).toEqual([3, 4])
  const evaluation = { GoalContainerId: sheet.id, LevelId: 1, EmployeeId: idOf(person) }
  await ask('E1003', 'pms', 'pmsV3SubmitFinalEvaluation', evaluation)
  expect(await pending()).toEqual([])
})

test('a stay is approved only as the approver saw it, also while the one-time password is typed', async () => {
  const { ask } = askSuite('AMBRA')
  const look = (who: string) => ask(who, 'microService', 'getBookingDetailsById', { BookingId: 520 })
  // Called without an argument, this is the first step with an empty password; with one, it is the
  // step that completes the approval.
  const approve = (otp = '') =>
    ask('P1004', 'microService', 'approveRejectRequest', {
      bookingId: 520,
      status: true,
      remarks: 'Fine.',
      otp,
    })
  await look('P1004')
  await approve()
  // This look is by the guest's side and supplies the amount for the change. It must not count as
  // the approver having seen the stay.
  const { totalAmount } = await look('P1001')
  const stay = { bookingId: 520, checkinDate: '2027-03-01', checkoutDate: '2027-03-03', totalAmount }
  // The change falls between the approver's two steps, which is the case that the title means by
  // typing the password.
  await ask('P1001', 'microService', 'updateBooking', stay)
  // Both steps have to fail now: the one already under way and a fresh start. Only another look by
  // P1004 lets the approval through.
  await expect(approve('123456')).rejects.toThrow('has been changed')
  await expect(approve()).rejects.toThrow('has been changed')
  await look('P1004')
  await approve()
  await approve('123456')
})

test('a scholarship counts from the day on which it was sent, and its decision is told', async () => {
  const { setTime, ask } = askSuite('AMBRA')
  // The clock moves before the transaction is sent, so createdOn must show 10 February and not the
  // day on which the suite started.
  setTime('2027-02-10T10:00+05:30')
  await ask('E1001', 'microService', 'finalizeTransaction', { transactionId: 714 })
  // Both spellings are present because this one object serves two requests, the approver's list
  // and the history of notices.
  const page = { PageIndex: 1, PageSize: 5, pageIndex: 1, pageSize: 5 }
  const { data: list } = await ask('M1001', 'microService', 'approverTransactionData', page)
  expect(list.data[0]).toMatchObject({ transactionId: 714, createdOn: '2027-02-10T00:00:00' })
  const decision = { transactionId: 714, isApproved: true, levelId: 1, comment: 'A bright boy.' }
  await ask('M1001', 'microService', 'approveTransaction', decision)
  const notices = await ask('E1001', 'microService', 'getNotificationHistory', page)
  expect(JSON.stringify(notices)).toContain('approved by Sanjay Kulkarni')
})
