/*
 * Answers goal requests from the sheets of `../store`: it resolves the employee, finds their sheet
 * and reshapes its goals or its workflow for the reply. Without a sheet the goal list is empty,
 * whereas the workflow is refused. Comments are kept per goal beside the store, and writing one
 * goes through `changeable`, so a refusal comes before anything is stored.
 */
import { nameOf, type Person, personInCare } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { idOf, personById } from '../people'
import { policyOfTemplate } from '../policies'
import { goalOf, hasPassed, hasReached, mustBeChangeable, type StoredGoal, sheetsOf } from '../store'
import { sentTargets } from '../views'
import { sentTasks } from './taskForm'

const checkInsOf = kept((_: StoredGoal) => ({
  comments: [] as { id: number; text: string; author: Person; time: number; type: number; level: number }[],
}))

function sheetOf({ company, query }: Asking, owner: Person, frequency: unknown) {
  const policy = policyOfTemplate(company, query.apTemplateId)
  // Owner, policy and frequency must all match. Otherwise the result is undefined, and the caller
  // decides what that means.
  return sheetsOf(company).find(
    one => one.owner === owner && one.template.policy === policy && one.frequency === Number(frequency),
  )
}

function changeable(asking: Asking, goalId: unknown) {
  const found = goalOf(asking, goalId)
  mustBeChangeable(asking, found.sheet, 'Evaluation')
  return found
}

/** The talent card shows goals by the later requests, also where a company keeps them in the first generation. */
export const firstGeneration = {
  goals(asking: Asking) {
    const { company, person, query } = asking
    const owner = personInCare(company, person, query.employeeCode)
    const sheet = sheetOf(asking, owner, query.frequencyCode)
    return (sheet?.goals ?? []).map(goal => ({
      id: goal.id,
      employeeId: idOf(owner),
      employeeName: nameOf(owner),
      goalName: goal.name,
      goalDescription: goal.description,
      perspectiveName: sheet?.template.perspectives.find(({ id }) => id === goal.perspectiveId)?.name,
      weightage: goal.weightage,
      goalUOM: goal.unit,
      goalTargets: sentTargets(goal),
      approvalStatus: goal.status === 'created' ? null : goal.status,
      tasks: sentTasks(company, goal.id),
    }))
  },

  actors(asking: Asking) {
    const { company, person, query } = asking
    // personInCare takes a code but this request sends an id, so the id is resolved to a person
    // first.
    const owner = personInCare(company, person, personById(company, query.employeeId).code)
    const sheet = sheetOf(asking, owner, query.frequencyId) ?? refuse('There is no such goal sheet.')
    return (['setting', 'approval'] as const).map((stage, index) => {
      // Index 0 is the owner's setting step and index 1 the manager's approval, which gives levels
      // 1 and 2. A passed stage reads Completed, one merely reached Pending, and one still ahead
      // null.
      const actor = index ? sheet.manager : owner
      return {
        levelId: index + 1,
        actorId: index + 1,
        actorCode: index ? 'M' : 'S',
        employeeId: idOf(actor),
        employeeName: nameOf(actor),
        status: hasPassed(sheet, stage) ? 'Completed' : hasReached(sheet, stage) ? 'Pending' : null,
      }
    })
  },

  changeable,

  comments: (asking: Asking) => checkInsOf(goalOf(asking, asking.query.goalId).goal).comments,

  addComment(asking: Asking) {
    const { company, person, body } = asking
    const { comments } = checkInsOf(changeable(asking, body.goalId).goal)
    // Comments are appended and not removed here, so the length yields the next number: after two
    // comments the third gets 3. Numbering restarts for each goal, so an id means nothing without
    // its goal.
    const id = comments.length + 1
    comments.push({ id, text: body.comment, author: person, time: company.now(), type: 0, level: 0 })
  },
}
