import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { t } from '#frame/view'
import { type Goal, goalsOf, type Perspective } from './sheet'

type Ruled<G> = Pick<Perspective, 'IsTaskMandatory'> & { Goals: G[] }

/** The goal that keeps a sheet from being sent until it has a task. */
export const goalWithoutTask = <G extends Pick<Goal, 'TaskList'>>(perspectives: Ruled<G>[]) =>
  goalsOf({ Perspectives: perspectives.filter(one => one.IsTaskMandatory) }).find(one => !one.TaskList.length)

/** Tells of it, and gives whether the user adds the task now. */
export const willAddTask = ({ GoalName }: Pick<Goal, 'GoalName'>) =>
  confirm({
    title: t(textMessages.messageTitle.alert),
    message: `${GoalName}: ${t('this goal needs at least one task.')}`,
    btnText: t('Add Task'),
  })
