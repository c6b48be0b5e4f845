/*
 * Answers the transfer menus and lists: the cards a role gets, and pages of orders, intra-org
 * transfers and position holders. The query's TransType picks a row source in listOf, which
 * filters the rows with fits and cuts out one page. Orders, requests and holders all become rows
 * through employeeRow, so one filter can search them by name, code and units. Sources for admins
 * are wrapped in forAdmins; the others narrow their rows to what concerns the person asking.
 */
import { idsIn } from '#suite/attributes'
import { actionTypeOf } from '#suite/career/positions/actionTypes'
import {
  holderOf,
  holderUnitsOf,
  mustBeAdmin,
  positionHeldBy,
  positionOf,
  positionsOf,
} from '#suite/career/positions/store'
import { attributeRows } from '#suite/career/positions/units'
import { type StoredTransfer, transferIn } from '#suite/career/positions/waiting'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import type { Request } from '#suite/requests'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { intraOrgTransfersOf, isStartedBy, statusForApprover } from './intraOrg'
import { mayBeChanged, ordersOf, type Stage } from './orders'

/**
 * Without a position code the row shows the position held now. Transaction rows pass the
 * transfer's `from` instead, so a finished order still shows the position that was left. Somebody
 * without a position gets null for code and description.
 */
export function employeeRow(
  company: Company,
  code: string,
  positionCode = positionHeldBy(company, code)?.code,
) {
  const person = personOf(company, code)
  return {
    employeeCode: person.code,
    name: nameOf(person),
    employeephoto: person.photo || null,
    positionCode: positionCode ?? null,
    positionDescription: positionCode ? positionOf(company, positionCode).description : null,
  }
}

type Row = ReturnType<typeof employeeRow>

/** Of a plain transfer the bank says whether it leads into another circle. */
export function transferTypeOf({ actionType, before, after }: StoredTransfer) {
  // Only the action named 'Transfer' is split by circle; any other action keeps its own name.
  // Equal Circle units before and after make it 'Intra Circle Transfer'.
  const { name } = actionTypeOf(actionType)
  if (name !== 'Transfer') return name
  return before.Circle === after.Circle ? 'Intra Circle Transfer' : 'Inter Circle Transfer'
}

const transactionRow = (company: Company, id: string, employee: string, transfer: StoredTransfer) => ({
  ...employeeRow(company, employee, transfer.from),
  requestid: Number(id),
  recordid: Number(id),
  transid: Number(id),
  transType: transferTypeOf(transfer),
  effectiveDate: `${transfer.effectiveDate}T00:00:00`,
})

/** The orders at these stages, each with the status that the stage has in this list. */
const ordersAt = (company: Company, statuses: Partial<Record<Stage, number>>) =>
  ordersOf(company)
    .filter(({ stage }) => stage in statuses)
    .map(order => {
      // Only a list that gives Accepted the status 0 tells recommended orders apart: there such an
      // order gets 1 and 'Recommended' instead of 0 and 'Accepted'. With everyStage, where
      // Accepted is already 1, the same order stays 'Accepted'.
      const isRecommended = statuses.Accepted === 0 && order.stage === 'Accepted' && order.isRecommended
      return {
        ...transactionRow(company, order.id, order.employee, order.transfer),
        statusid: isRecommended ? 1 : statuses[order.stage],
        status: isRecommended ? 'Recommended' : order.stage,
        statuscode: order.stage.toUpperCase(),
        isallowedtochnage: Number(mayBeChanged(company, order)),
      }
    })

const everyStage = { Issued: 0, Accepted: 1, Relieved: 1, Reported: 1, Declined: 2, Rejected: 2 }

const intraOrgRows = (
  company: Company,
  statusOf: (request: Request) => Request['status'] | false | undefined,
) =>
  intraOrgTransfersOf(company).flatMap(request => {
    // A false or undefined status leaves the request out, so statusOf serves as filter and as
    // value at once.
    const status = statusOf(request)
    if (!status) return []
    // Whatever is neither pending nor approved counts as 2, so a cancelled request shares the
    // number of a rejected one.
    const statusid = status === 'Pending' ? 0 : status === 'Approved' ? 1 : 2
    return { ...transactionRow(company, request.id, request.employee, transferIn(request)), status, statusid }
  })

const holders = (company: Company, isListed: (holder: Person) => boolean) =>
  positionsOf(company).flatMap(position => {
    // A vacant position gives an empty array, which flatMap drops.
    const holder = holderOf(company, position)
    return holder && isListed(holder) ? employeeRow(company, holder.code) : []
  })

type Rows = (asking: Asking) => Row[]

const forAdmins =
  (rows: Rows): Rows =>
  asking => {
    // The result isn't looked at, so mustBeAdmin has to throw to keep the rows from being built.
    mustBeAdmin(asking)
    return rows(asking)
  }

/**
 * This compares objects, not codes: it leaves out the person asking only while holderOf returns
 * the very object that the request carries.
 */
const allOthers = forAdmins(({ company, person }) => holders(company, holder => holder !== person))

function fits({ company, query }: Asking, { name, employeeCode }: Row) {
  // The units come from the position held today, even where the row shows the position before a
  // transfer.
  const held = positionHeldBy(company, employeeCode)
  const attributes = attributeRows(company, held ? holderUnitsOf(held) : {})
  const unitIds = idsIn(query.AttributeUnitFilter)
  // The two filters are parallel lists: with type ids 3 and 7 and unit ids 12 and 40, a row needs
  // unit 12 of type 3 and unit 40 of type 7. Without type ids `every` is true and no row is
  // dropped.
  const hasUnit = (typeId: number, index: number) =>
    attributes.some(one => one.attributeTypeID === typeId && one.attributeTypeUnitID === unitIds[index])
  return (
    `${name} ${employeeCode}`.toLowerCase().includes((query.SearchText ?? '').toLowerCase()) &&
    idsIn(query.AttributeFilter).every(hasUnit)
  )
}

/** A page of the list that `TransType` names. */
const listOf = (lists: Record<string, Rows>) => (asking: Asking) => {
  const { TransType = '', PageIndex, PageSize } = asking.query
  const rows = lists[TransType] ?? refuse('This kind of transaction does not exist.')
  const found = rows(asking).filter(row => fits(asking, row))
  // Pages count from 1: page 2 of size 10 starts at 10 and takes rows 10 to 19. totalCount is the
  // number of rows after filtering, not the length of the page.
  const start = (Number(PageIndex) - 1) * Number(PageSize)
  return found.length
    ? good(found.slice(start, start + Number(PageSize)), { totalCount: found.length })
    : refuse('No data found')
}

/**
 * Somebody with both roles gets the admin cards first, then the manager cards; with neither role
 * the list is empty.
 */
const cardsFor = ({ person }: Asking, ofAdmins: string[], ofManagers: string[]) =>
  [
    ...(person.roles.includes('admin') ? ofAdmins : []),
    ...(person.roles.includes('manager') ? ofManagers : []),
  ].map(type => ({ Type: type }))

export const microService: Answers['microService'] = {
  getTransferEmployeeDetails: ({ company, person }) => [employeeRow(company, person.code)],

  getTransferRoleMenuMappingInPosition: asking =>
    cardsFor(asking, ['recommendation', 'employee', 'transferorder', 'orderinitiation'], ['intraorg']),

  getIntraOrgTransferDashboardTabs: asking =>
    cardsFor(asking, ['transferInitiation'], ['initiatedTransactions', 'transferApprovals']),

  getTransferTransactionBasedData: listOf({
    'Recommendation/RelievingEmployee': forAdmins(({ company }) =>
      ordersAt(company, { Accepted: 0, Relieved: 1, Reported: 1, Rejected: 2 }),
    ),
    'EmployeeReporting/PositionAssignment': forAdmins(({ company }) =>
      ordersAt(company, { Relieved: 0, Reported: 1 }),
    ),
    TransferOrderAdminView: forAdmins(({ company }) => ordersAt(company, everyStage)),
  }),

  getTransferDetailsofEmployee: listOf({
    MyTransferOrder: ({ company, person }) =>
      ordersAt(company, everyStage).filter(({ employeeCode }) => employeeCode === person.code),
  }),

  getEmpTransferInitiationList: listOf({
    OI: allOthers,
    // `manager` holds a code, so it is compared with the person's code and not with the person.
    LM: ({ company, person }) => holders(company, ({ manager }) => manager === person.code),
  }),

  getIntraOrgTransferTransactionList: listOf({
    IntraOrg: ({ company, person }) => intraOrgRows(company, request => statusForApprover(request, person)),
    IntraOrgTransferInitiated: ({ company, person }) =>
      intraOrgRows(company, request => isStartedBy(request, person) && request.status),
    IntraOrgTransferInitiation: allOthers,
  }),
}
