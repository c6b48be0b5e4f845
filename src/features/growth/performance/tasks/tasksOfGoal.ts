import { nothing } from 'lit'
import { t } from '#base/translate'
import { section } from '#ui/section'
import { goalTasks } from '../shared/goalFacts'
import type { Goal } from '../shared/sheet'
import { openTask } from './openTask'

/** A goal's tasks on its own page, where it has any. */
export const tasksOfGoal = (goal: Goal) =>
  goal.TaskList.length ? section({ title: t('Tasks') }, goalTasks(goal, openTask)) : nothing
