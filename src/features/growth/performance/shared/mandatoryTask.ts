import { textMessages } from '#base/texts'
import { alert, confirm } from '#frame/popups'
import { t } from '#frame/view'
import { type Goal, goalsOf, type Perspective } from './sheet'

type Ruled<G> = Pick<Perspective, 'IsTaskMandatory'> & { Goals: G[] }

/** The goals that keep a sheet from being sent until they have a task. */
export const goalsWithoutTask = <G extends Pick<Goal, 'TaskList'>>(perspectives: Ruled<G>[]) =>
  goalsOf({ Perspectives: perspectives.filter(one => one.IsTaskMandatory) }).filter(
    one => !one.TaskList.length,
  )

/** Tells of all that a sheet lacks before it can be sent. Gives the first goal without a task where the user adds it now. */
export async function tellLacks<G extends Pick<Goal, 'GoalName'>>(faults: string[], idle: G[]) {
  const title = t(textMessages.messageTitle.alert)
  const ofTasks = idle.map(({ GoalName }) => `${GoalName}: ${t('this goal needs at least one task.')}`)
  const message = [...faults, ...ofTasks].join('\n')
  if (idle.length) return (await confirm({ title, message, btnText: t('Add Task') })) ? idle[0] : undefined
  await alert({ title, message })
}
