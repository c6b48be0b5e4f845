/** A reply whose code says that the request was refused. */
export class Refusal extends Error {
  code: number
  data: unknown

  constructor(message: string, code = 0, data: unknown = null) {
    super(message)
    this.code = code
    this.data = data
  }
}

export const refuse = (message: string, code?: number, data?: unknown): never => {
  throw new Refusal(message, code, data)
}

export class HttpError extends Error {
  status: number

  constructor(status: number, text: string) {
    super(text)
    this.status = status
  }
}

/** A good answer that is more than its data. */
// biome-ignore lint/suspicious/noExplicitAny: a bare reply has a form of its own.
export class Reply<Data = any> {
  data: Data
  /** What stands beside the data; nothing at all in a bare reply. */
  beside?: object

  constructor(data: Data, beside?: object) {
    this.data = data
    this.beside = beside
  }
}

/** A micro-service's good answer with a `message` or a `totalCount` beside its `data`. */
export const good = <Data>(data: Data, beside: { message?: string; totalCount?: number }) =>
  new Reply(data, beside)

/** Goes out as JSON just as it is, without the `code` and `data` of its server. */
export const bare = (reply: unknown): Reply => new Reply(reply)

/** Tables go out as JSON texts within the JSON. */
const coreReply = (tables: unknown) => ({
  Code: 1,
  Message: '',
  ...Object.fromEntries(
    Object.entries(tables ?? {}).map(([name, value]) => [
      name,
      name.startsWith('Table') && value !== null && typeof value !== 'string' ? JSON.stringify(value) : value,
    ]),
  ),
})

/** How a server writes its good answers and its refusals. */
interface Form {
  good(data: unknown): unknown
  refused(refusal: Refusal): unknown
}

const plain: Form = { good: data => data, refused: ({ code, data, message }) => ({ code, data, message }) }

const forms: Record<string, Form> = {
  microService: { ...plain, good: data => ({ code: 1, data: data ?? null, message: '' }) },
  pms: {
    ...plain,
    refused: ({ code, message }) => ({ Status: false, ErrorMessage: message, ErrorCode: code || 400 }),
  },
  lms: { ...plain, refused: ({ message }) => ({ errorcode: 'refused', message }) },
  travel: { ...plain, refused: ({ message }) => ({ Message: ['0', message] }) },
  core: {
    good: coreReply,
    refused: ({ code, data, message }) => ({ ...coreReply(data), Code: code, Message: message }),
  },
}

/** What an answer gave, or the refusal that it threw, as its server sends it. */
export function written(server: string, given: unknown) {
  const form = forms[server] ?? plain
  if (given instanceof Refusal) return form.refused(given)
  if (!(given instanceof Reply)) return form.good(given)
  return given.beside ? { ...(form.good(given.data) as object), ...given.beside } : given.data
}
