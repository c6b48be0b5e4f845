/*
 * Asks the user before an entry is flagged, and switches the flag of a stored entry. The question
 * is shared with the proof forms, where the flag is only a value not yet saved.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import type { ProofEntry } from '../records'
import { refreshDeclaration } from '../store'
import { updateProofEntry } from './proofs.server'

export const askToFlag = async () =>
  !!(await confirm({
    title: t(textMessages.messageTitle.ohSnapTitle),
    message: t(
      'In case of proof being submitted falls on a future date in the financial year, request to flag the same for reference and follow ups during verification process. Do you want to flag this Investment Type?',
    ),
    btnText: t('Flag'),
  }))

/** Switches the flag of a saved entry. One without a document stays flagged. */
export async function flagOnOff(entry: ProofEntry) {
  const IsFlagged = !entry.entered.IsFlagged
  if (IsFlagged && !(await askToFlag())) return
  if (!IsFlagged && !entry.File_Path)
    return toastAlert(t('Please attach the proof before you take the flag off.'), 3000)
  // The spread comes first, so the new flag replaces the one the entry came with.
  await updateProofEntry(entry, { ...entry.asCame, IsFlagged })
  // Runs after the update has succeeded, so the reload can read the changed entry.
  await refreshDeclaration()
}
