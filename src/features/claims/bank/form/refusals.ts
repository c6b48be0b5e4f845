import type { Day } from '#base/days'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { whileTyping } from '../../core/whileTyping'
import { type Exception, getExceptionalValidation } from '../checks.server'
import { type BankSection, buttons, type CodeRules } from './claimCodes'

const { ohSnapTitle, warning } = textMessages.messageTitle

/** Why the claim can't go on, and what that takes away. */
export interface Refusal {
  title?: string
  message: string
  hides: BankSection[]
  clearsDate?: boolean
  /** It is meant for the picked date, and another one may do. */
  isOfDate?: boolean
  /** It follows from an answer that the user may change. */
  answerAgain?: () => unknown
}

interface Circumstances {
  hasDate: boolean
  hasNothingToRestore: boolean
}

export function refusalFor(
  { outcome, message }: Exception,
  { isDevice, isWinter, hiddenOnSabbatical = [] }: CodeRules,
  { hasDate, hasNothingToRestore }: Circumstances,
): Refusal | undefined {
  if (outcome === 'restoration')
    return hasNothingToRestore ? { title: warning, message, hides: buttons } : undefined
  const told = { message, isOfDate: hasDate }
  if (outcome === 'scp')
    return {
      ...told,
      clearsDate: true,
      hides: ['disclaimers', 'notes', ...(isWinter ? (['entry', 'submit'] as const) : [])],
    }
  if (outcome !== 'sabbatical') return
  return isDevice && hasDate
    ? { ...told, clearsDate: true, hides: [] }
    : { ...told, clearsDate: isWinter, hides: hiddenOnSabbatical }
}

interface Claim {
  typeId: string
  rules: CodeRules
  hasSavedClaims: boolean
}

/** What stands against the claim in hand. Each refusal is told, and holds until the next check. */
export class Refusals {
  restoreDetailEmpty = false
  /** The picked day about which no answer has counted yet. */
  unchecked?: Day
  readonly #host: AnyView
  readonly #claim: Claim
  #latest = 0
  #passing?: Refusal
  #lasting?: Refusal

  constructor(host: AnyView, claim: Claim) {
    this.#host = host
    this.#claim = claim
  }

  get current() {
    return this.#lasting ?? this.#passing
  }

  hides(section: BankSection) {
    return [this.#lasting, this.#passing].some(refusal => refusal?.hides.includes(section))
  }

  lift({ isLasting = false } = {}) {
    this.#latest++
    this.#passing = undefined
    if (isLasting) this.#lasting = undefined
    this.#host.requestUpdate()
  }

  /** Settles once the user has read it. */
  async refuse(refusal: Refusal, { isLasting = false } = {}) {
    if (isLasting) this.#lasting = refusal
    else this.#passing = refusal
    this.#host.requestUpdate()
    await tell(refusal.message, refusal.title ?? ohSnapTitle)
  }

  /** Asks the server about a day, or about today. Gives what it refused for, once the user has read that. */
  async check(date?: Day, clearDate?: () => void) {
    const mine = ++this.#latest
    const { typeId, rules, hasSavedClaims } = this.#claim
    if (date) this.unchecked = date
    const exception = await getExceptionalValidation(
      typeId,
      date,
      date ? whileTyping(this.#host.signal) : undefined,
    )
    if (mine !== this.#latest || this.#host.signal.aborted) return
    if (date) this.unchecked = undefined
    const hasNothingToRestore = this.restoreDetailEmpty && !hasSavedClaims
    const refusal = refusalFor(exception, rules, { hasDate: !!date, hasNothingToRestore })
    if (!refusal) return
    if (refusal.clearsDate) clearDate?.()
    await this.refuse({ ...refusal, hides: [...(this.#passing?.hides ?? []), ...refusal.hides] })
    return exception.outcome
  }
}
