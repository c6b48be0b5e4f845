import { CapacitorHttp, type HttpResponse } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { dataAddressOf } from '#base/checks'

export const toBase64 = async (file: Blob) => (await dataAddressOf(file)).split(',')[1]!

const fromBase64 = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))

/** As a browser writes a file's name into a form, where each letter is written as one byte. */
const writtenName = (name: string) =>
  String.fromCharCode(...new TextEncoder().encode(name.replace(/["\r\n]/g, encodeURIComponent)))

/** A form part by part. */
export const formParts = (form: FormData) =>
  Promise.all(
    [...form].map(async ([key, value]) =>
      typeof value === 'string'
        ? { key, value, type: 'string' }
        : {
            key,
            value: await toBase64(value),
            type: 'base64File',
            contentType: value.type || 'application/octet-stream',
            fileName: writtenName(value.name),
          },
    ),
  )

/** Android 7 leaves out what is written as bytes. */
async function writesNoBytes() {
  const { androidSDKVersion = 26 } = await Device.getInfo()
  return androidSDKVersion < 26
}

/** A form as the bytes that a browser would send, and the type that names what stands between its parts. */
async function writtenForm(form: BodyInit) {
  if (form instanceof FormData && (await writesNoBytes()))
    return { data: await formParts(form), dataType: 'formData' as const, type: 'multipart/form-data' }
  const written = new Response(form)
  const type = written.headers.get('Content-Type') ?? ''
  return { data: await toBase64(await written.blob()), dataType: 'file' as const, type }
}

/** These have no body, and a `Response` takes none. */
const withoutBody = [204, 205, 304]

/** The plugin's reply as a browser gives it. */
export function replyOf({ status, headers, data }: Pick<HttpResponse, 'status' | 'headers' | 'data'>) {
  // Servers write names of files into headers, in letters that a `Headers` refuses.
  const readable = new Headers(Object.entries(headers).filter(([, value]) => /^[\t -ÿ]*$/.test(value)))
  const isJson = /application\/json/i.test(readable.get('Content-Type') ?? '')
  // JSON comes read already: a text is what the phone could not read, unless it is where a document lies.
  const text = typeof data === 'string' && !/^https?:/.test(data) ? data : JSON.stringify(data)
  // An error may come as it is.
  const content = isJson || status >= 400 ? text : fromBase64(text)
  return new Response(withoutBody.includes(status) ? null : content, { status, headers: readable })
}

/**
 * Sends a request from the phone itself, which keeps the cookies of all servers: an iPhone's web view takes none from
 * another site than its page's own. No server has to let the page in.
 */
export async function fetchWithCookies(
  url: string,
  { method, body, headers, signal }: RequestInit,
): Promise<Response> {
  const aborted = new Promise<never>((_, reject) => {
    const abort = () => reject(new DOMException('', 'AbortError'))
    if (signal?.aborted) abort()
    signal?.addEventListener('abort', abort, { once: true })
  })
  const send = async () => {
    const { type, ...sent } = body && typeof body !== 'string' ? await writtenForm(body) : { data: body }
    // The login may have ended since the request was made.
    signal?.throwIfAborted()
    return CapacitorHttp.request({
      url: new URL(url, location.href).href,
      method,
      headers: {
        ...(headers as Record<string, string>),
        ...(type && { 'Content-Type': type }),
        // An iPhone would keep the reply, and give it to the next user.
        'Cache-Control': 'no-store',
      },
      ...sent,
      responseType: 'arraybuffer',
    })
  }
  return replyOf(await Promise.race([aborted, send()]))
}
