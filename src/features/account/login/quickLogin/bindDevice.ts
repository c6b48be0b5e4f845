/*
 * Offers a quick login on this phone and carries out the answer. The device list is requested
 * before the question appears, so it can load while the user decides. Accepting then leads to a
 * limit notice, to binding with the PIN the server returns, or to the popup for a new PIN.
 */
import { getCompanyCode, getEmployeeCode, getEmployeeName } from '#base/identity'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { hasSecret } from '#device/secrets'
import { showThirdPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { decryptData } from '#server/crypto'
import { bindPhone } from '#session/boundUser'
import { bindDeviceForBankUser, getBindDevices } from './quickLogin.server'

/** An employee or a pensioner gets a PIN for this phone; a bank user has one, and binds the phone to it. */
type OfferSource = 'mpin' | 'bankUser' | 'fromLoginPensioner'

const { messageTitle } = textMessages

/**
 * The employee code is part of the key, so one person's refusal doesn't silence the offer for
 * another: client "X" and employee "7" give "doNotShowX7".
 */
const declined = () => `doNotShow${settings.preDefineClients ?? ''}${getEmployeeCode()}`

async function bindBankUser() {
  const { Status, Response, Message } = await bindDeviceForBankUser()
  // A falsy `Status` skips decryption; that and an empty PIN both end in the message below, before
  // the phone is bound.
  const pin = Status && decryptData(Response.ResponseString, Response.SyncValue)
  if (!pin) {
    await tell(Message || 'This device could not be bound. Please try again.')
    return
  }
  const self = { name: getEmployeeName(), code: getEmployeeCode(), isBankUser: true }
  await bindPhone(getCompanyCode(), self, pin)
  await tell('Device Binding done successfully', messageTitle.success)
}

/** Offers a quick login on this phone; with `popupRestriction` only to those who haven't answered for good. */
export async function showMPinBindPopup(source: OfferSource, popupRestriction: boolean) {
  const devices = getBindDevices(true)
  // Keeps a failure from being reported as unhandled when the function returns early or the
  // question is still open; the later `catch` still sees it.
  devices.catch(() => {})
  if (popupRestriction && (localStorage.getItem(declined()) || hasSecret('detval'))) return
  const isBankUser = source === 'bankUser'
  const neverAgain = (isChecked: boolean) => {
    if (isChecked) localStorage.setItem(declined(), 'true')
  }
  const answer = await showThirdPopup('confirm', {
    title: t(isBankUser ? 'Device Binding' : 'M-PIN Setup'),
    message: t(
      isBankUser
        ? 'Do you want to bind this device for future.'
        : 'Do you want to set m-pin for this device.',
    ),
    btnText: t(isBankUser ? 'Bind' : 'Set M-PIN'),
    checkBox: popupRestriction ? t('Do not show again') : undefined,
    onDecline: neverAgain,
  })
  if (!answer) return
  neverAgain(answer.isChecked)
  // A failed early request is repeated once; a second failure goes to the caller.
  const bound = await devices.catch(() => getBindDevices())
  // With two devices a third can still be bound; from three on, nothing more happens.
  if (bound.length >= 3) toastAlert(t('Max device binding limit reached'))
  else if (isBankUser) await bindBankUser()
  else await showThirdPopup('otpMPin', { source })
}
