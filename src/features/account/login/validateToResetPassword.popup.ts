/*
 * Matches the typed e-mail address or mobile number against the company and employee code on the
 * server, then opens the page that sets a new password. That page gets its data through
 * forGotPasswordUserData in the session variables, so the variable is filled before the
 * navigation.
 */
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { t } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { AskContact } from './askContact'
import { getResetDetails, type ResetDetails, type ResetUser } from './login.server'

declare global {
  interface SessionVars {
    /** Who chooses a new password. */
    forGotPasswordUserData: ResetUser & ResetDetails
  }
}

interface Options {
  company: string
  /** The employee's code. */
  pfIndex: string
}

/** Lets only those choose a new password who know how the company reaches them. */
export default class ValidateToResetPassword extends AskContact<Options> {
  protected texts = {
    title: t('Forgot password'),
    text: t('Which e-mail address or mobile number does your company have for you?'),
    action: t('Continue'),
  }

  protected async submit() {
    // Renamed to the server's field names, so that the same two values go into the request and
    // into what is kept for the next page.
    const { company: SubscriptionName, pfIndex: EmployeeCode } = this.options
    sessionVars.forGotPasswordUserData = await this.form.send(async ({ contact }) => {
      const { Code, Message, Response } = await getResetDetails({
        SubscriptionName,
        EmployeeCode,
        EmailOrMobile: contact.trim(),
      })
      // The two codes are spread in last, so they win over fields of the same name in the
      // Response.
      if (Code === 1 && Response) return { ...Response, SubscriptionName, EmployeeCode }
      await tell(Message || somethingWrong, textMessages.messageTitle.sorry)
      return false
    })
    this.close()
    navigate('forgot_password')
  }
}
