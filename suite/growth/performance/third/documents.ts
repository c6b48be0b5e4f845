/*
 * Attaches a file name to a goal and takes it away again for two request styles, which share `add`
 * and `remove`. Both look up the sheet, let mustBeEvaluator refuse anyone not in turn, and only
 * then touch the goal's kept list.
 */
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { mustBeEvaluator } from './marks'
import { findSheet, type Goal, goalOf, nextId } from './store'

/** A goal has one document at most. */
export const documentsOf = kept((_: Goal): { id: number; name: string }[] => [])

function add(asking: Asking, goalId: unknown, name: string) {
  const { sheet, goal } = goalOf(asking, goalId)
  mustBeEvaluator(asking, sheet)
  if (documentsOf(goal).length) refuse('This goal has a document already.')
  const id = nextId(asking.company)
  documentsOf(goal).push({ id, name })
  return id
}

function remove(asking: Asking, id: unknown) {
  // Number() lets an id sent as text match, so "12" finds document 12.
  const holdsIt = (goal: Goal) => documentsOf(goal).some(one => one.id === Number(id))
  const sheet = findSheet(asking, ({ goals }) => goals.some(holdsIt), 'document')
  mustBeEvaluator(asking, sheet)
  // The same predicate chose the sheet, so a goal is found. Popping empties its list, since `add`
  // refuses a second document.
  documentsOf(sheet.goals.find(holdsIt)!).pop()
  return true
}

export const pms: Answers['pms'] = {
  pmsV3AddDoc: asking => inPart({ DocumentId: add(asking, asking.body.GoalId, asking.body.FileName) }),
  pmsV3DeleteDoc: asking => remove(asking, asking.query.DocumentId),
}

export const microService: Answers['microService'] = {
  addGoalDocument: asking => inPart({ documentId: add(asking, asking.body.goalId, asking.body.fileName) }),
  deleteGoalDocument: asking => remove(asking, asking.body.documentId),
}
