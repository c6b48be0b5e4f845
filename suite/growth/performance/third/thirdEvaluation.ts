/*
 * Serves the evaluation of goal sheets: it sends a sheet with the marks of its evaluators, takes
 * drafts, and submits the final evaluation. A cycle rates either by number or by percentage in
 * bands, and isNumeric decides which fields are read and filled. Posted requests go through
 * postedSheet, which settles the sheet and the asker's right to evaluate it. Drafts only save
 * marks; submitting checks that they are complete and moves the sheet on.
 */
import { units } from '#features/growth/performance/shared/units'
import { nameOf, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { bands, numericRatings } from '../boardEvaluation'
import { competencies } from '../competencyCatalogue'
import { idOf } from '../people'
import { sentComment, weightOf } from '../views'
import { commentsOfType } from './comments'
import { cycleOf } from './cycles'
import { documentsOf } from './documents'
import { ownLabels, sentGoal, sentPerspectives } from './goals'
import {
  competencyRatingsOf,
  evaluatorsSeen,
  isNumeric,
  marksOf,
  mustBeEvaluated,
  mustBeEvaluator,
  saveMark,
  scoresOf,
} from './marks'
import { addComment, type Goal, levelOf, type Sheet, sheetById, sheetOf, submitEvaluation } from './store'

/**
 * The first band that ends at or above the rating wins, so the lookup relies on bands in ascending
 * order. A rating above the last end gives -1.
 */
const bandOf = (rating: number) => bands.findIndex(({ EndRating }) => rating <= EndRating)

const actorOf = (sheet: Sheet, person: Person) => (person === sheet.owner ? 'Self' : 'Manager')

function sentEntry(sheet: Sheet, goal: Goal, person: Person, isSeen: boolean) {
  // Marks that the reader may not see look like marks not yet given: every value stays null, but
  // the entry itself is sent.
  const { actual = null, rating = null } = (isSeen && marksOf(sheet, person).get(goal.id)) || {}
  // Compared with null because a rating of 0 is a real rating and has a band.
  const isInBand = rating !== null && !isNumeric(sheet)
  return {
    RespondentId: idOf(person),
    LevelNumber: null,
    ActualGoalTargetDate: null,
    ActualGoalTargetNumber: null,
    ActualGoalTargetPercentage: null,
    ActualGoalTargetText: null,
    ...(actual !== null && { [units[goal.unit]!.actual]: goal.unit === 0 ? `${actual}T00:00:00` : actual }),
    GoalTargetNumber: isNumeric(sheet) ? rating : null,
    GoalTargetPercentage: isInBand ? rating : null,
    ManagerweightageAchievement: isInBand ? bands[bandOf(rating)]!.RatingDescription : null,
  }
}

function sentSheet({ company, person }: Asking, sheet: Sheet) {
  // The owner stands at index 0 and the line manager at index 1. Entries are sent in this order,
  // and saveDraft finds them again by LevelId - 1.
  const evaluators = [sheet.owner, ...sheet.managers]
  // Decides for entries, comments, averages and scores alike, so that nothing hidden in one of
  // them shows in another.
  const seen = evaluatorsSeen(sheet, person)
  // The spread comes first so that the document fields and evaluation entries below it take the
  // place of any of the same name in sentGoal.
  const sent = (goal: Goal) => ({
    ...sentGoal(company, goal, person),
    GoalDocument: null,
    GoalDocumentList: documentsOf(goal).map(({ id, name }) => ({ DocumentId: id, FileName: name })),
    EvaluateGoalTargets: evaluators.map(one => sentEntry(sheet, goal, one, seen.includes(one))),
  })
  // An average of 0 stands for a hidden score as well as for none, whereas the detailed scores
  // list only the evaluators seen.
  return {
    Goals: sheet.goals.map(sent),
    Perspectives: sentPerspectives(sheet, sent).map(one => ({
      ...one,
      Weightage: weightOf(sheet.goals.filter(({ perspectiveId }) => perspectiveId === one.Id)),
    })),
    CalenderDetails: { StartDate: `${sheet.cycle.first}T00:00:00`, EndDate: `${sheet.cycle.last}T00:00:00` },
    GoalComment: commentsOfType(sheet, 3)
      .filter(({ author }) => seen.includes(author))
      .map(sentComment),
    NumericRatingsModel: isNumeric(sheet) ? numericRatings : null,
    PercentageRatingsModel: isNumeric(sheet) ? null : bands,
    EvaluatorRatingList: evaluators.map(one => ({
      EvaluatorId: idOf(one),
      EvaluatorName: nameOf(one),
      LevelId: levelOf(sheet, one),
      ActorModel: { Description: actorOf(sheet, one) },
      AverageRating: (seen.includes(one) && scoresOf(sheet, one).goals) || 0,
    })),
    IsGoalScoreVisible: true,
    IsDetailsScoringTableVisible: null,
    DetailScoreViewModel: {
      DetailScoreList: seen.map(one => {
        // A share goes out only beside a score: without a rating in that half, its weight is null.
        const { goals, goalShare, competency, competencyShare } = scoresOf(sheet, one)
        return {
          ActorName: actorOf(sheet, one),
          GoalScore_Wtg: goals === null ? null : goalShare,
          CompetencyScore_Wtg: competency === null ? null : competencyShare,
        }
      }),
    },
  }
}

function postedSheet(asking: Asking) {
  const { GoalContainerId, LevelId, EmployeeId } = asking.body
  const sheet = sheetById(asking, GoalContainerId)
  // Compared without conversion, so the id must arrive as a number; the text '1001' would be
  // refused.
  if (idOf(sheet.owner) !== EmployeeId) refuse('This goal sheet is of another employee.')
  // Checked last, as it needs the sheet; what callers get back is a sheet that the asker may
  // evaluate at that level.
  mustBeEvaluator(asking, sheet, LevelId)
  return sheet
}

/** The draft's goals stand in the sheet's order, and their entries in that of the levels. */
function saveDraft({ body, person }: Asking, sheet: Sheet) {
  // Goals are matched by position and not by id, so a differing count is refused before any mark
  // is saved.
  if (body.Goals.length !== sheet.goals.length) refuse('The goals of this sheet have changed.')
  sheet.goals.forEach((goal, index) => {
    // The draft carries the entries of all evaluators, but only the one at the asker's level is
    // read: LevelId 2 takes index 1.
    const entry = body.Goals[index].EvaluateGoalTargets[body.LevelId - 1]
    const rating = isNumeric(sheet) ? entry.GoalTargetNumber : entry.GoalTargetPercentage
    // A goal without a rating is passed over, so a draft may be incomplete and a mark saved
    // earlier stays as it was.
    if (rating === null) return
    // The posted field holds the band's index, while sentEntry fills the same field with its
    // description. Numeric cycles have no bands and skip this.
    if (!isNumeric(sheet) && entry.ManagerweightageAchievement !== bandOf(rating))
      refuse('The percentage is not in its band.')
    const actual = entry[units[goal.unit]!.actual]
    // A date such as 2025-02-28T00:00:00 is cut to its day, because sentEntry adds the time again
    // when it sends the mark.
    saveMark(sheet, person, goal.id, { actual: goal.unit === 0 ? actual?.slice(0, 10) : actual, rating })
  })
}

/**
 * The scale follows the template's cycle, so that the legend matches the ratings which saveDraft
 * accepts for its sheets.
 */
function legendOf({ company }: Asking, template: unknown) {
  return cycleOf(company, template).ratings === 'numeric'
    ? numericRatings.map(one => ({ Rating: one.RatingNumber, Description: one.RatingDescription.slice(4) }))
    : bands.map(one => ({
        Rating: `${one.StartRating}-${one.EndRating}`,
        Description: one.RatingDescription,
      }))
}

export const pms: Answers['pms'] = {
  // sheetById refuses people outside the sheet's workflow, so sentSheet only has to choose among
  // the evaluators' marks.
  pmsV3GetEvaluateGoalList: asking => sentSheet(asking, sheetById(asking, asking.query.GoalContainerId)),

  pmsV3GetTabDesc: () => ({ Goals: 'Objectives', Competency: 'Competencies', DevelopmentNeeds: null }),

  // Development needs are on only while the cycle is open; the other two tabs stay on after it
  // closes.
  pmsV3GetEvalConfigTab: ({ company, query }) => ({
    IsGoalsProcess: true,
    IsCompetencyEvaluation: true,
    IsDevelopmentNeeds: !cycleOf(company, query.APTemplateId).isClosed,
  }),

  pmsV3GoalSettingFieldConfig: ({ company, query }) =>
    inPart(cycleOf(company, query.APTemplateId).goalCount ? ownLabels : {}),

  pmsV3GEGetTeamMemBySelRespondId: () => [],
  pmsV3GetHygieneFactorValidation: () => ({ Status: true }),
  pmsV3GetRewardCount: ({ person }) => ({ RewardCount: idOf(person) % 4 }),
  pmsV3GetRatingLegend: asking => legendOf(asking, asking.query.APTemplateId),

  // These ranges are written out here for each kind of rating, so a change to bands or
  // numericRatings doesn't reach them.
  pmsV3OverallRatingLegend({ company, query }) {
    const [most, all, less] =
      cycleOf(company, query.AptemplateId).ratings === 'numeric'
        ? ['4-5', '3-3.99', '0-2.99']
        : ['80-120', '60-79.99', '0-59.99']
    return [
      { Rating: most, Description: 'Beyond what the role asks' },
      { Rating: all, Description: 'All that the role asks' },
      { Rating: less, Description: 'Less than the role asks' },
    ]
  },

  pmsV3GetCompetencyAssessment(asking) {
    const { Evaluator, APTemplateId, FrequencyCodeId } = asking.query
    // Evaluator names the owner of the sheet here. The count is that of the asker's own ratings,
    // so two managers can get different numbers for one sheet.
    const sheet = sheetOf(asking, Evaluator, APTemplateId, FrequencyCodeId)
    return { RatedCount: competencyRatingsOf(sheet, asking.person).size, TotalCount: competencies.length }
  },

  pmsV3GetGoalEvalCompOverScore(asking) {
    const { GoalForWhom, APTemplateId, GoalFrequencyCodeId } = asking.query
    // The scores are the asker's own on the sheet of the person named in GoalForWhom.
    const { goals, competency, total } = scoresOf(
      sheetOf(asking, GoalForWhom, APTemplateId, GoalFrequencyCodeId),
      asking.person,
    )
    return { GoalScore: goals, CompetencyScore: competency, OverallScore: total }
  },

  pmsV3SaveAsDraft(asking) {
    // The inner call runs first, so a refused sheet leaves no marks behind.
    saveDraft(asking, postedSheet(asking))
    return true
  },

  // Saves nothing: it runs the checks of postedSheet and answers true, or refuses.
  pmsV3AddEvalGoalOverallWeightage: asking => !!postedSheet(asking),

  pmsV3SubmitFinalEvaluation(asking) {
    const { body, person } = asking
    const sheet = postedSheet(asking)
    // Comes before the comment is added, so that an incomplete evaluation leaves nothing on the
    // sheet. The marks must have been saved by a draft, as this request doesn't store any.
    mustBeEvaluated(sheet, person)
    addComment(asking, sheet, { text: body.Comment, type: 3, level: body.LevelId })
    // Adds the asker to evaluatedBy and sets the stage to done once all managers are in it; until
    // then the stage is manager.
    submitEvaluation(asking, sheet)
    // With all of them rated here, their assessment is submitted too.
    const level = levelOf(sheet, person)
    // All managers share level 2, so the second of them to submit would add it again without the
    // check on assessedLevels. With some competencies unrated the goals are submitted all the
    // same, and the level is left out.
    if (
      competencyRatingsOf(sheet, person).size === competencies.length &&
      !sheet.assessedLevels.includes(level)
    )
      sheet.assessedLevels.push(level)
    return true
  },
}
