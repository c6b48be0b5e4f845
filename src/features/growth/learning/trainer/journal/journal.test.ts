/*
 * Walks a trainer through the journal form in a real browser, from the question that opens it to
 * the PDF that the server gets and the viewer shows. The helpers at the top drive the form in its
 * own order: `openJournal` first, then `fillTraining`, then `fillTheRest`, each starting where the
 * one before it stopped. The `suite` answers as the server, so a test can hold, alter or fail a
 * request and afterwards read what was asked. The content of a PDF is checked in two ways: the
 * text through the paper it is made of, the photos through the pixels of its last page.
 */
import { GlobalWorkerOptions, getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { givenFeedback } from '#suite/growth/learning/store'
import { startAgain } from '#tests/comeBack'
import { button, card, field, sees, tab } from '#tests/taps'
import { answer, openTrainer, photoOf, startFireDrill } from '#tests/trainingWalks'

/**
 * For the waits that span the making of a PDF, which can outlast the default timeout.
 */
const slowly = { timeout: 60_000 }

/**
 * The button on the page and the one that confirms the question have the same name, so the
 * question must be seen before it is answered.
 */
async function openJournal(question: string | RegExp) {
  await button('Write journal').click()
  await sees(question)
  await answer('Write journal')
}

/**
 * Fills the first step and leaves it with Next, so the form must stand at that step when this is
 * called.
 */
async function fillTraining() {
  await field('Brand').click()
  await page.getByRole('option', { name: 'Mardo7' }).click()
  await field('Location').fill('St J')
  await page.getByRole('option', { name: 'St Johns, Canada' }).click()
  // `&`, `!` and letters outside the Latin alphabet must pass the check of signs and reach the
  // paper unchanged.
  await field('Topics covered').fill('Exits & आग!')
  await button('Next').click()
}

/**
 * The first Next passes the second step as it stands, so a test that wants an answer there gives
 * it before the call. It stops at the last step, with neither Preview nor Submit pressed.
 */
async function fillTheRest() {
  await button('Next').click()
  for (const name of ['Venue and facilities', 'Understanding', 'Participation'])
    await field(name).fill('Lively')
  await button('Next').click()
  await field('Remarks').fill('Repeat in June.')
}

/** The texts of the papers that PDFs are made of. */
function watchPapers() {
  // Has to be called before the PDF is begun, since papers that were added earlier go unnoticed.
  const papers: string[] = []
  const observer = new MutationObserver(() => {
    const text = document.querySelector<HTMLElement>('.journal-paper')?.innerText
    // One paper can set off several changes, so a text equal to the last one noted is skipped.
    if (text && papers.at(-1) !== text) papers.push(text)
  })
  // Without `subtree` only direct children of the body are reported, which is where the paper has
  // to be added to be noticed.
  observer.observe(document.body, { childList: true })
  onTestFinished(() => observer.disconnect())
  return papers
}

/** The photos' colours on the last page, from left to right. */
async function coloursIn(pdf: File) {
  // pdf.js needs the address of its worker before the first document is opened.
  GlobalWorkerOptions.workerSrc = worker
  const pages = await getDocument({ data: await pdf.arrayBuffer() }).promise
  // Pages count from 1 in pdf.js, so `numPages` is itself the number of the last one.
  const last = await pages.getPage(pages.numPages)
  const viewport = last.getViewport({ scale: 0.25 })
  const canvas = Object.assign(document.createElement('canvas'), {
    width: viewport.width,
    height: viewport.height,
  })
  // The pixels may be read only after this promise, or the canvas would still be blank.
  await last.render({ canvas, viewport }).promise
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
  // A set keeps the order of first sighting. Pixels come row by row from the left, so of two
  // photos that begin at the same height the left one is found first.
  const found = new Set<string>()
  // Each pixel takes four bytes: red, green, blue and alpha.
  for (let at = 0; at < data.length; at += 4) {
    // Pure red gives 255 - 0 = 255 and pure blue 0 - 255 = -255, while white, grey and black give
    // 0. The limit of 200 leaves room for the small shifts that JPEG makes.
    const redness = data[at]! - data[at + 2]!
    if (Math.abs(redness) > 200) found.add(redness > 0 ? 'red' : 'blue')
  }
  return [...found]
}

test('the journal holds the answers, the average feedback and the photos in order, and ends the training', async () => {
  const { suite } = await openTrainer()
  // Two ratings, 5 and 4, so the paper has to show their average, 4.5.
  for (const [learner, value] of [
    ['E1002', '5'],
    ['E1003', '4'],
  ] as const)
    givenFeedback(suite.company('DEMO')).push({
      learner,
      cmid: 1161,
      sessionId: '1',
      answers: [{ question: 'How clear was it?', kind: 'rating', value }],
    })
  await startFireDrill()
  await tab('Photos').click()
  for (const [index, colour] of ['red', 'blue'].entries()) {
    fakeDevice.photo = await photoOf(colour)
    await button('Camera').click()
    // Each photo must be listed before the next is taken, which fixes their order as red, blue.
    await expect.element(page.getByRole('img', { name: /^Photo/ })).toHaveLength(index + 1)
  }
  await openJournal('Are you sure that you want to submit the journal ?')
  await fillTraining()
  await page.getByRole('radio', { name: 'Fair' }).click()
  // Going back a step and forth again shows that the answers outlive the step in which they were
  // given.
  await button('Back').last().click()
  await button('Next').click()
  await fillTheRest()

  // Must come before Preview, which makes the paper.
  const papers = watchPapers()
  // The first photo is held until the second has been asked for, so it arrives last. Red still
  // comes first in the PDF only if the order of the list counts and not that of arrival.
  const release = suite.hold('stored/1_training.jpg')
  await button('Preview').click()
  await expect.poll(() => suite.asked('stored/2_training.jpg')).toHaveLength(1)
  release()
  await expect.poll(() => fakeDevice.opened, slowly).toHaveLength(1)
  // The `s` flag lets `.*` run across line breaks, so one pattern checks both the presence and the
  // order of the answers.
  expect(papers[0]).toMatch(
    /Mardo7.*St Johns.*Exits & आग!.*Fair.*Lively.*Repeat in June.*How clear was it\?\s+4\.5 \/ 5/s,
  )
  const { file } = suite.last('upload_training_journal')
  expect(file.name).toMatch(/^[a-z\d]{16}\.pdf$/i)
  expect(await coloursIn(file)).toEqual(['red', 'blue'])
  // A preview stores a journal but must leave the training running.
  expect(suite.asked('end_training')).toEqual([])

  await button('Submit').click()
  await expect.element(card('Fire drill: day shift'), slowly).toHaveTextContent('Ended')
  await card('Fire drill: day shift').getByRole('button', { name: 'Journal' }).click()
  // Submit builds and stores a journal of its own, so the viewer has opened three times: for the
  // preview, for the submitted journal and from the list. The list must lead to the submitted one.
  const [preview, submitted, listed] = fakeDevice.opened
  expect(listed).toBe(submitted)
  expect(listed).not.toBe(preview)
})

test('who writes the journal before the trainees have answered is told whose feedback it will lack', async () => {
  const { suite } = await openTrainer()
  suite.alter('get_training_attendees', ({ result }) => {
    for (const attendee of result) attendee.attendance = 'Present'
  })
  // Fails only the next request for the feedback. The first question therefore ends after the
  // attendance, which the `$` below checks, and the second one has the count.
  suite.trouble('get_average_feedback', { status: 500 })
  await startFireDrill()
  await button('Write journal').click()
  await sees(/Attendance: 3 of 3 marked$/)
  await answer('Cancel')

  await button('Write journal').click()
  await sees(/3 of 3 marked\s*Feedback: 0 of 3 given\s*What they give after/)
  await answer('Cancel')

  // One of three trainees answers, which takes the count from 0 to 1 of 3.
  givenFeedback(suite.company('DEMO')).push({
    learner: 'E1002',
    cmid: 1161,
    sessionId: '1',
    answers: [{ question: 'How clear was it?', kind: 'rating', value: '5' }],
  })
  await button('Write journal').click()
  await sees(/3 of 3 marked\s*Feedback: 1 of 3 given\s*What they give after/)
})

test('a journal that was begun comes back with its training, whatever its run is called by then', async () => {
  const { suite } = await openTrainer()
  await startFireDrill()
  await openJournal('Are you sure')
  await field('Topics covered').fill('Exits')
  // The next opening gives another id for the run, so the draft is found again only if it is kept
  // by the training and not by that id.
  suite.alter('open_training_journal', () => ({ result: 77 }))
  await startAgain({ as: 'E1005', suite, route: 'LMSTrainerDashboardLayout' })
  await button('Open', card('Fire drill: day shift')).click()
  await openJournal('Are you sure')
  await expect.element(field('Topics covered')).toHaveValue('Exits')
})

test('a step is checked, Retry repeats only what failed, and an end without an answer counts', async () => {
  const { suite } = await openTrainer()
  await startFireDrill()
  // No photo has been taken and nobody is marked, so the question has to warn of both.
  await openJournal(
    /without taking photos \?\s*Submitting it ends the training, .*no longer be marked then\.\s*Attendance: 0 of 3 marked/,
  )
  const says = (name: string, fault: string) => expect.element(field(name)).toHaveAccessibleDescription(fault)
  const brand = page.getByRole('combobox', { name: 'Brand' })
  await brand.click()
  // What is typed without picking an option must stay when the field is left: `Mar`, then `d`
  // after coming back, makes `Mard`.
  await userEvent.keyboard('Mar')
  // Round brackets are not among the allowed signs, which gives the second fault below.
  await field('Topics covered').fill('Exits (all)')
  await brand.click()
  await userEvent.keyboard('d')
  await expect.element(brand).toHaveValue('Mard')
  // The room in which it was stands there.
  await expect.element(field('Location')).not.toHaveValue('')
  await field('Location').fill('')
  // One press has to show the faults of both fields, not just the first.
  await button('Next').click()
  await says('Location', 'Please fill all the details.')
  await says('Topics covered', 'Special characters other than ,!=&%*_+$?;/-. are not allowed.')
  await fillTraining()
  await fillTheRest()

  suite.trouble('upload_training_journal', { status: 500 })
  // The end reaches the server but its answer is lost, so it must count as done without a second
  // dialog.
  suite.trouble('end_training', { isLost: true })
  await button('Submit').click()
  // Only the upload may ask for a retry. A dialog about the end would keep the card below from
  // being reached as ended.
  for (const [failure, next] of [['Unable to generate journal, please try again.', 'Retry']] as const) {
    await expect.element(page.getByRole('alertdialog'), slowly).toHaveTextContent(failure)
    await button(next).click()
  }
  await expect.element(card('Fire drill: day shift')).toHaveTextContent('Ended')
  // Exactly two uploads with the same random name: Retry sent the file that was already made
  // instead of building a new one.
  const [refused, ...sent] = suite.asked('upload_training_journal').map(({ body }) => body.file.name)
  expect(sent).toEqual([refused])
  expect(fakeDevice.opened).toHaveLength(1)
})
