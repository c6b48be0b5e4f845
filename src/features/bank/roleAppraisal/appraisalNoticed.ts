import type { Address } from '#frame/pages'

const places: [name: string, Address][] = [
  ['Close roles', 'cdsCommonLayout/myteam/repaCloser'],
  ['Review closures', 'cdsCommonLayout/myteam/revaCloser'],
  ['CIF approval', 'cdsCommonLayout/myteam/cifapproval'],
  ['CIF tagging', 'cdsCommonLayout/myroles/ciftagging'],
  ['Annual grade', 'cdsCommonLayout/myroles/annualgrade'],
  ['My team', 'cdsCommonLayout/myteam'],
  ['My roles', 'cdsCommonLayout/myroles'],
  ['Feedback', 'cdsCommonLayout/feedback'],
]

/** The part to which a notice sends the user: "Role appraisal › My team". */
export const appraisalNoticed = (words: string) => places.find(([name]) => words.includes(`› ${name}`))?.[1]
