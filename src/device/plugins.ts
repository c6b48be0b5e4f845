import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { FingerReader, Sms } from './hardware'

/** Services of the phone that no public plugin gives; a phone project without one of them refuses its calls. */

export const CertificatePinning = registerPlugin<{
  /** Fails where the host's certificate has another SHA-1 fingerprint. */
  check(options: { host: string; fingerprint: string }): Promise<void>
}>('CertificatePinning')

export const SmsReceiver = registerPlugin<{
  /** Fails where the phone has no SMS or the user doesn't allow reading it. */
  startReception(): Promise<void>
  stopReception(): Promise<void>
  addListener(event: 'smsReceived', listener: (message: Sms) => void): Promise<PluginListenerHandle>
}>('SmsReceiver')

/** The fingerprint reader that is attached to a kiosk. */
export const MFS100Plugin = registerPlugin<FingerReader>('MFS100Plugin')

/** The phone's album, by @capacitor-community/media. */
export const Media = registerPlugin<{
  /** On Android alone. */
  getAlbumsPath(): Promise<{ path: string }>
  createAlbum(options: { name: string }): Promise<void>
  /** `path` may be a data address. Android wants the album's own path, too. */
  savePhoto(options: { path: string; albumIdentifier?: string }): Promise<unknown>
}>('Media')
