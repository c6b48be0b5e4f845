/*
 * Serves the jurors: their lists of nominations, the details and votes of each, and the casting of
 * a vote or comment. What a juror sees in a list follows from waitsFor and the votes already
 * given, so nothing is stored per list. A vote goes through vote, which works on the nomination,
 * and then tellHR reads the outcome from it. The graph, the panel and the voting share one check
 * of who may judge.
 */
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { allCases, approverRecords, caseOf, nomineeRecords, pageOf, rolesOf, some } from './records'
import { type Case, comment, no, tally, vote, voteOf, votesOf, waitsFor, yes } from './workflow'

/**
 * A juror can have votes at several levels; the latest one counts.
 */
const lastVoteOf = ({ nomination }: Case, code: string) =>
  votesOf(nomination).findLast(({ by }) => by === code)

/** 1 waits for the juror, 2 has the juror's vote and is still open, 3 has ended. */
function listOf(one: Case, code: string) {
  // Waiting goes before an earlier vote: who voted at level 1 and is asked again at level 2 finds
  // the nomination under 1, not 2.
  if (waitsFor(one, code)) return 1
  // Approved still counts as open, since HR has yet to finalize it. Without a vote the result is
  // undefined, which matches no StatusId.
  if (lastVoteOf(one, code)) return ['Pending', 'Approved'].includes(one.nomination.state) ? 2 : 3
}

/** The nomination, for HR and the award's jurors. */
function caseToJudge({ company, person }: Asking, id: unknown) {
  const one = caseOf(company, id)
  // The juries are lists by level, so a juror of one level may look at the nomination while it
  // stands at another.
  const mayJudge = rolesOf(person).isHR || one.award.juries.flat().includes(person.code)
  return mayJudge ? one : refuse('You are not on the jury of this award.')
}

/** What the jury has done with, or can't settle, waits for HR. */
function tellHR(company: Company, { award, nomination }: Case) {
  // Other stalls than a tie bring HR no message, though HR may settle them too.
  if (nomination.state !== 'Approved' && nomination.stall !== 'tie') return
  const news = nomination.stall ? 'the votes are even' : 'a nomination has passed'
  for (const one of company.people)
    if (rolesOf(one).isHR)
      notify(one, `${award.name ?? 'Award'}: ${news}`, 'Go on with it in the Award dashboard.', company.now())
}

export const microService: Answers['microService'] = {
  rnrGetApproverNomineeList({ company, person: { code }, query }) {
    const found = allCases(company).filter(one => listOf(one, code) === Number(query.StatusId))
    // The vote is sure to exist: a case in found either waits for the juror or has the juror's
    // vote, else listOf would have given no number.
    const levelOf = (one: Case) => (waitsFor(one, code) ? one.nomination.level : lastVoteOf(one, code)!.level)
    // The total counts awards, not nominations: five nominations for two awards give 2. With
    // nothing found the list is empty rather than holding a 0.
    return {
      approverNomineeDto: found.flatMap(one => nomineeRecords(company, one, levelOf(one))),
      approverNomineeTotalCount: found.length
        ? [{ totalBadges: new Set(found.map(one => one.award)).size }]
        : [],
    }
  },

  rnrGetStatusListApi: () => [
    { statusId: yes, statusDescription: 'Approved' },
    { statusId: no, statusDescription: 'Rejected' },
  ],

  rnrGetNomineeDetailsApi({ company, person, query }) {
    const one = caseOf(company, query.NomineeId)
    // One role of whatever kind is enough here; being on this award's jury isn't asked for.
    if (!Object.values(rolesOf(person)).includes(true)) refuse('You are not allowed to see this.')
    const { reason, attached, remarks, team } = one.nomination
    // The remarks go under one of two names, by whether a team was nominated. Those of HR carry no
    // level, although one is stored with them.
    return {
      nominees: nomineeRecords(company, one),
      reason,
      supportingDataURl: attached.length ? attached.map(addressOf) : null,
      [team ? 'commentsOnTeamNominee' : 'commentsOnNominee']: remarks.map(remark => ({
        approverEmpCode: remark.by,
        approverName: nameOf(personOf(company, remark.by)),
        levelNo: remark.isOfHR ? null : remark.level,
        statusId: remark.statusId,
        comment: remark.text || null,
        createdDate: new Date(remark.time).toISOString(),
      })),
    }
  },

  rnrGetJuryPanelEvaluationGraphApi(asking) {
    const one = caseToJudge(asking, asking.query.NomineeId)
    // Covers the levels reached so far: at level 3 it gives the tallies of 1, 2 and 3.
    return Array.from({ length: one.nomination.level }, (_, index) => tally(one, index + 1))
  },

  rnrGetJuryPanelMemberApi(asking) {
    const { company, query } = asking
    const { award, nomination } = caseToJudge(asking, query.NomineeId)
    // LevelNo 0 or an empty one matches all jurors, and 2 just those of level 2. A missing one
    // becomes NaN and matches none.
    const jurors = approverRecords(company, award).filter(({ levelNo }) =>
      [0, levelNo].includes(Number(query.LevelNo)),
    )
    // Each juror's vote is looked up at the level of that row, so who sits on two levels can show
    // a vote in one and null in the other.
    return some(pageOf(jurors, query)).map(juror => ({
      ...juror,
      statusId: voteOf(nomination, juror.approverEmpCode, juror.levelNo)?.statusId ?? null,
    }))
  },

  rnrApproveRejectNomineesApi(asking) {
    const { company, person, body } = asking
    const one = caseToJudge(asking, body.nomineeId)
    if (one.award.id !== body.badgeId) refuse('This nomination is for another award.')
    const remark = { by: person.code, statusId: body.statusId, text: body.comment, time: company.now() }
    // A comment is kept with the remarks at the current level, but it goes past vote, so HR isn't
    // told.
    if (body.statusId === comment) one.nomination.remarks.push({ ...remark, level: one.nomination.level })
    else {
      vote(one, remark)
      // Has to follow vote, since it reads the state and the stall that the vote may have changed.
      tellHR(company, one)
    }
    return good(null, {
      message: body.statusId === comment ? 'Your comment is added.' : 'Your vote is counted.',
    })
  },
}
