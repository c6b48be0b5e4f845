/*
 * Carries a finished role from its closing by the REPA, through the reviewer's decision, to the
 * grade that the holder reads. Each role has two sets of scores, `scores.REPA` and `scores.REVA`,
 * and its `closure` state decides which of them counts. The ease and discretionary saves write to
 * the set of whoever is scoring; `saveRoleCloserKraScore` adds the rest and moves the state on, so
 * a reviewer must send it last. `approveRoleCloser` ends the review without new scores. The lists
 * and the annual report read the set that counts through `finalScores`.
 */
import { writeDay } from '#base/days'
import { type Company, isSameCode, nameOf, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { allKras, easeKra, parameters } from './catalogue'
import { evaluationOf, gradeFor, isMeasured, monthlyResult, sumOf } from './performance'
import {
  changeable,
  cohortOf,
  given,
  hasText,
  holderOf,
  locationOf,
  midnight,
  narrowed,
  notYours,
  onPage,
  type Party,
  type Role,
  repaOf,
  requestedRole,
  revaOf,
  rolesAs,
  rolesOf,
  type Scores,
  statusIdOf,
  todayAt,
} from './roles'

/**
 * A role that was sent back counts as open again: it holds no grade quota and is missing from the
 * reviewer's lists.
 */
const isClosed = ({ closure }: Role) => !!closure && closure !== 'sentBack'
/**
 * Both 'approved' and 'rescored' end the wait, so a reviewer can decide on a closure once.
 */
const waitsForReview = ({ closure }: Role) => closure === 'closed'
/** A role is closed once it has come to its end. */
const mayBeClosed = (company: Company, role: Role) =>
  statusIdOf(company, role) === 3 && role.to < todayAt(company)
/** The reviewer's, once they have closed the role anew. */
const finalScores = ({ closure, scores }: Role) => (closure === 'rescored' ? scores.REVA : scores.REPA)
/**
 * Takes the bare `discretionary` record, so that scores can be summed before they are stored. An
 * empty record gives 0.
 */
const discretionaryOf = ({ discretionary }: Pick<Scores, 'discretionary'>) =>
  sumOf(Object.values(discretionary))

/**
 * For a measured role the score comes from its months and the `kras` passed in are ignored; for
 * the others it is the sum of the points given.
 */
const kraScoreOf = (company: Company, role: Role, { kras }: Scores) =>
  isMeasured(role) ? monthlyResult(company, role).average : sumOf(Object.values(kras))

const closureFields = (role: Role) => ({
  ...holderOf(role),
  cdsRole: role.kind.name,
  cdsLevel: role.subGroup.empSubGrpDescription,
  location: locationOf(role),
  roleType: role.kind.type,
  cdsRequestId: role.id,
  unitGroupAttrUnitId: role.subGroup.empGrpID,
  roleAttrUnitId: role.kind.id,
  employeeGroupUnitId: role.subGroup.empGrpID,
  employeeSubGroupUnitId: role.subGroup.empSubGrpID,
})

/**
 * Tests for undefined and not for a falsy value, so a score of 0 goes out as "0" and only a
 * missing one as null.
 */
const scoredKra = (
  { id, kraDescription, uom }: typeof easeKra,
  weightage: number | null,
  score?: number,
) => ({
  id,
  kraDescription,
  uomTypeDesc: uom,
  defaultWeightage: weightage,
  userWeightage: weightage,
  repaScore: score === undefined ? null : String(score),
})

/**
 * Finds a role by its holder and kind where the request carries no role id. The first match wins,
 * and the search covers only the roles that the respondent has as one of `parties`.
 */
const heldRole = (asking: Asking, unitId: unknown, ...parties: Party[]) =>
  rolesAs(asking, ...parties).find(
    ({ holder, kind }) =>
      isSameCode(holder.code, given(asking, 'EmployeeCode')) && kind.id === Number(unitId),
  ) ?? notYours()

/** The role that a save names and the scores that it writes to, where it is the respondent's turn. */
function scoring(asking: Asking) {
  const { company, body } = asking
  // One flag picks the roles searched, the check below and the set of scores, so that these three
  // agree.
  const isReva = body.respondentType === 'REVA'
  const role = changeable(company, heldRole(asking, body.roleAtrributeUnitId, isReva ? 'reva' : 'repa'))
  if (isReva && !waitsForReview(role)) refuse('This role has been reviewed already.')
  // The end of the role must lie before today: a role whose last day is today can be closed from
  // tomorrow on.
  if (!isReva && !mayBeClosed(company, role)) refuse('This role cannot be closed now.')
  return { role, isReva, scores: role.scores[isReva ? 'REVA' : 'REPA'] }
}

/** One role in a sub-group may have the top grade. */
function checkQuota(company: Company, year: number, subGroupId: number, grade: string, own?: Role) {
  // Looks at the scores that count now. A REPA's AAA takes the place as soon as the role is
  // closed, and a reviewer who rescores the role with a lower grade frees it again.
  const holdsIt = (role: Role) =>
    role.year === year &&
    role.subGroup.empSubGrpID === subGroupId &&
    isClosed(role) &&
    finalScores(role).grade === grade
  // Leaves out `own`, so that a reviewer can confirm AAA on the very role that holds it. Grades
  // other than AAA have no quota.
  if (grade === 'AAA' && rolesOf(company).some(role => role !== own && holdsIt(role)))
    refuse('The quota for the grade AAA is used up in this cohort.')
}

/**
 * Compares the measured roles of one year under the same manager. With five such roles the limit
 * is 2.5: a second full score passes, since 2 is not above 2.5, and a third is refused.
 */
function checkFullMarks(company: Company, role: Role) {
  const measured = rolesOf(company).filter(
    other => other.year === role.year && other.holder.manager === role.holder.manager && isMeasured(other),
  )
  // Leaves out the role being saved, which the `+ 1` below counts instead. Otherwise a role that
  // already has 20 would count twice when it is rescored.
  const full = measured.filter(
    other => other !== role && isClosed(other) && discretionaryOf(finalScores(other)) === 20,
  )
  if (full.length + 1 > measured.length / 2)
    refuse('A discretionary score of 20 can be given to only half of the budgetary and measurable roles.')
}

/**
 * Both bounds are allowed, so 0 is a valid score. A missing score turns into NaN, which fails both
 * comparisons and is refused.
 */
const checkedScore = (score: unknown, most: number) =>
  Number(score) >= 0 && Number(score) <= most ? Number(score) : refuse('A score is missing or too high.')

/** Whose role was reviewed hears of its grade, where it was given one. */
function tellGrade(company: Company, role: Role) {
  // Reads the set that counts, so callers must change `closure` first. Measured roles are closed
  // without a stored grade and send nothing here.
  const { grade } = finalScores(role)
  const title = `Your grade as ${role.kind.name} is ${grade}`
  if (grade) notify(role.holder, title, 'See Role appraisal › My roles › Annual grade.', company.now())
}

/** Whoever closed a role hears why it came back. */
export const setUp: Answers['setUp'] = company => {
  if (company.code !== 'AMBRA') return
  // These roles already stand as sent back when the company is set up, so their messages are dated
  // two days before the company's present time.
  for (const role of rolesOf(company).filter(({ closure }) => closure === 'sentBack'))
    notify(
      repaOf(company, role),
      `${nameOf(role.holder)}, ${role.kind.name}: please close the role again`,
      `${nameOf(revaOf(company, role))}: ${easeKra.kraDescription} has no points yet. Please close it in Role appraisal › My team › Close roles.`,
      company.now() - 2 * 86_400_000,
    )
}

export const microService: Answers['microService'] = {
  getRoleCloserList(asking) {
    const assigned = rolesAs(asking, 'repa').filter(({ assignedOn }) => assignedOn)
    return onPage(narrowed(assigned, asking.query), asking.query).map(role => ({
      ...closureFields(role),
      startDate: midnight(role.from),
      endDate: midnight(role.to),
      isCloseRole: Number(isClosed(role)),
      shouldOpenRoleCloser: Number(mayBeClosed(asking.company, role)),
      isRecloseCloseRole: Number(role.closure === 'sentBack'),
    }))
  },

  getMeasurableAndNonMeasurableKRA(asking) {
    const role = requestedRole(asking, 'repa', 'reva')
    // The answer has two shapes: an object with a monthly table for a measured role, a plain list
    // of KRAs for the others.
    if (isMeasured(role)) return { evaluationData: evaluationOf(asking.company, role) }
    // A reviewer sees the REPA's points here until they have closed the role anew, as
    // `finalScores` changes over only then.
    return allKras
      .filter(({ id }) => role.weightages[id])
      .map(kra => scoredKra(kra, role.weightages[kra.id]!, finalScores(role).kras[kra.id]))
  },

  getAssignedEaseKRA(asking) {
    const role = heldRole(asking, asking.query.RoleAttrUnitId, 'repa', 'reva')
    // A kind of role without ease gets an empty list, not null.
    return {
      mainEaseKra: role.kind.hasEase
        ? [scoredKra(easeKra, easeKra.defaultWeightage, finalScores(role).ease)]
        : [],
    }
  },

  getDiscretionaryKRA(asking) {
    const { discretionary, grade = null } = finalScores(requestedRole(asking, 'repa', 'reva'))
    // Each known parameter gets a row, scored or not. A score of 4 goes out as "4.0", a missing
    // one as null.
    return {
      roleCloserDescretionaryKRA: Object.entries(parameters).map(([parameterCode, parameterDescription]) => ({
        parameterCode,
        parameterDescription,
        repaDecretinaryValue: discretionary[parameterCode]?.toFixed(1) ?? null,
      })),
      gradingRemarkDetails: { repaGrading: grade },
    }
  },

  // Answers with nothing if the grade is free and refuses if not. It changes no role and reserves
  // nothing, so the closing save checks the quota again.
  gradingValidation: ({ company, query }) =>
    checkQuota(
      company,
      Number(query.AssessmentYearId),
      Number(query.EmployeeSubGroupUnitId),
      query.CohortGrading!,
    ),

  saveEaseKraScore(asking) {
    const { scores } = scoring(asking)
    const score = Number(asking.body.scoreValue)
    // The value -1 is stored as it is, past the range check. The annual report counts it as 0, so
    // it takes nothing off the total.
    scores.ease = score === -1 ? score : checkedScore(score, easeKra.defaultWeightage!)
  },

  saveDiscretionaryKraScore(asking) {
    const { role, scores } = scoring(asking)
    const sent: { parameterCode: string; decretinaryValue: string }[] = asking.body.discretionaryKraScore
    // Replaces the whole earlier record: a parameter that is not sent again loses its score. Four
    // parameters at the most of 5 make the 20 that needs the check below.
    const discretionary = Object.fromEntries(
      sent.map(one => [one.parameterCode, checkedScore(one.decretinaryValue, 5)]),
    )
    // Runs before the scores are stored, so a refusal leaves the earlier ones in place.
    if (isMeasured(role) && discretionaryOf({ discretionary }) === 20) checkFullMarks(asking.company, role)
    scores.discretionary = discretionary
  },

  saveRoleCloserKraScore(asking) {
    const { role, isReva, scores } = scoring(asking)
    const { grade, remark } = asking.body
    const sent: { kraRequestId: string; scoreValue: string }[] = asking.body.kraScores
    // Every check from here on comes before the first write to the role, so a refused save changes
    // neither its scores nor its state.
    if (!remark?.trim()) refuse('A remark is needed.')
    // Measured roles need only the remark: their points come from the months, and their grade is
    // worked out in the annual report.
    if (!isMeasured(role)) {
      if (!grade) refuse('A grade is needed.')
      checkQuota(asking.company, role.year, role.subGroup.empSubGrpID, grade, role)
      const scoreOf = (id: string) => sent.find(({ kraRequestId }) => kraRequestId === id)?.scoreValue
      // Goes through the role's own KRAs, not those sent. One left out is refused as missing, one
      // that the role does not have is ignored. The weightage is the most a KRA can get: 30 allows
      // 0 to 30.
      scores.kras = Object.fromEntries(
        Object.entries(role.weightages).map(([id, most]) => [id, checkedScore(scoreOf(id), most)]),
      )
      scores.grade = grade
    }
    scores.remark = remark
    // Must come before `tellGrade`, which would otherwise read the REPA's grade after a rescoring.
    role.closure = isReva ? 'rescored' : 'closed'
    if (isReva) {
      const title = `${nameOf(role.holder)}, ${role.kind.name}: closed anew${grade ? ` with the grade ${grade}` : ''}`
      const news = `“${remark}” See Role appraisal › My team › Close roles.`
      notify(repaOf(asking.company, role), title, news, asking.company.now())
      tellGrade(asking.company, role)
    } else {
      // The holder hears nothing yet; their grade is announced once the reviewer approves or
      // rescores.
      const title = `${nameOf(role.holder)}, ${role.kind.name}: the closure waits for your review`
      const news = `“${remark}” Please review it in Role appraisal › My team › Review closures.`
      notify(revaOf(asking.company, role), title, news, asking.company.now())
    }
    return good(null, { message: 'Role closed successfully' })
  },

  getRevaDashboard(asking) {
    const closed = rolesAs(asking, 'reva').filter(isClosed)
    const repas = [...new Set(closed.map(role => repaOf(asking.company, role)))]
    const found = repas.filter(repa => hasText(asking.query.SearchText, nameOf(repa), repa.code))
    return onPage(found, asking.query).map(repa => {
      // Splits the closed roles of one REPA: of five with two waiting for review, two are pending
      // and three count as closed.
      const own = closed.filter(({ holder }) => holder.manager === repa.code)
      const pending = own.filter(waitsForReview)
      return {
        repaEmployeeCode: repa.code,
        repaEmployeeName: nameOf(repa),
        measurablePendingCount: pending.filter(isMeasured).length,
        nonMeasurablePendingCount: pending.filter(role => !isMeasured(role)).length,
        totalPendingCount: pending.length,
        totalClosedCount: own.length - pending.length,
      }
    })
  },

  getRevaRoles(asking) {
    const { company, query } = asking
    const repa = personOf(company, query.RepaEmployeeCode)
    const closed = rolesAs(asking, 'reva').filter(role => isClosed(role) && role.holder.manager === repa.code)
    // Puts the waiting roles first. The sort is stable, so the order within both groups stays, and
    // it runs before paging so that it holds across pages.
    const pendingFirst = closed.toSorted((a, b) => Number(waitsForReview(b)) - Number(waitsForReview(a)))
    const roles = onPage(narrowed(pendingFirst, query), query).map(role => {
      // After a rescoring the `repa…` fields below carry the reviewer's figures, in spite of their
      // names.
      const scores = finalScores(role)
      return {
        ...closureFields(role),
        revaStatusDesc: waitsForReview(role)
          ? 'Review pending'
          : role.closure === 'approved'
            ? 'Approved'
            : 'Closed by REVA',
        startDate: writeDay(role.from, 'DD MMM YYYY'),
        endDate: writeDay(role.to, 'DD MMM YYYY'),
        repaName: nameOf(repa),
        repaNormalKraScore: kraScoreOf(company, role, scores),
        repaEaseScore: scores.ease ?? null,
        repaDiscretionaryScore: discretionaryOf(scores),
        repaGrading: scores.grade ?? null,
        repaRemark: scores.remark ?? null,
      }
    })
    return { repaEmployeeName: nameOf(repa), roles }
  },

  approveRoleCloser(asking) {
    const role = changeable(asking.company, requestedRole(asking, 'reva'))
    if (!waitsForReview(role)) refuse('This role has been reviewed already.')
    // Approval makes the REPA's scores final. Anything the reviewer saved in `scores.REVA`
    // beforehand stays there unused, since `finalScores` reads it only for 'rescored'.
    role.closure = 'approved'
    tellGrade(asking.company, role)
    return good(null, { message: 'Role approved successfully' })
  },

  /** A role that was given a grade comes before one whose grade is worked out. */
  getAnnualGradingReport(asking) {
    const { company } = asking
    const reviewed = rolesAs(asking, 'holder').filter(role => statusIdOf(company, role) === 5)
    const role = reviewed.find(one => !isMeasured(one)) ?? reviewed[0] ?? refuse('No Record found')
    const scores = finalScores(role)
    const repa = repaOf(company, role)
    // A stored grade wins. Otherwise the KRA score and the ease points are graded together: 71.5
    // and 5 make 76.5, an A, while 71.5 with an ease of -1 stays at 71.5, a B.
    return {
      grade: scores.grade ?? gradeFor(kraScoreOf(company, role, scores) + Math.max(scores.ease ?? 0, 0)),
      roleDescription: role.kind.name,
      cohortDescription: cohortOf(role),
      reporterName: nameOf(repa),
      reporterPhoto: repa.photo || null,
    }
  },
}
