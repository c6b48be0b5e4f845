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
