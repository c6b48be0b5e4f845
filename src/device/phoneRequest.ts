import { CapacitorHttp } from '@capacitor/core'
import { dataAddressOf } from '#frame/checks'

export const toBase64 = async (file: Blob) => (await dataAddressOf(file)).split(',')[1]!

const fromBase64 = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))

/** A form as the bytes that a browser would send, and the type that names what stands between its parts. */
async function writtenForm(form: BodyInit) {
  const written = new Response(form)
  const type = written.headers.get('Content-Type') ?? ''
  return { data: await toBase64(await written.blob()), dataType: 'file' as const, type }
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
    return CapacitorHttp.request({
      url,
      method,
      headers: { ...(headers as Record<string, string>), ...(type && { 'Content-Type': type }) },
      ...sent,
      responseType: 'arraybuffer',
    })
  }
  const reply = await Promise.race([aborted, send()])
  const told = new Headers(reply.headers)
  const isJson = /json/.test(told.get('Content-Type') ?? '')
  // JSON comes read already, and an error may come as it is.
  const text = isJson ? JSON.stringify(reply.data) : String(reply.data ?? '')
  return new Response(isJson || reply.status >= 400 ? text : fromBase64(text), {
    status: reply.status,
    headers: told,
  })
}
