/*
 * Asks for a contact, has the company code sent to it, and closes once the user has seen the
 * server's message.
 */
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { t } from '#frame/view'
import { AskContact } from './askContact'
import { retrieveCompanyCode } from './login.server'

/** Has the company code sent to an employee who doesn't know it. */
export default class RetrieveCompanyCode extends AskContact {
  protected texts = {
    title: t('Find my company code'),
    text: t('Your company code will be sent to you.'),
    action: t('Send it'),
  }

  protected async submit() {
    const message = await this.form.send(({ contact }) => {
      // The contact was taken out of the form's values beforehand, so emptying the form doesn't
      // change what is sent.
      this.form.reset()
      return retrieveCompanyCode(contact.trim())
    })
    await tell(message, textMessages.messageTitle.success)
    this.close()
  }
}
