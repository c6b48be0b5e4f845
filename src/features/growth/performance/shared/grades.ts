const groups = [
  { grades: ['a', 'b', 'c', 'd', 'e'], agile: 20, peers: 10, goals: 70 },
  { grades: ['f2', 'f1', 'g4', 'f-2', 'f-1', 'g-4'], agile: 10, peers: 10, goals: 80 },
]

/** How much, in percent, each part of an evaluation counts for an employee of this grade. */
export function gradeWeights(grade: string) {
  const others = grade ? { agile: 10, peers: 0, goals: 90 } : { agile: 0, peers: 0, goals: 0 }
  const { agile, peers, goals } = groups.find(({ grades }) => grades.includes(grade.toLowerCase())) ?? others
  return { agile, peers, goals }
}
