/*
 * Tells in three fixed paragraphs when an employer's certificate or permission is needed for a
 * passport or a journey; `noteSheet` translates them and adds the button that closes the sheet.
 */
import { View } from '#frame/view'
import { noteSheet } from './noteSheet'

export default class PassportAct extends View {
  override render() {
    return noteSheet(this, 'Passport Act', [
      'When you or a member of your family applies for a passport, the passport office may ask for a letter from your employer: a no-objection certificate, an identity certificate, or proof that you have told us beforehand.',
      "A private visit abroad needs your employer's permission before you travel.",
      'Giving false details to obtain a passport, or holding any back, is an offence under the act.',
    ])
  }
}
