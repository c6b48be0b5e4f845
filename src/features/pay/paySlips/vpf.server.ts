/*
 * Reads the contribution to the provident fund and sends a request to change it, which needs an id
 * from getVPFRequestId first.
 */
import { loginFields } from '#base/identity'
import { first, type Id, id, map, number, record, unread } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { coreService, seenBy } from '#server/servers'

/** In per cent of the basic pay. A proposed value waits for the payroll. */
const contribution = record({ CurrentValue: number, ProposedValue: number, RequestedOn: day('DD/MM/YYYY') })

export const getVPFDetails = () =>
  coreService.post(
    'get_vpf_details',
    loginFields(),
    map(record({ Table1: first(contribution) }), ({ Table1 }) => Table1 ?? contribution({})),
    needed,
  )

/**
 * Gives undefined when the reply has no row, and the page then stops before updating.
 */
const requestId = map(
  record({ Table1: first(record({ VPFRequestID: id })) }),
  ({ Table1 }) => Table1?.VPFRequestID,
)

export const getVPFRequestId = () =>
  coreService.post(
    'get_vpf_request_id',
    { TransCode: '', VPFRequestID: 0, IsDelete: 1, ...loginFields() },
    requestId,
  )

export const updateVPFData = (VPFRequestID: Id, ProposedValue: number) =>
  coreService.post(
    'update_vpf',
    { VPFRequestID, ProposedValue, ...loginFields() },
    unread,
    seenBy(async () => (await getVPFDetails()).ProposedValue === ProposedValue),
  )
