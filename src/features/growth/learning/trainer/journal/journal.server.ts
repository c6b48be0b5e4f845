/*
 * Fetches the feedback averages of a training, stores its journal file and ends the training.
 * Ending needs the id of a stored journal, so submitJournal has to come before endTraining.
 */
import { refused } from '#server/errors'
import { list, map, number, type Read, record, text, yes } from '#server/read'
import { quiet } from '#server/servers'
import { learningServerRequest } from '../../learning.server'
import { idsOf, once, resultOf, type Training, trainingStatus } from '../trainer.server'

/** The trainees' answers to one question of five stars. */
const average = record({ question: text, average: number, responses: number })
export type Average = Read<typeof average>

/**
 * A reply without success counts as no feedback and gives an empty list; a request that fails
 * still rejects.
 */
export const fetchUserFeedBack = (training: Training) =>
  learningServerRequest(
    'get_average_feedback',
    idsOf(training),
    map(record({ status: yes, result: list(average) }), ({ status, result }) => (status ? result : [])),
    quiet,
  )

const storedJournal = record({ journal_id: text, url: text })

export const submitJournal = (training: Training, file: File) =>
  learningServerRequest(
    'upload_training_journal',
    { ...idsOf(training), file },
    resultOf(storedJournal),
    quiet,
  )

export async function endTraining(
  training: Training,
  fields: { training_id: string; journal_id: string; filename: string },
) {
  // The settings from `once` are spread last and so win over those of `quiet` where both set the
  // same one.
  const asked = { ...quiet, ...once(trainingStatus.ended, training) }
  const { status } = await learningServerRequest('end_training', fields, record({ status: yes }), asked)
  // A reply without success is thrown, so that the caller can't take the training for ended.
  if (!status) throw refused()
}
