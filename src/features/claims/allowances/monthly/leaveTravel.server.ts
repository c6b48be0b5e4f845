import { rowsWith } from '#server/read'
import { microService } from '#server/servers'
import { orNone } from '../../core/request'
import { block } from '../../lta/lta.server'

/** The blocks of leave travel that are still open, the oldest first. */
export const checkEligibility = (claimTypeID: string) =>
  microService.get('get5in1LtaEligibility', { claimTypeID }, rowsWith('ID', block), orNone)
