import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { tell } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { changePassword } from './login.server'
import { NewPassword } from './newPassword'

/** The fields of a change of password, and sending them; the page and the dialog share them. */
export class PasswordChange extends NewPassword {
  constructor(host: AnyView) {
    super(host, { asksOld: true })
  }

  /** Settles once the new password is in force. */
  async change() {
    await this.send(({ old, password }) => changePassword(user!.authToken!, old, password))
    await tell(
      'Your password has been changed. Have you lost a phone? Log it out, too, under “Active sessions”.',
      textMessages.messageTitle.success,
    )
  }
}
