import type { Company } from './company'
import type { Decision, NewRequest, Request } from './requests'
import type { Answer } from './suite'
import type { WantedAnswers } from './wanted'

const servers = [
  'microService',
  'core',
  'pms',
  'lms',
  'travel',
  'upload',
  'files',
  'images',
  'portal',
  'next',
  'investment',
  'oas',
] as const

export type Server = (typeof servers)[number]

/**
 * What a file under `suite/` may export; it is found wherever it lies. Under a server's name stand its answers by key,
 * in any case. A key may have a prefix (`scholarship/withdrawRequest`), and `tiles/*` answers all that begins so.
 */
export interface Answers extends Partial<Record<Server, Record<string, Answer> & WantedAnswers>> {
  /** Which of the file's own answers need no login. */
  open?: string[]
  /** Adds the feature's settings to a new company. */
  setUp?: (company: Company) => void
  /** What stands in the company's list of requests from the start. */
  requests?: (company: Company) => NewRequest[]
  /** Runs before each answer: for what begins by itself once its day has come. */
  begin?: (company: Company) => void
  /** Hears of every decision on a request, by `module`, `module/subModule` or '*' for all, once the request shows it. */
  decided?: Record<string, (company: Company, request: Request, decision: Decision) => void>
}

interface Entry {
  answer: Answer
  file: string
  isOpen: boolean
}

/** What all the files of the demo company bring. */
export class Features {
  readonly files: [name: string, Answers][]
  private readonly entries = new Map<string, Entry>()

  constructor(files: Record<string, Answers>) {
    this.files = Object.entries(files)
    for (const [file, own] of this.files)
      for (const server of servers)
        for (const [key, answer] of Object.entries<Answer>(own[server] ?? {}))
          this.add(`${server} ${key}`, { answer, file, isOpen: !!own.open?.includes(key) })
  }

  private add(name: string, entry: Entry) {
    if (typeof entry.answer !== 'function') throw new Error(`${name} in ${entry.file} is no answer`)
    const other = this.entries.get(name.toLowerCase())
    if (other) throw new Error(`${name} is answered twice: in ${other.file} and in ${entry.file}`)
    this.entries.set(name.toLowerCase(), entry)
  }

  /** The answer to the key itself, else the one for its longest beginning. */
  find(server: Server, key: string) {
    const parts = key.split('/')
    const beginnings = parts.map((_, index) => `${parts.slice(0, parts.length - index).join('/')}/*`)
    return [key, ...beginnings].map(one => this.entries.get(`${server} ${one}`.toLowerCase())).find(Boolean)
  }
}
