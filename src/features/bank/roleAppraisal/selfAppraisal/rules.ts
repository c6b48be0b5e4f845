import type { AppraisalQuestion } from './selfAppraisal.server'

export const askedInOrder = (questions: AppraisalQuestion[]) =>
  questions.filter(({ isApplicable }) => isApplicable).sort((a, b) => a.seqNo - b.seqNo)

/** A long name keeps its beginning, its end and its extension. */
export function formatLongFileName(name: string) {
  if (name.length <= 30) return name
  const dot = name.lastIndexOf('.')
  const stem = dot < 0 ? name : name.slice(0, dot)
  return `${stem.slice(0, 10)}...${stem.slice(-10)}${name.slice(stem.length)}`
}
