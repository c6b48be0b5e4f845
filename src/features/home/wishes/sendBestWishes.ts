import { today } from '#base/days'
import { getEmployeeName } from '#base/identity'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { loading } from '#frame/loader'
import { alert, showPopup } from '#frame/popups'
import { isAborted } from '#server/errors'
import { oneOf } from '#server/read'
import { getNewJoinees, isAlreadyWised, type Wished } from './wishes.server'

const greetings = {
  Birthday: { subject: 'Happy birthday!', text: 'Wishing you a very happy birthday and a great year ahead.' },
  'Work Anniversary': {
    subject: 'Happy work anniversary!',
    text: 'Congratulations on your work anniversary, and thank you for all that you do.',
  },
  Anniversary: { subject: 'Happy anniversary!', text: 'Wishing you both a very happy anniversary.' },
  'New Joinee': { subject: 'Welcome!', text: 'A warm welcome to the team. It is good to have you with us.' },
}

/** For whatever else a company celebrates. */
const otherGreeting = {
  subject: 'Congratulations!',
  text: 'Congratulations, and best wishes on this special day.',
}

/** The kinds of wishes for which the app has words of its own. */
export const knownKind = oneOf(...(Object.keys(greetings) as (keyof typeof greetings)[]))

interface Receiver {
  code: string
  name: string
  email: string
}

/** The user's own address, from which greetings go out. */
const ownAddress = () =>
  getNewJoinees(today()).then(
    ({ email }) => email,
    () => '',
  )

/** Lets the user write to a colleague who has a reason to celebrate, once for each; `celebratesOn` is a day yet to come. Gives true where they have. */
export async function sendBestWishes({ code, name, email }: Receiver, kind: string, celebratesOn = '') {
  let wished: Wished | undefined
  const address = ownAddress()
  try {
    wished = await isAlreadyWised(code, kind).finally(loading())
  } catch (error) {
    // A failed check stops no greeting.
    if (isAborted(error)) throw error
  }
  if (wished?.isWished.isWished) {
    await alert({
      title: t(textMessages.messageTitle.errorTitle),
      message: `${t('You already wished')} ${name}`,
    })
    return true
  }
  const known = knownKind(kind)
  const { subject, text } = known ? greetings[known] : otherGreeting
  const allowed = wished?.emailBody
  return showPopup('sendWish', {
    toEmail: email,
    isAddressShown: !!allowed?.emailApplicable && email.includes('@'),
    senderEmail: (await address) || user?.Email || '',
    WishType: kind,
    subject: t(subject),
    emailBody: `${t('Dear')} ${name},\n\n${t(text)}\n\n${t('Regards,')}\n${getEmployeeName()}`,
    receiverEmployeeCode: code,
    editable: allowed?.editable !== false,
    celebratesOn,
  })
}
