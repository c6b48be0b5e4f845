/*
 * Checks that requests and replies survive the way through the phone's HTTP plugin. A mocked
 * `window.fetch` plays the server for whole requests, while `replyOf` and `formParts` are called
 * directly for what only a phone brings about.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { fetchWithCookies, formParts, replyOf } from './phoneRequest'

const address = 'https://core.test/slip'

/** In a browser Capacitor sends by `fetch`, and hands the reply on as a phone does. */
function answerBy(answer: () => Response) {
  // Each call makes a new `Response`, as a body can be read only once.
  const sending = vi.spyOn(window, 'fetch').mockImplementation(async () => answer())
  onTestFinished(() => sending.mockRestore())
  return sending
}

test("a reply to a phone's own request comes whole, whatever it is, and is kept nowhere", async () => {
  // 255 can't occur in UTF-8, so bytes read as text on the way would come out changed.
  const bytes = Uint8Array.from([37, 80, 68, 70, 0, 255])
  const sending = answerBy(() => new Response(bytes, { headers: { 'Content-Type': 'application/pdf' } }))
  const file = await fetchWithCookies(address, {})
  expect(new Uint8Array(await file.arrayBuffer())).toEqual(bytes)
  expect(new Headers(sending.mock.calls[0]![1]!.headers).get('Cache-Control')).toBe('no-store')

  answerBy(() => Response.json({ Code: 1 }))
  expect(await (await fetchWithCookies(address, { method: 'POST', body: '{}' })).json()).toEqual({ Code: 1 })

  // The plugin hands this on without its quotes; `replyOf` has to put them back.
  answerBy(() => Response.json('https://files.test/rent 1.pdf'))
  expect(await (await fetchWithCookies(address, {})).json()).toBe('https://files.test/rent 1.pdf')

  // `Response` throws when a 204 is given a body, even an empty one.
  answerBy(() => new Response(null, { status: 204 }))
  expect((await fetchWithCookies(address, { method: 'POST', body: '{}' })).status).toBe(204)
})

test.each([
  ['that was cut', '{"Code":1,"Mess'],
  ['that is empty', ''],
  ['of which an iPhone only says that it is none', 'The data couldn’t be read.'],
])('JSON %s does not become a good answer on its way through the phone', async (_, data) => {
  // Quoting these texts would make valid JSON of them, and the empty one would pass as "".
  const reply = replyOf({ data, headers: { 'Content-Type': 'application/json' }, status: 200 })
  await expect(reply.json()).rejects.toThrow(SyntaxError)
})

test('a form goes to Android 7 part by part, with its files and their names', async () => {
  const form = new FormData()
  form.append('remark', 'Übernachtung')
  form.append('bill', new File(['%PDF'], 'Menü "A".pdf', { type: 'application/pdf' }))
  const [remark, bill] = await formParts(form)
  expect(remark).toEqual({ key: 'remark', value: 'Übernachtung', type: 'string' })
  expect(bill).toMatchObject({ key: 'bill', value: btoa('%PDF'), contentType: 'application/pdf' })
  // Each letter stands for one byte: "ü" comes as 195 and 188.
  const bytes = Uint8Array.from(bill!.fileName!, letter => letter.charCodeAt(0))
  expect(new TextDecoder().decode(bytes)).toBe('Menü %22A%22.pdf')
})

test('a phone sends nothing for a login that has ended', async () => {
  const sending = answerBy(() => new Response())
  const signal = AbortSignal.abort()
  await expect(fetchWithCookies(address, { signal })).rejects.toThrow(
    expect.objectContaining({ name: 'AbortError' }),
  )
  // The rejection alone would not show this, since a request under way can't be called back.
  expect(sending).not.toHaveBeenCalled()
})
