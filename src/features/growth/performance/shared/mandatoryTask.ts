import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { t } from '#frame/view'
import { type Goal, goalsOf, type Perspective } from './sheet'

type Ruled<G> = Pick<Perspective, 'IsTaskMandatory'> & { Goals: G[] }

/** The goals that keep a sheet from being sent until they have a task. */
export const goalsWithoutTask = <G extends Pick<Goal, 'TaskList'>>(perspectives: Ruled<G>[]) =>
  goalsOf({ Perspectives: perspectives.filter(one => one.IsTaskMandatory) }).filter(
    one => !one.TaskList.length,
  )

/** Tells of them, and gives the first one where the user adds its task now. */
export async function toAddTask<G extends Pick<Goal, 'GoalName'>>(goals: G[]) {
  const isWanted = await confirm({
    title: t(textMessages.messageTitle.alert),
    message: goals
      .map(({ GoalName }) => `${GoalName}: ${t('this goal needs at least one task.')}`)
      .join('\n'),
    btnText: t('Add Task'),
  })
  return isWanted ? goals[0] : undefined
}
