import { lookAgain } from '#base/lookAgain'
import { onceALogin, onceAVisit } from '#base/once'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { both, count, first, type Id, list, map, type Read, record, text, unread } from '#server/read'
import { quiet } from '#server/servers'
import type { Container } from './container'
import { loadPolicies } from './policies'
import { isPelk, pms } from './request'
import { goal, type PmsSheet, perspective, perspectivesIn, withStretchGoals } from './sheet'

/** The first generation's way to the policies; a page that may be opened before the dashboard asks too. */
export const getPolicyDetails = onceAVisit(() =>
  loadPolicies('getPolicyDetails', me => ({
    SubscriptionId: user?.signUpID ?? '',
    EmployeeId: me.EmployeeId,
  })),
)

export const pmsV3getPolicyDetails = onceAVisit(() =>
  loadPolicies('pmsV3getPolicyDetails', me => ({ SubscriptionId: me.SignUpId, EmployeeId: me.EmployeeId })),
)

/** The same in the company's own generation. */
export const policiesOfNow = () =>
  settings.pmsGeneration === 'third' ? pmsV3getPolicyDetails() : getPolicyDetails()

/** An open sheet goes by their dates, and HR may have moved them. */
lookAgain.listen(() => {
  if (sessionVars.selectGoalFrmDashbrd) policiesOfNow().catch(() => {})
})

const personalDetails = record({ EmployeeName: text, Designation: text, Grade: text, ManagerName: text })
export type PersonalDetails = Read<typeof personalDetails>

export const getPersonalDetail = onceALogin(() =>
  pms.get(
    'getPersonalDetail',
    me => ({
      empId: me.EmployeeId,
      SubscriptionId: user?.signUpID ?? '',
      APTemplateId: sessionVars.pmsSelectedPolicyAPTemplateID ?? 0,
      FrequencyCodeId: 0,
    }),
    personalDetails,
    quiet,
  ),
)

const sheet = map(
  both(
    map(perspectivesIn(perspective), Perspectives => ({ Perspectives })),
    record({ StretchGoals: list(goal) }),
  ),
  ({ Perspectives, StretchGoals }) => withStretchGoals(Perspectives, StretchGoals),
)
const sheetReply = record({ GoalDetails: first(sheet) })

/** A container's sheet; its last perspective holds the stretch goals. */
export const pmsGetGoalsDetails = (container: Container) =>
  pms
    .get(
      'pmsGetGoalsDetails',
      me => ({
        GoalForWhom: container.GoalForWhom,
        APTemplateId: container.APTemplateId,
        GoalFrequencyCodeId: container.FrequencyCodeId,
        RespondentId: container.RespondentId || me.EmployeeId,
        LevelId: container.LevelId,
        GoalContainerId: container.GoalContainerId,
      }),
      sheetReply,
      {
        quiet: true,
        fallback: 'Unable to fetch goals data. Please try again.',
        isDone: reply => !!sheetReply(reply).GoalDetails,
      },
    )
    .then(({ GoalDetails }): PmsSheet => ({ Perspectives: GoalDetails! }))

export const getUnitOfMeasurmentConfig = onceALogin((Aptemplatid: Id) =>
  pms.get('getUnitOfMeasurmentConfig', { Aptemplatid }, list(record({ id: count, name: text })), {
    quiet: true,
  }),
)

/** Takes a sent sheet back to its owner. */
export const pmsReviseGoals = ({ GoalForWhom, APTemplateId, LevelId, Type }: Container) =>
  pms.get(
    'pmsReviseGoals',
    { GoalForWhom, AptemplateId: APTemplateId, LevelID: LevelId, TypeID: Type },
    unread,
    {
      isDone: map(record({ Message: text }), ({ Message }) => Message === 'SUCCESS'),
      fallback: 'Error in goal flow submission',
      failure: 'Error in goal creation',
    },
  )

/**
 * The virtual directory under which the performance service of the user's company is served. The suite's other parts
 * share this name, which stays also where nobody here calls it.
 */
export function getPMSVirtualDirectory(address = '') {
  const { gulfTest, gulfLive } = deployment.performance
  if (gulfTest && address.includes(gulfTest)) return 'pmsapiuaeuat'
  if (gulfLive && address.includes(gulfLive)) return 'pmsapiuae'
  return isPelk() ? 'pmsapimob' : 'pmsapi'
}
