import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm, showPopup, showSecondPopup, tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import type { Batch, InvestmentType } from '../records'
import { refreshDeclaration } from '../store'
import { discardBatch, getBadgeHistory, getInvBatchStatus } from './proofs.server'

/** Shows how far the batches that hold a type have come. */
export async function getStatus({ sentId }: InvestmentType) {
  const obj = await getInvBatchStatus(sentId)
  if (obj) await showPopup('statusView', { title: t('Batch Tracking'), obj })
  else await tell("Can't fetch status!!", textMessages.messageTitle.errorTitle)
}

export async function showBadgeStatus({ BatchNo }: Batch) {
  await showSecondPopup('badgeTrackingView', {
    title: t('Batch Tracking'),
    obj: await getBadgeHistory(BatchNo),
  })
}

export async function discardBadgeConfirm({ BatchNo }: Batch) {
  const title = t('Are you sure you want to discard this batch?')
  if (!(await confirm({ title, btnText: t('Discard'), isDanger: true }))) return
  await discardBatch(BatchNo)
  toastrMessage({
    type: 'success',
    message: t('Batch discarded. Its entries are among the saved ones again.'),
  })
  await refreshDeclaration()
}
