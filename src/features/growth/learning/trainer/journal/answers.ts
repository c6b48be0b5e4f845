import { textValidation } from '#base/checks'

export const brands = ['Pimora', 'Mardo7', 'Both']
/** The first one stands chosen from the start. */
export const ratings = ['Not rated', 'Excellent', 'Very good', 'Good', 'Fair', 'Poor']
export const reviewWords = ['Poor', 'Good', 'Excellent', 'Better', 'Outstanding']

export const labels = {
  brand: 'Brand',
  location: 'Location',
  topics: 'Topics covered',
  rating: 'Overall rating',
  participation: 'Participation',
  understanding: 'Understanding',
  facilities: 'Venue and facilities',
  remarks: 'Remarks',
}

export type JournalAnswers = Record<keyof typeof labels, string>

export const unanswered: JournalAnswers = {
  brand: '',
  location: '',
  topics: '',
  rating: ratings[0]!,
  participation: '',
  understanding: '',
  facilities: '',
  remarks: '',
}

export const fieldsOfStep = {
  Training: ['brand', 'location', 'topics'],
  Rating: ['rating'],
  Reviews: ['participation', 'understanding', 'facilities'],
  Remarks: ['remarks'],
} as const

export type JournalStep = keyof typeof fieldsOfStep

const faultIn = (text: string) => {
  if (textValidation(text)) return 'Special characters other than ,!=&%*_+$?;/-. are not allowed.'
  return !text.trim() && 'Please fill all the details.'
}

/** What keeps the trainer at a step. A training may be about no brand. */
export const stepFaults = (step: JournalStep, answers: JournalAnswers) =>
  Object.fromEntries(
    fieldsOfStep[step].map(name => [name, (name !== 'brand' || answers.brand) && faultIn(answers[name])]),
  )

/** A city's name as the check admits it: "St John's" would be refused. */
export const admitted = (place: string) => [...place].filter(char => !textValidation(char)).join('')
