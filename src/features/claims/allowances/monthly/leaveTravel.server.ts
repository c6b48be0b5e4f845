import { rowsWith } from '#server/read'
import { microService, orNone } from '#server/servers'
import { block } from '../../lta/lta.server'

/** The blocks of leave travel that are still open, the oldest first. */
export const checkEligibility = (claimTypeID: string) =>
  microService.get('get5in1LtaEligibility', { claimTypeID }, rowsWith('ID', block), orNone)
