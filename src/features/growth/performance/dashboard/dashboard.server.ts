/*
 * Fetches what the performance dashboard shows: the important note, the containers of every policy
 * and those waiting for the user. Both container requests use one reader, so their entries have
 * the same shape.
 */
import { getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { inside, list, text } from '#server/read'
import { quiet } from '#server/servers'
import { container } from '../shared/container'
import { hasStatus, pms } from '../shared/request'

export const getImportantNoteForSubscription = () =>
  pms.get(
    'getImportantNoteForSubscription',
    { SubscriptionId: user?.signUpID ?? '' },
    inside('Note', text),
    quiet,
  )

const containers = inside('GoalContainerList', list(container))

/** The user's containers of every policy. */
export const getGoalContainerForAppraisalDashboard = () =>
  pms.get(
    'getGoalContainerForAppraisalDashboard',
    me => ({ EmployeeId: me.EmployeeId }),
    reply => {
      // The lists are told apart by position: from [a, b, c], b gives the pending containers, c
      // the completed ones, and a is skipped. A reply that is not an array is treated like an
      // empty one.
      const [, pending, completed] = Array.isArray(reply) ? reply : []
      return { pending: containers(pending), completed: containers(completed) }
    },
    quiet,
  )

/** The containers that wait for the user. */
export const pmsDashBoard = ({ quiet }: { quiet: boolean }) =>
  pms.get(
    'pmsDashBoard',
    { GoalCreaterCode: getEmployeeCode().toUpperCase(), PageNo: 1, PageSize: 50, Status: 2 },
    inside('GoalList', containers),
    { quiet, isDone: hasStatus },
  )
