/** A form's fields; those that come several times under one name are a list. */
export const fieldsOf = (form: FormData) =>
  Object.fromEntries(
    [...form.keys()].map(name => [name, form.getAll(name).length > 1 ? form.getAll(name) : form.get(name)]),
  )

/** A file, or the bytes of it that the request names: a video can't be wound on without that. */
export function fileResponse(file: Blob, request: Request, others: Record<string, string>) {
  const answer = (status: number, part: Blob, range?: string) =>
    new Response(part, {
      status,
      headers: {
        ...others,
        'Content-Type': file.type || 'application/octet-stream',
        'Content-Length': String(part.size),
        'Accept-Ranges': 'bytes',
        ...(range && { 'Content-Range': `bytes ${range}/${file.size}` }),
      },
    })
  const [, from, to] = request.headers.get('Range')?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!from && !to) return answer(200, file)
  const first = from ? Number(from) : Math.max(0, file.size - Number(to))
  const last = Math.min(from && to ? Number(to) : Infinity, file.size - 1)
  return first > last
    ? answer(416, new Blob(), '*')
    : answer(206, file.slice(first, last + 1), `${first}-${last}`)
}

/** Lets a page of another host read a reply, and send the login's cookie. */
export const letIn = (origin: string) => ({
  'Access-Control-Allow-Origin': origin,
  'Access-Control-Allow-Credentials': 'true',
  'Access-Control-Expose-Headers': 'Date',
  Vary: 'Origin',
})

/** What the app's requests to another host are made of. */
export const mayAsk = {
  'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
  'Access-Control-Allow-Headers':
    'Authorization, Content-Type, TransSource, X-Request-Code, NewAuthorization, Syncval, data, EmployeeCode, TokenValue',
}

/** A reply as a page of another host may read it: its links name the server, too. */
export async function readElsewhere(response: Response, server: string, page: string) {
  const isText = /json|text/.test(response.headers.get('Content-Type') ?? '')
  const body = isText
    ? (await response.text()).replace(/(?<![\w.])\/suite\//g, `${server}/suite/`)
    : response.body
  const { status } = response
  return new Response(body, { status, headers: { ...Object.fromEntries(response.headers), ...letIn(page) } })
}
