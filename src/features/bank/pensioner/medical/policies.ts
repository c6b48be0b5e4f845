export type PolicyType = 'ambrahealthcare' | 'ambrahealthassist' | 'ambraelite'

interface Policy {
  title: string
  summary: string
  /** What the way to its explanation says instead. */
  row?: string
  points: string[]
}

/** What the bank tells of its three policies. Figures change from year to year, and stand in each year's plans. */
export const policies: Record<PolicyType, Policy> = {
  ambrahealthcare: {
    title: 'Ambra Health Care',
    summary: 'Hospital cover for new pensioners',
    points: [
      'It is for those who have just retired, and for their dependants.',
      'It pays for treatment in a hospital, up to the sum of the plan that you choose.',
      'In the listed hospitals you need no cash. Elsewhere you pay first, and claim the bills.',
    ],
  },
  ambrahealthassist: {
    title: 'Ambra Health Assist',
    summary: 'Group cover for pensioners',
    row: 'Group cover, with the number of your policy',
    points: [
      'It is a group policy for pensioners and family pensioners, which runs for one policy year.',
      'You choose a plan and the dependants that it covers when you enrol.',
      'Medicines can be ordered from the e-pharmacy that you choose.',
    ],
  },
  ambraelite: {
    title: 'Ambra Elite',
    summary: 'Additional cover for large bills',
    points: [
      'It adds to your other cover, for treatment that costs more.',
      'You pay its premium yourself, for the plan that you choose.',
      'The nodal officer of your circle helps with enrolment and claims.',
    ],
  },
}
