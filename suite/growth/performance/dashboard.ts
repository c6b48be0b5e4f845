/*
 * Signs people in to the performance module and fills its dashboard with policies, personal
 * details and goal sheets. Both sign-in requests lead to signIn, which exchanges a login token of
 * the suite for a token of this module. The sheet lists all come from withStatus, which filters
 * what containersOf gives for the asker.
 */
import { findPerson, isSameCode, nameOf } from '#suite/company'
import { type Answers, type Asking, HttpError, pmsTokenOf, refuse } from '#suite/suite'
import { gradeOf, idOf } from './people'
import { isThird, sentPolicies } from './policies'
import { sentCycles } from './third/cycles'
import { containersOf } from './views'

/**
 * The token is looked up among the suite's logins, and an unknown one ends in a 401 whose body is
 * JSON text. Company and person come from the login found, not from the request's own.
 */
function signIn({ suite }: Asking, loginToken: string) {
  const login = suite.logins.get(loginToken)
  if (!login) throw new HttpError(401, '{"Message":"Authorization has been denied for this request."}')
  const { company, person } = login
  return {
    TokenId: pmsTokenOf(loginToken),
    EmployeeId: idOf(person),
    EmployeeCode: person.code,
    SignUpId: `${company.code}-1`,
    Subscription: company.code,
    UserFullName: nameOf(person),
  }
}

const withStatus = ({ company, person }: Asking, status: number) =>
  containersOf(company, person).filter(({ Status }) => Status === status)

/**
 * Chooses the function by the company's generation first, then calls it with the company, so both
 * policy requests give the same answer.
 */
const policies = (asking: Asking) => (isThird(asking) ? sentCycles : sentPolicies)(asking.company)

export const open = ['authenticationForPMS']

export const microService: Answers['microService'] = {
  pmsGetAuthenticationDetail: asking => signIn(asking, asking.body.userTokenId),
}

export const pms: Answers['pms'] = {
  // The subscription name is checked before the token, so this refusal comes even when the token
  // is unknown.
  authenticationForPMS: asking =>
    asking.body.SubscriptionName === 'AMBRA'
      ? refuse('This company signs in elsewhere.')
      : signIn(asking, asking.body.UserTokenId),

  getPolicyDetails: policies,
  pmsV3getPolicyDetails: policies,

  getImportantNoteForSubscription: () => ({
    Note: 'Agree on your goals with your manager before you send them. Together they must weigh 100%.',
  }),

  getPersonalDetail({ company, person }) {
    const manager = findPerson(company, person.manager)
    return {
      EmployeeName: nameOf(person),
      Designation: person.designation,
      Grade: gradeOf(person),
      ManagerName: manager ? nameOf(manager) : null,
    }
  },

  // The three lists are told apart by position alone: the first is null, the second has the sheets
  // of status 2, the third those of status 3.
  getGoalContainerForAppraisalDashboard: asking => [
    { GoalContainerList: null },
    { GoalContainerList: withStatus(asking, 2) },
    { GoalContainerList: withStatus(asking, 3) },
  ],

  pmsDashBoard(asking) {
    const { GoalCreaterCode, Status, PageSize } = asking.query
    if (!isSameCode(GoalCreaterCode, asking.person.code)) refuse('These are not your goal sheets.')
    // Gives just the first PageSize sheets. A missing PageSize becomes NaN, which slice takes as
    // 0, so the list is then empty.
    const GoalContainerList = withStatus(asking, Number(Status)).slice(0, Number(PageSize))
    return { Status: true, GoalList: { GoalContainerList } }
  },

  // The id is the position in the list, so Date is 0, the unit that the evaluation board treats as
  // a date. The order must stay.
  getUnitOfMeasurmentConfig: () => ['Date', 'Number', 'Percentage', 'Text'].map((name, id) => ({ id, name })),
}
