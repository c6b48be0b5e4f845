/*
 * Answers with the fixed choices for the employee group and CIF status filters, the same for every
 * company and asker.
 */
import type { Answers } from '#suite/suite'

export const microService: Answers['microService'] = {
  getAllFilterList: () => ({
    employeeGroupList: [
      { empGrpID: 1, empGrpDescription: 'Officers' },
      { empGrpID: 2, empGrpDescription: 'Clerks' },
    ],
    cifStatusList: [
      { cifStatusID: 1, cifStatusDescription: 'Tagged' },
      { cifStatusID: 2, cifStatusDescription: 'Untagged' },
    ],
  }),
}
