import { textValidation } from '#base/checks'

export const brands = ['Pimora', 'Mardo7', 'Both']
export const ratings = ['Excellent', 'Very good', 'Good', 'Fair', 'Poor']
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

/** What keeps the trainer at a step. */
export function stepFault(step: JournalStep, answers: JournalAnswers) {
  const texts = fieldsOfStep[step].map(name => answers[name].trim())
  if (texts.some(textValidation))
    return {
      type: 'error',
      message: 'Special characters other than ,!=&%*_+$?;/-. are not allowed.',
    } as const
  if (texts.includes('')) return { type: 'warning', message: 'Please fill all the details.' } as const
}

/** A city's name as the check admits it: "St John's" would be refused. */
export const admitted = (place: string) => [...place].filter(char => !textValidation(char)).join('')
