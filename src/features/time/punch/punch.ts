import { now } from '#base/clock'
import { getCompanyCode } from '#base/identity'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { loggerAnalyticsAPICall, track, whoAndPhone } from '#device/analytics'
import { takePhoto } from '#device/camera'
import { getDeviceInformation } from '#device/information'
import { loading } from '#frame/loader'
import { alert, confirm, showSecondPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { aborted, inWords, RequestError } from '#server/errors'
import { ask } from '#server/servers'
import { companyConfiguration } from '#session/company'
import { positionFor } from '#session/position'
import type { LastPunch, Punch, PunchType, uploadSelfie } from './punch.server'

declare global {
  interface Settings {
    /** A punch waits until the employee has confirmed the position on the map. */
    locationCheckNewLogicOn: boolean
  }
}

/** How a punch goes out; it differs with who is logged in. */
export interface Way {
  /** Lets a survey that is due come first. */
  survey(): Promise<void>
  /** Gives the server's message. */
  send(punch: Punch): Promise<string>
  storeSelfie(form: FormData): ReturnType<typeof uploadSelfie>
  /** The latest punch that the server has. */
  lastPunch(): Promise<LastPunch | undefined>
}

const { messageTitle, messageButton, messageSubject } = textMessages

/**
 * Punches, with the position and the selfie that the company wants. Once the punch is in, gives the server's
 * message, or the address; else ends with an AbortError, and the employee knows why.
 */
export async function punch(type: PunchType, way: Way): Promise<string> {
  const place = await positionFor('punch')
  if (place && settings.locationCheckNewLogicOn && !(await showSecondPopup('positionMap', { place })))
    throw notRecorded()
  await way.survey().catch(() => {
    throw notRecorded()
  })
  const selfiePath = companyConfiguration().selfieWithPunchIn ? await takeSelfie(way) : undefined
  const { deviceuuid } = await getDeviceInformation()
  const message = await send(way, {
    Type: type,
    latitude: place?.latitude ?? 0,
    longitude: place?.longitude ?? 0,
    formattedAddress: place ? place.address || 'Request Limit Exceed' : 'not_required',
    deviceId: deviceuuid,
    selfiePath,
  })
  return t(message || place?.address || '')
}

function notRecorded() {
  toastAlert(t('No punch was recorded.'))
  return aborted()
}

async function takeSelfie(way: Way) {
  const isReady = await confirm({
    title: t('Selfie Time'),
    message: t(
      'Your organization wants you to submit your selfie while doing punch-in and punch-out. Are you ready?',
    ),
  })
  if (!isReady) throw aborted()
  const picture = await takePhoto({ front: true })
  if (!picture) throw notRecorded()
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

/** Where no clear answer came it finds out first whether the punch got through nevertheless. */
function send(way: Way, punch: Punch) {
  const attempt = async () => {
    const sentAt = now()
    try {
      return await way.send(punch).finally(loading())
    } catch (error) {
      if (!(error instanceof RequestError) || error.status === 200) throw error
      reportFailure(punch.Type)
      const isUnclear = error.status === 0 || error.status >= 500
      if (isUnclear && (await isRecorded(way, punch.Type, sentAt))) return ''
      throw error
    }
  }
  return ask(() => attempt().catch(inWords(messageSubject.clockInOutError)), undefined, { loader: false })
}

async function isRecorded(way: Way, type: PunchType, sentAt: number) {
  for (;;) {
    const done = loading()
    try {
      const last = await way.lastPunch()
      // Some servers tell times to the minute.
      return !!last && (last.type ?? type) === type && (last.time ?? 0) > sentAt - 60_000
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
    } finally {
      done()
    }
    const answer = await alert({
      title: t(messageTitle.ohSnapTitle),
      message: t('No answer came, so it is not known yet whether your punch was recorded.'),
      btnText: t('Check again'),
      secondBtnTxt: t(messageButton.cancel),
    })
    if (answer !== 'main') throw aborted()
  }
}
