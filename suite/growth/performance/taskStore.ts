import type { Company } from '#suite/company'
import { kept } from '#suite/suite'

interface StoredTask {
  id: number
  name: string
  goalId?: number
  completion: number
}

export const tasksOf = kept((): StoredTask[] => [])

/** A goal's tasks, as its replies list them. */
export const goalTasks = (company: Company, goalId: number) =>
  tasksOf(company)
    .filter(task => task.goalId === goalId)
    .map(({ id, name, completion }) => ({ GoalTaskId: id, TaskName: name, PercentageCompletion: completion }))
