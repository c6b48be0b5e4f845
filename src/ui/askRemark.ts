import type { ConfirmOptions } from '#frame/confirm.popup'
import { confirm } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { isAborted, isInDoubt } from '#server/errors'
import type { Id } from '#server/read'

/** Remarks that had no clear answer, by their questions and records: they wait as long as their screen stays. */
const waiting = new WeakMap<AbortSignal, Map<string, string>>()

/**
 * Asks for a remark and hands it to `send` until it is accepted or given up: a refused one comes back in its box. One that
 * may have arrived only does so when it is asked for again, as the screen shows first what has become of it. `isTried` says
 * that this remark was sent before. Where the screen holds several records, `record` names the one that is meant. True once
 * it is accepted.
 */
export async function askRemark(
  { signal }: Pick<AnyView, 'signal'>,
  question: ConfirmOptions,
  send: (remark: string, isTried: boolean) => Promise<unknown>,
  record?: Id,
) {
  const known = waiting.get(signal) ?? new Map<string, string>()
  waiting.set(signal, known)
  const name = `${question.title} ${record ?? question.message}`
  for (let typed = known.get(name); ; ) {
    const answer = await confirm({ remark: 'required', ...question, typed })
    known.delete(name)
    if (!answer) return false
    try {
      await send(answer.remark, answer.remark === typed)
      return true
    } catch (error) {
      if (!isAborted(error) || signal.aborted) throw error
      typed = answer.remark
      if (!isInDoubt(error)) continue
      known.set(name, typed)
      return false
    }
  }
}
