import type { ConfirmOptions } from '#frame/confirm.popup'
import { confirm } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { isAborted } from '#server/errors'

/**
 * Asks for a remark and hands it to `send` until it is accepted or given up: a refused one comes back in its box. True once
 * it is accepted.
 */
export async function askRemark(
  { signal }: Pick<AnyView, 'signal'>,
  question: ConfirmOptions,
  send: (remark: string) => Promise<unknown>,
) {
  for (let typed: string | undefined; ; ) {
    const answer = await confirm({ remark: 'required', ...question, typed })
    if (!answer) return false
    try {
      await send(answer.remark)
      return true
    } catch (error) {
      if (!isAborted(error) || signal.aborted) throw error
      typed = answer.remark
    }
  }
}
