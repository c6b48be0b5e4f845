import { decryptText, getIVKey } from '#server/crypto'
import { signature } from '#server/signature'
import { type Company, createCompany, type Person } from './company'
import type { Features, Server } from './features'
import { fieldsOf, fileResponse, letIn, mayAsk, readElsewhere } from './http'
import { HttpError, Refusal, Reply, written } from './replies'

export type { Answers } from './features'
export { bare, good, HttpError, Refusal, refuse } from './replies'

/** A request as the demo company's answers see it. */
export interface Asking {
  suite: Suite
  company: Company
  /** Who asks, by token or cookie. */
  person: Person
  /** The kept sign-in that let them in, where it was one. */
  keptBy?: string
  key: string
  // biome-ignore lint/suspicious/noExplicitAny: each answer knows its own request.
  query: Record<string, any>
  // biome-ignore lint/suspicious/noExplicitAny: each answer knows its own request.
  body: any
  headers: Headers
  /** Reads a value that the app encrypted today. */
  decrypt(text: string | undefined, key: string | undefined): string
}

/** Gives the data of a good answer, `good(…)`, `bare(…)` or a Blob; calls `refuse(…)` for any other. */
// biome-ignore lint/suspicious/noExplicitAny: what it gives is checked by its key, where the app's reader is known.
export type Answer = (asking: Asking) => any

interface Login {
  company: Company
  person: Person
  /** The token of the kept sign-in that it belongs to. */
  keptBy?: string
}

interface OpenLogin extends Login {
  since: number
  /** A server's own, such as the learning portal's: nobody has signed in with it. */
  isOfServer: boolean
}

interface Answered {
  response: Response
  /** The login's cookie. */
  cookie: string
  /** Those that the page may read. */
  pageCookies?: object
}

interface Trouble {
  /** Answers with this HTTP status, and with nothing at all where that is a good one. */
  status?: number
  /** Refuses with this message. */
  refuse?: string
  /** Sends this JSON as the whole reply, and does nothing else. */
  reply?: unknown
  /** Does what it is asked for, but its answer never arrives, or is this failure. */
  isLost?: boolean | number
  /** Keeps the answer back until this has happened. */
  until?: Promise<unknown>
  /** How many requests it meets; 1 unless given. */
  times?: number
  /** Meets only those of which this is true. */
  when?: (asked: Asked) => boolean
}

export interface Asked {
  key: string
  // biome-ignore lint/suspicious/noExplicitAny: what a test looks at.
  body: any
  query: Record<string, string>
  headers: Headers
  person?: string
}

/** Gives other data, or changes the data in place. */
// biome-ignore lint/suspicious/noExplicitAny: a test knows the answer that it changes.
type Alteration = (data: any) => unknown

function altered(given: unknown, alter?: Alteration): unknown {
  if (!alter) return given
  if (given instanceof Reply) return new Reply(altered(given.data, alter), given.beside)
  const copy = structuredClone(given)
  const other = alter(copy)
  return other === undefined ? copy : other
}

const servers: Record<string, Server> = { mservices: 'microService', core: 'core' }

const failureOf = (status: number) => new HttpError(status, status < 300 ? '' : '{}')

const base64url = (text: string) => btoa(text).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '')

/** What the performance server gives for a login's token, and wants to see beside it from then on. */
export const pmsTokenOf = (loginToken: string) => base64url(signature(`pms ${loginToken}`))

export class Suite {
  readonly companies: Map<string, Company>
  readonly log: Asked[] = []
  /** The requests that no file answers. */
  readonly unanswered: string[] = []
  /** Every login token that is still good. */
  readonly logins = new Map<string, OpenLogin>()
  private readonly troubles = new Map<string, Trouble>()
  private readonly alterations = new Map<string, Alteration>()
  /** How many requests are being answered, and how many answers a test holds back. */
  answering = 0
  held = 0
  /** Each answer waits for this on its way back. */
  line?: () => Promise<unknown>
  features: Features
  private lead = 0
  private tokenRound = 0
  /** How long a micro-service token lasts, in ms. */
  tokenLife = 15 * 60_000

  now = () => Date.now() + this.lead

  constructor(features: Features) {
    this.features = features
    this.companies = new Map(
      ['DEMO', 'NEXT', 'AMBRA'].map(code => [code, createCompany(code, this.now, features)]),
    )
  }

  /** Moves the company's clock. */
  setTime(time: number) {
    this.lead = time - Date.now()
  }

  company(code = '') {
    const company = this.companies.get(code.toUpperCase())
    if (!company) throw new HttpError(500, 'One or more errors occurred. (Sequence contains no elements)')
    return company
  }

  login(company: Company, person: Person, isOfServer = false, keptBy?: string) {
    const token = crypto.randomUUID()
    this.logins.set(token, { company, person, since: this.now(), isOfServer, keptBy })
    return token
  }

  /** A micro-service token for a login. */
  token({ company, person }: Login) {
    const claims = {
      sub: person.code,
      SubscriptionName: company.code,
      role: person.roles,
      // No two tokens are the same.
      jti: crypto.randomUUID(),
      round: this.tokenRound,
      exp: Math.floor((this.now() + this.tokenLife) / 1000),
    }
    const text = `${base64url('{"alg":"HS256","typ":"JWT"}')}.${base64url(JSON.stringify(claims))}`
    return `${text}.${signature(text)}`
  }

  /** Makes every micro-service token given so far invalid. */
  expireTokens() {
    this.tokenRound++
  }

  /** Meets the next requests of this key with a failure, a refusal or another reply. */
  trouble(key: string, trouble: Trouble) {
    this.troubles.set(key.toLowerCase(), { times: 1, ...trouble })
  }

  private takeTrouble(asked: Asked) {
    const trouble = this.troubles.get(asked.key.toLowerCase())
    if (!trouble?.times || trouble.when?.(asked) === false) return
    trouble.times--
    return trouble
  }

  /** The same, but the next answer, made at once, waits until the function that this gives is called. */
  hold(key: string, trouble: Trouble = {}) {
    let release = () => {}
    const until = new Promise<void>(resolve => {
      release = resolve
    })
    this.trouble(key, { ...trouble, until })
    return release
  }

  /** From now on changes what this key answers: a micro-service's `data`, the core's tables. The company stays as it is. */
  alter(key: string, alteration: Alteration) {
    this.alterations.set(key.toLowerCase(), alteration)
  }

  asked(key: string) {
    return this.log.filter(asked => asked.key.toLowerCase() === key.toLowerCase())
  }

  /** The body, or the query, of the last request of this key. */
  last(key: string) {
    const asked = this.asked(key).at(-1)
    return asked?.body ?? asked?.query
  }

  /** Whose micro-service token an `Authorization` header holds. */
  readToken(header: string | null): Login | undefined {
    const token = header?.match(/^Bearer (.+)$/)?.[1] ?? ''
    const [head, payload, sign] = token.split('.')
    if (!payload || signature(`${head}.${payload}`) !== sign) return
    const claims = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/')))
    if (claims.exp * 1000 < this.now() || claims.round !== this.tokenRound) return
    const company = this.company(claims.SubscriptionName)
    const person = [...company.people, ...company.guards].find(({ code }) => code === claims.sub)
    return person && { company, person }
  }

  /** Who asks: the micro-services go by the bearer token, the others by the login token wherever it stands. */
  private identify(server: Server, headers: Headers, body: Record<string, unknown>, cookie: string) {
    if (server === 'microService') return this.readToken(headers.get('Authorization'))
    const encrypted = headers.get('NewAuthorization')
    const token = encrypted
      ? JSON.parse(this.decrypt(encrypted, headers.get('Syncval') ?? '')).Token
      : (body?.Token ?? body?.AuthToken ?? (server === 'lms' ? body?.wsToken : cookie))
    const isSignedIn = headers.get('Authorization')?.includes(`,tokenid:${pmsTokenOf(token)},`)
    return server !== 'pms' || isSignedIn ? this.logins.get(String(token)) : undefined
  }

  private decrypt = (text = '', key = '') => {
    try {
      return decryptText(text, key, getIVKey(this.now()))
    } catch {
      throw new Refusal('The value could not be read')
    }
  }

  /** Answers one request; `cookie` is the login's cookie, as the browser keeps it. */
  async answer(request: Request, cookie = ''): Promise<Answered> {
    this.answering++
    try {
      return await this.answerAlone(request, cookie)
    } finally {
      await this.line?.()
      this.answering--
    }
  }

  private async answerAlone(request: Request, cookie: string): Promise<Answered> {
    const headers: Record<string, string> = {
      Date: new Date(this.now()).toUTCString(),
      'Cache-Control': 'no-store',
    }
    const reply = (body: BodyInit | null, status = 200, type = 'application/json') => ({
      response: new Response(body, { status, headers: { ...headers, 'Content-Type': type } }),
      cookie,
    })
    const url = new URL(request.url)
    const path = decodeURIComponent(url.pathname)
      .replace(/^\/suite\//, '')
      .split('/')
    const name = path.shift()!
    const server = servers[name] ?? (name as Server)
    if (server === 'core') path.shift()
    const query = Object.fromEntries(url.searchParams)
    const isForm = /^(multipart|application\/x-www)/.test(request.headers.get('Content-Type') ?? '')
    const text = isForm || request.method === 'GET' ? '' : await request.text()
    const body = isForm ? await request.formData() : text && JSON.parse(text)
    // Calls of the learning server name their function in the form.
    const key = (server === 'lms' && isForm && body.get('wsfunction')) || path.join('/')
    const asked: Asked = {
      key,
      query,
      body: isForm ? fieldsOf(body) : body || undefined,
      headers: request.headers,
    }
    this.log.push(asked)

    const found = this.features.find(server, key)
    if (!found) {
      this.unanswered.push(`${name} ${key}`)
      return reply(JSON.stringify({ message: `The demo company has no ${name} ${key}` }), 404)
    }

    const trouble = this.takeTrouble(asked)
    try {
      if (trouble?.status) throw failureOf(trouble.status)
      if (trouble?.refuse !== undefined) throw new Refusal(trouble.refuse)
      if (trouble && 'reply' in trouble) return reply(JSON.stringify(trouble.reply))
      const signed = request.headers.get('X-Request-Code')
      const mustSign =
        server === 'core' && text && !request.headers.has('NewAuthorization') && !key.startsWith('Auth/')
      if ((mustSign || signed) && signed !== signature(text))
        throw new HttpError(403, 'The signature is wrong')

      const login = this.identify(server, request.headers, asked.body, cookie)
      if (!login && !found.isOpen && !['files', 'images'].includes(server))
        throw new HttpError(401, '{"message":"Unauthorized"}')
      asked.person = login?.person.code
      // A login that waits for a one-time password has a token that begins with the company's code.
      const named = query.SubscriptionName ?? asked.body?.subscriptionName ?? asked.body?.TokenValue ?? 'DEMO'
      const company = login?.company ?? this.company(named.split('.')[0])
      for (const [, { begin }] of this.features.files) begin?.(company)
      const answered = await found.answer({
        suite: this,
        company,
        person: login?.person as Person,
        keptBy: login?.keptBy,
        key,
        query,
        body: asked.body,
        headers: request.headers,
        decrypt: this.decrypt,
      })
      if (trouble?.isLost) throw failureOf(trouble.isLost === true ? 504 : trouble.isLost)
      const given = altered(answered, this.alterations.get(key.toLowerCase()))
      if (given instanceof Blob) return { response: fileResponse(given, request, headers), cookie }
      if (typeof given === 'string' && server !== 'microService') return reply(given, 200, 'text/plain')
      if (server !== 'core' || given instanceof Reply)
        return reply(JSON.stringify(written(server, given) ?? null))
      const { cookie: own, pageCookies, ...tables } = (given ?? {}) as Record<string, unknown>
      if (own) cookie = String(own)
      return {
        ...reply(JSON.stringify(written(server, tables))),
        pageCookies: pageCookies as object | undefined,
      }
    } catch (error) {
      if (error instanceof HttpError) return reply(error.message || null, error.status)
      if (!(error instanceof Refusal)) throw error
      return reply(JSON.stringify(written(server, error)))
    } finally {
      if (trouble?.until) {
        this.answering--
        this.held++
        await trouble.until
        this.held--
        this.answering++
      }
    }
  }

  /** The same over real HTTP. */
  fetch = async (request: Request) => {
    if (new URL(request.url).pathname === '/suite/trouble') {
      const { key, ...trouble } = await request.json()
      this.trouble(key, trouble)
      return new Response()
    }
    const { origin } = new URL(request.url)
    const asking = request.headers.get('Origin') ?? origin
    if (request.method === 'OPTIONS')
      return new Response(null, { status: 204, headers: { ...letIn(asking), ...mayAsk } })
    const before = request.headers.get('Cookie')?.match(/AuthToken=([^;]+)/)?.[1] ?? ''
    const { response: answered, cookie, pageCookies = {} } = await this.answer(request, before)
    const isElsewhere = asking !== origin
    const response = isElsewhere ? await readElsewhere(answered, origin, asking) : answered
    const reach = `Path=/; ${isElsewhere ? 'SameSite=None; Secure' : 'SameSite=Strict'}`
    if (cookie !== before) response.headers.set('Set-Cookie', `AuthToken=${cookie}; HttpOnly; ${reach}`)
    for (const [name, value] of Object.entries(pageCookies))
      response.headers.append('Set-Cookie', `${name}=${value}; ${reach}`)
    return response
  }
}

/** What a feature keeps for each company, or for each record of another kind, made at first use. */
export function kept<T, Owner extends object = Company>(make: (owner: Owner) => T) {
  const values = new WeakMap<Owner, T>()
  return (owner: Owner) => {
    if (!values.has(owner)) values.set(owner, make(owner))
    return values.get(owner)!
  }
}
