import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm, showPopup, showSecondPopup, tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import type { Batch, InvestmentType, ProofEntry } from '../records'
import { refreshDeclaration, storedDeclaration } from '../store'
import { stateOf } from './batchStates'
import { discardBatch, getBadgeHistory, getInvBatchStatus, submitBatch } from './proofs.server'

/** Shows how far the batches that hold a type have come. */
export async function getStatus({ sentId }: InvestmentType) {
  const batches = await getInvBatchStatus(sentId)
  if (batches) await showPopup('statusView', { batches })
  else await tell("Can't fetch status!!", textMessages.messageTitle.errorTitle)
}

/** The latest proof of a type that was submitted and not refused. */
export const submittedProof = ({ InvestmentTypeId }: InvestmentType) =>
  storedDeclaration()
    .Batches.filter(({ Status }) => !stateOf(Status).isRefused)
    .flatMap(({ Entries }) => Entries)
    .find(entry => entry.InvestmentTypeId === InvestmentTypeId)

export async function showBadgeStatus({ BatchNo }: Batch) {
  await showSecondPopup('statusView', { batches: await getBadgeHistory(BatchNo) })
}

/** Sends the entries as a batch once the user has declared that they are true. Gives true where they are sent. */
export const submitEntries = (entries: ProofEntry[]) =>
  showPopup('agreement', {
    title: t('Batch declaration'),
    paragraphs: [
      t(
        'I declare that these proofs are true copies, that the payments are my own and belong to this financial year, and that I have claimed them nowhere else.',
      ),
      t('I will show the originals when I am asked for them.'),
    ],
    async send() {
      await submitBatch(entries)
      toastrMessage({ type: 'success', message: t('Batch submitted') })
    },
  })

export async function discardBadgeConfirm(batch: Batch) {
  const title = t('Are you sure you want to discard this batch?')
  if (!(await confirm({ title, btnText: t('Discard'), isDanger: true }))) return
  await discardBatch(batch)
  toastrMessage({
    type: 'success',
    message: t('Batch discarded. Its entries are among the saved ones again.'),
  })
  await refreshDeclaration()
}
