/*
 * Checks the questions asked on saving and submitting, the limits for chosen files, the rule for
 * viewing and the wording of time distances.
 */
import { expect, test } from 'vitest'
import { textMessages } from '#base/texts'
import { validateFile } from '#device/chosenFiles'
import { distanceText, saveQuestion, submitQuestion, submittable, viewingFault } from './rules'

const { assignmentWork, assignmentWorkAcknowledged } = textMessages.messages
/**
 * Repeats the literal in submitQuestion, so a change of wording has to be made in both places.
 */
const plain = 'Are you sure that you want to submit this assignment work ?'

// Only with a statement and drafts together do the two questions differ: saving is then not yet
// handing in, so the acknowledgement waits for submitting.
test.each([
  [false, false, assignmentWork, plain],
  [false, true, assignmentWork, plain],
  [true, false, assignmentWorkAcknowledged, assignmentWorkAcknowledged],
  [true, true, assignmentWork, assignmentWorkAcknowledged],
])(
  'statement %s and drafts %s ask their own questions',
  (requiresubmissionstatement, submissiondrafts, saving, submitting) => {
    const terms = { requiresubmissionstatement, submissiondrafts }
    expect([saveQuestion(terms), submitQuestion(terms)]).toEqual([saving, submitting])
  },
)

test.each([
  ['REPORT.PDF', 5 * 1024 * 1024, undefined],
  ['report.pdf', 5 * 1024 * 1024 + 1, expect.stringContaining('too large')],
  [
    'a.pdf.exe',
    1,
    'Sorry, a.pdf.exe is invalid, allowed extensions are: .pdf, .ppt, .pptx, .doc, .docx, .txt, .xlsx, .xls',
  ],
])('choosing %s of %i bytes', (name, size, fault) => {
  // toEqual is needed because one expected value is a stringContaining matcher, which toBe would
  // compare by identity.
  expect(validateFile({ name, size }, submittable)).toEqual(fault)
})

// The photo's address ends in ".pdf" only through its query, and "/a/pdf" has no dot, so both are
// refused.
test.each([
  ['/a/REPORT.PDF', true],
  ['/a/report.docx?token=1.2', true],
  ['/a/photo.png?as=a.pdf', false],
  ['/a/pdf', false],
])('viewing %s: %s', (address, isShown) => {
  expect(viewingFault(address)).toBe(
    isShown
      ? undefined
      : 'Not supported file type, allowed extensions are: pdf, ppt, pptx, doc, docx, txt, xlsx, xls',
  )
})

// The rows are in seconds. The negative one shows that the direction doesn't matter, and 59
// leftover seconds don't count as a minute.
test.each([
  [59, '0 minutes'],
  [3660, '1 hour 1 minute'],
  [-(2 * 86_400 + 3 * 3600 + 59), '2 days 3 hours'],
])('%i seconds are %s', (seconds, text) => {
  expect(distanceText(0, seconds * 1000)).toBe(text)
})
