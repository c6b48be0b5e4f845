/*
 * Builds the awards, teams, cycles and nominations that a company starts with, in one Awards
 * object that later calls extend. Open awards come first and are brought to chosen stages by
 * nominate and vote themselves; awards with past cycles alone follow, their winners written in as
 * finalized. Dates are reckoned from the company's clock, so that a running cycle ends with the
 * current month. The order of building matters, because award ids and past winners depend on how
 * many awards are there already.
 */
import type { Company } from '#suite/company'
import { samples } from '#suite/files'
import { kept } from '#suite/suite'
import { type Award, type Cycle, convene, type Nomination, no, type Team, vote, yes } from './workflow'

export const files = samples('Scrap report.pdf', 'Customer letter.pdf')

/** A frequency's id is its place here, counted from 1. */
export const frequencies = [
  { name: 'Monthly', period: 'month', months: 1, cycles: 12 },
  { name: 'Quarterly', period: 'quarter', months: 3, cycles: 4 },
  { name: 'Half-yearly', period: 'season', months: 6, cycles: 3 },
  { name: 'Yearly', period: 'year', months: 12, cycles: 2 },
]

const themes = [
  ['Safety champion', 'For keeping everybody safe at work'],
  ['Quality guardian', 'For getting it right the first time'],
  ['Customer voice', 'For going further for a customer'],
  ['Mentor', 'For helping others to grow'],
  ['Cost saver', 'For doing more with less'],
  ['Green leader', 'For saving water, power and material'],
  ['Rising star', 'For a strong start'],
  ['Quiet hero', 'For good work that nobody sees'],
  ['Trainer', 'For sharing what they know'],
  ['Kaizen', 'For small steps that add up'],
  ['Volunteer', 'For giving time to the community'],
] as const

const colleagues = Array.from({ length: 11 }, (_, index) => `E${1001 + index}`)

const dayAt = (now: number, months: number, date: number) => {
  const at = new Date(now)
  // Date.UTC carries over what falls outside the year or month: a negative month lands in an
  // earlier year, and date 0 is the last day of the month before. Building in UTC keeps
  // toISOString from shifting the day.
  return new Date(Date.UTC(at.getFullYear(), at.getMonth() + months, date)).toISOString().slice(0, 10)
}

class Awards {
  readonly all: Award[] = []
  readonly teams: Team[] = []
  readonly now: () => number
  #lastId = 100

  constructor(now: () => number) {
    this.now = now
  }

  /**
   * Teams, cycles and nominations draw on this one counter, from 101 on; awards are numbered
   * apart, from 1.
   */
  newId = () => ++this.#lastId

  addTeam(name: string, owner: string, members: string[]) {
    const team = { id: this.newId(), name, owner, members }
    this.teams.push(team)
    return team
  }

  /**
   * What the caller gives in more comes last and so overrides the level and state set here. A
   * team's nomination shares the members array of the team.
   */
  newNomination = (nominee: string | Team, more: Partial<Nomination>): Nomination => ({
    id: this.newId(),
    nominator: 'E1002',
    ...(typeof nominee === 'string' ? { members: [nominee] } : { members: nominee.members, team: nominee }),
    reason: null,
    attached: [],
    level: 1,
    state: 'Pending',
    remarks: [],
    ...more,
  })

  /** Adds a nomination to the award's open cycle. */
  nominate(award: Award, nominee: string | Team, more: Partial<Nomination>) {
    const one = { award, nomination: this.newNomination(nominee, more) }
    award.cycles[0]!.nominations.push(one.nomination)
    // A 'noVote' case must stay without votes, so it skips convene. A 'hold' is convened and keeps
    // its stall only while a juror has yet to vote.
    if (more.stall !== 'noVote') convene(one, this.now())
    return one
  }
}

/**
 * The number before counts cycles back from the running one, 0. For a quarterly award in May, 0
 * runs from the first of March to the end of May, and 1 from the first of December to the end of
 * February.
 */
function cycleOf(awards: Awards, frequencyId: number, before: number, winners: (string | Team)[]): Cycle {
  const { months } = frequencies[frequencyId - 1]!
  return {
    id: awards.newId(),
    start: dayAt(awards.now(), 1 - (before + 1) * months, 1),
    end: dayAt(awards.now(), 1 - before * months, 0),
    isPublished: before > 0,
    nominations: winners.map(winner =>
      awards.newNomination(winner, { reason: 'Set an example for all of us.', level: 2, state: 'Finalized' }),
    ),
  }
}

function addAward(awards: Awards, given: Partial<Award> & Pick<Award, 'frequencyId' | 'cycles'>) {
  const award: Award = {
    id: awards.all.length + 1,
    name: null,
    description: null,
    isForTeams: false,
    isPanelWise: false,
    isModerated: false,
    juries: [['E1005'], ['E1007']],
    ...given,
  }
  awards.all.push(award)
  return award
}

function addEarlierAwards(awards: Awards) {
  for (const [theme, description] of themes)
    for (const [index, { period, cycles }] of frequencies.entries()) {
      // The list grows with each award, which moves the winner on. With the four open awards
      // stored, the first award here takes index 4, E1005, for its latest cycle and E1006 for the
      // one before.
      const winner = (before: number) => colleagues[(awards.all.length + before) % colleagues.length]!
      addAward(awards, {
        name: `${theme} of the ${period}`,
        description,
        frequencyId: index + 1,
        cycles: Array.from({ length: cycles }, (_, at) => cycleOf(awards, index + 1, at + 1, [winner(at)])),
      })
    }
  // Name, description and start are all null here, so code that reads awards must bear that.
  addAward(awards, { frequencyId: 4, cycles: [{ ...cycleOf(awards, 4, 3, ['E1007']), start: null }] })
}

function addOpenAwards(awards: Awards) {
  const time = awards.now()
  // The first cycle is the running one, still empty; the second is published and holds the last
  // winner.
  const open = (frequencyId: number, lastWinner: string | Team, given: Partial<Award>) =>
    addAward(awards, {
      ...given,
      frequencyId,
      cycles: [cycleOf(awards, frequencyId, 0, []), cycleOf(awards, frequencyId, 1, [lastWinner])],
    })
  const nightShift = awards.addTeam('Night shift', 'E1002', ['E1006', 'E1011', 'E1010'])
  const repairCrew = awards.addTeam('Repair crew', 'E1002', ['E1004', 'E1009'])

  const excellence = open(2, 'E1005', {
    name: 'Excellence award',
    description: 'For work that raised the bar',
    isModerated: true,
    juries: [
      ['E1012', 'E1005'],
      ['E1007', 'E1008', 'E1009'],
    ],
  })
  const tied = awards.nominate(excellence, 'E1004', { reason: 'Kept line 2 running through the power cut.' })
  // E1005 voted yes when the case was convened, so this no makes it one to one and stalls it as a
  // tie at level 1.
  vote(tied, { by: 'E1012', statusId: no, text: 'That is part of the job.', time })
  awards.nominate(excellence, 'E1006', {
    reason: 'Halved the scrap on line 3.\nTrained the new operators.',
    attached: ['Scrap report.pdf', 'Customer letter.pdf'],
  })

  const innovation = open(4, 'E1003', {
    name: 'Innovation award',
    description: 'For an idea that changed how we work',
    isPanelWise: true,
    juries: [
      ['E1012', 'M1001', 'H1001', ...colleagues.slice(2)],
      ['M1001', 'E1005', 'E1007'],
    ],
  })
  const advanced = awards.nominate(innovation, 'E1001', {
    reason: 'Designed a jig that saves an hour a day.',
  })
  // Nine jurors have said yes already; these three make it twelve to none and lift the case to
  // level 2, where it waits for M1001 alone.
  for (const by of ['E1012', 'M1001', 'H1001'])
    vote(advanced, { by, statusId: yes, text: 'A fine idea.', time })
  awards.nominate(innovation, 'E1008', { reason: 'Built the planning board that all shifts use.' })
  awards.nominate(innovation, 'E1011', { stall: 'hold' })

  const teamwork = open(2, repairCrew, {
    name: 'Teamwork award',
    description: 'For a team that pulled together',
    isForTeams: true,
    juries: [
      ['E1012', 'E1005', 'E1007'],
      ['E1003', 'E1008', 'E1009'],
    ],
  })
  awards.nominate(teamwork, nightShift, { reason: 'No lost hour in ninety nights.', stall: 'noVote' })

  const project = open(3, nightShift, {
    name: 'Best project award',
    description: 'For the project with the greatest effect',
    isForTeams: true,
    isPanelWise: true,
    isModerated: true,
    juries: [
      ['E1012', 'E1005', 'E1007'],
      ['H1001', 'E1003', 'E1008'],
    ],
  })
  awards.nominate(project, repairCrew, { reason: 'Rebuilt the boiler two weeks ahead of plan.' })
}

/**
 * Calls change the object that this returns, so kept has to hand back the same one for a company,
 * or their changes would be lost.
 */
export const awardsOf = kept((company: Company) => {
  const awards = new Awards(() => company.now())
  addOpenAwards(awards)
  addEarlierAwards(awards)
  return awards
})
