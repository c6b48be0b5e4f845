import { getCompanyCode } from '#base/identity'
import { pause } from '#base/scope'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { loggerAnalyticsAPICall, track, whoAndPhone } from '#device/analytics'
import { takePhoto } from '#device/camera'
import { getDeviceInformation } from '#device/information'
import { loading } from '#frame/loader'
import { confirm, showSecondPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import '#server/lostAnswer'
import { aborted, inWords, isRefusal, mayBeDone, RequestError } from '#server/errors'
import { ask, seenBy } from '#server/servers'
import { companyConfiguration } from '#session/company'
import { addressOf, positionFor } from '#session/position'
import { noAddress, type Punch, type PunchType, type uploadSelfie } from './punch.server'
import { punchOpenText } from './texts'

declare global {
  interface Settings {
    /** A punch waits until the employee has confirmed the position on the map. */
    locationCheckNewLogicOn: boolean
  }
}

/** How a punch goes out; it differs with who is logged in. */
export interface PunchWay {
  /** Asks whether a survey is due. What it gives lets that one come first. */
  survey(): () => Promise<void>
  /** Gives the server's message. */
  send(punch: Punch): Promise<string>
  storeSelfie(form: FormData): ReturnType<typeof uploadSelfie>
  /** Looks at what the server has before a punch goes out, and gives what tells whether that one is there. */
  watch(type: PunchType): Promise<() => Promise<boolean | undefined>>
}

const { messageSubject } = textMessages

/**
 * Punches, with the position and the selfie that the company wants. Once the punch is in, gives the server's
 * message, or the address; else ends with an AbortError, and the employee knows why.
 */
export async function punch(type: PunchType, way: PunchWay): Promise<string> {
  const tappedAt = Date.now()
  // A slow server isn't waited for.
  const watching = Promise.race([way.watch(type), pause(2000)]).catch(() => {})
  const { place, selfiePath, ...prepared } = await prepare(way).catch(error => {
    toastAlert(sessionVars.isPunchOpen ? punchOpenText() : t('No punch was recorded.'))
    throw error
  })
  let { isAddressDue } = prepared
  const { deviceuuid } = await getDeviceInformation()
  const send = async () => {
    if (place && isAddressDue) place.address ||= await addressOf(place)
    isAddressDue = true
    const sent = {
      Type: type,
      latitude: place?.latitude ?? 0,
      longitude: place?.longitude ?? 0,
      formattedAddress: place ? place.address || noAddress.unknown : noAddress.unasked,
      deviceId: deviceuuid,
      selfiePath,
    }
    return way.send(sent).catch(error => failed(type, error))
  }
  const isThere = await watching.finally(loading())
  const again = isThere ? { ...seenBy(isThere).again, tappedAt } : undefined
  const message = await ask(send, undefined, { again }, { name: () => type })
  return t(message || place?.address || '')
}

/** All that comes before a punch goes out. */
async function prepare(way: PunchWay) {
  const surveyFirst = way.survey()
  const place = await positionFor('punch')
  // Without a network there is no address either.
  const isAddressDue = !navigator.onLine
  if (place && settings.locationCheckNewLogicOn && !(await showSecondPopup('positionMap', { place })))
    throw aborted()
  await surveyFirst()
  const selfiePath = companyConfiguration().selfieWithPunchIn ? await takeSelfie(way) : undefined
  return { place, isAddressDue, selfiePath }
}

async function takeSelfie(way: PunchWay) {
  const isReady = await confirm({
    title: t('Selfie Time'),
    message: t(
      'Your organization wants you to submit your selfie while doing punch-in and punch-out. Are you ready?',
    ),
  })
  if (!isReady) throw aborted()
  const picture = await takePhoto({ front: true })
  if (!picture) throw aborted()
  const form = new FormData()
  form.append('FileObject', picture, `${Date.now()}-${getCompanyCode()}.png`)
  const uploadFailed = 'Error in upload image, please try again.'
  const { data } = await ask(
    () => way.storeSelfie(form).catch(inWords(uploadFailed)),
    ({ code, data, message }) =>
      code && data.fileName && data.blobPath ? undefined : message || uploadFailed,
  )
  return data.fileName
}

async function reportFailure(type: PunchType) {
  const label = `punch_API_fail_${type}_cCode_${await whoAndPhone()}`
  track('punchins', `punch_fail_${type}`, label)
  loggerAnalyticsAPICall({ Event: 'punchins', EventCategory: 'punch_fail_', EventLabel: label })
}

function failed(type: PunchType, error: unknown): never {
  if (error instanceof RequestError && !isRefusal(error)) reportFailure(type)
  if (mayBeDone(error)) throw error
  return inWords(messageSubject.clockInOutError)(error)
}
