/*
 * Holds two calls to the performance service and the choice of the directory under which it is
 * served. The calls leave the shape of the reply to the reader passed in.
 */
import deployment from '#deployment'
import type { Query } from '#server/addresses'
import { list, type Reader } from '#server/read'
import { pmsService } from '#server/servers'
import { getCompanyCode } from '#session/identity'

/** Who approves a goal sheet, level by level. */
export const callServiceStandardStatusWorkFlow = <Level>(
  query: {
    EmployeeId: string
    Type: 1
    APTemplateId: string
    SubscriptionId: string
    FrequencyCodeId: string
    LevelId: string
  },
  level: Reader<Level>,
) => pmsService('pmsV3StandardStatusFlow', { query }, list(level))

export const getLaunchProcessPhaseWiseService = <Reply>(
  query: Query,
  reader: Reader<Reply>,
  loader: boolean,
) => pmsService('pmsV3GetLaunchProcessPhaseWise', { query }, reader, { loader })

/** The virtual directory under which the performance service of the user's company is served. */
export function getPMSVirtualDirectory(address = '') {
  const { gulfTest, gulfLive, pelkConfiguration } = deployment.performance
  // The address decides before the company does, and the test marker before the live one. An unset
  // marker is skipped, since every string includes the empty one.
  if (gulfTest && address.includes(gulfTest)) return 'pmsapiuaeuat'
  if (gulfLive && address.includes(gulfLive)) return 'pmsapiuae'
  // The code is lowered first, so only lower-case entries can match.
  return pelkConfiguration.includes(getCompanyCode().toLowerCase()) ? 'pmsapimob' : 'pmsapi'
}
