/*
 * Makes a PDF of the trainer's answers, stores it on the server, opens it and, on submission, ends
 * the training with it. `endWithJournal` runs the whole of `previewJournal` first and relies on it
 * to throw when a step isn't done, so a training is never ended here without a stored journal.
 */
import { convertFileToDataURLviaFileReader } from '#base/checks'
import { joinNames } from '#base/lines'
import { t } from '#base/translate'
import { user } from '#base/user'
import { loading } from '#frame/loader'
import { tell } from '#frame/popups'
import { randomName } from '#frame/randomName'
import { toastrMessage } from '#frame/toast'
import { aborted } from '#server/errors'
import { insist } from '#server/insist'
import { openInViewer } from '../../viewer'
import { getImages, type Picture, trainingStatus } from '../trainer.server'
import { type OpenTraining, photosFailed } from '../training'
import type { JournalAnswers } from './answers'
import { endTraining, fetchUserFeedBack, submitJournal } from './journal.server'
import { journalPaper } from './journalPaper'

/** In the order of the list; one that doesn't load is left out. */
async function toDataURL(pictures: Picture[]) {
  // `allSettled` keeps the order of the list whichever photo loads first, and one failure doesn't
  // reject the others.
  const loaded = await Promise.allSettled(
    pictures.map(async ({ image_path }) => {
      const image = Object.assign(new Image(), { src: await convertFileToDataURLviaFileReader(image_path) })
      // Rejects for data that is no readable image, which leaves that photo out.
      await image.decode()
      return image.src
    }),
  )
  return loaded.flatMap(one => (one.status === 'fulfilled' ? one.value : []))
}

async function createPDF(open: OpenTraining, answers: JournalAnswers, pictures: Picture[]) {
  // The three run side by side. Failed feedback becomes undefined, which the paper reports in
  // words, while a failed import of `makePdf` fails the whole PDF.
  const [{ makePdf }, userFeedBack, base64Url] = await Promise.all([
    import('#ui/makePdf'),
    fetchUserFeedBack(open.currentTrainingData).catch(() => undefined),
    toDataURL(pictures),
  ])
  const trainer = joinNames(user?.FirstName, user?.LastName)
  const pdf = await makePdf(journalPaper({ open, trainer, answers, userFeedBack, base64Url }), 'JPEG')
  return new File([pdf], `${randomName()}.pdf`, { type: 'application/pdf' })
}

/** Builds the journal, stores it on the server and shows it. Goes on only where all of that was done. */
export async function previewJournal(open: OpenTraining, answers: JournalAnswers) {
  const pictures = await insist(() => getImages(open.currentTrainingData), photosFailed)
  // Any failure becomes undefined and is told below. `loading()` is called at once, and what it
  // returns runs when the work has settled, either way.
  const file = await createPDF(open, answers, pictures)
    .catch(() => undefined)
    .finally(loading())
  if (!file) {
    await tell('Error in generating PDF', 'Alert')
    throw aborted()
  }
  // The file is made outside the function, so a retry sends the same one under the same name.
  const { url, journal_id } = await insist(
    () => submitJournal(open.currentTrainingData, file),
    'Unable to generate journal, please try again.',
  )
  if (!url) {
    toastrMessage({ type: 'error', message: t('Unable to generate journal.') })
    throw aborted()
  }
  await openInViewer(url)
  // The last part of the address, with spaces encoded: `files/My journal.pdf` gives
  // `My%20journal.pdf`.
  return { journal_id, filename: url.replaceAll(' ', '%20').split('/').pop()! }
}

/** The same, and ends the training with that journal. */
export async function endWithJournal(open: OpenTraining, answers: JournalAnswers) {
  const training = open.currentTrainingData
  const failure = 'Unable to end the training, please try again.'
  const journal = await previewJournal(open, answers)
  // The id must still be set on `open` when this is called.
  await insist(() => endTraining(training, { training_id: open.lmsendtrainingid!, ...journal }), failure)
  // Set only after the server has ended it. `training` is the object that `open` holds, so whoever
  // shares it sees the new status.
  training.training_status = trainingStatus.ended
  open.lmsendtrainingid = undefined
}
