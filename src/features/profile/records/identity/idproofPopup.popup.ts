/*
 * Shows three fixed paragraphs on proofs of identity through `noteSheet`, which translates the
 * title and the texts itself, so they are handed over untranslated.
 */
import { View } from '#frame/view'
import { noteSheet } from './noteSheet'

/** Tells which documents count as proofs of identity. */
export default class IdproofPopup extends View {
  override render() {
    return noteSheet(this, 'Identity proofs', [
      'Your Aadhaar card, your PAN card and a valid passport count as proofs of identity.',
      'Enter the number and your name exactly as the document shows them, and attach a copy on which both can be read.',
      'For a visa, attach the page of your passport that holds it.',
    ])
  }
}
