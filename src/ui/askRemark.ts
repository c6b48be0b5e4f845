import { sessionVars } from '#base/vars'
import type { ConfirmOptions } from '#frame/confirm.popup'
import { confirm } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { isAborted, isSentBefore, isToLook } from '#server/errors'

declare global {
  interface SessionVars {
    /** Remarks that wait for their question, as the user had to read something first. */
    remarksPutOff: Map<string, string>
  }
}

/**
 * Asks for a remark and hands it to `send` until it is accepted or given up: a refused one comes back in its box. True once
 * it is accepted. `look` runs before it goes out; where that ends with something to read, as `asRead` does, or where the user
 * goes to look whether it has arrived, the remark waits for the same question.
 */
export async function askRemark(
  { signal }: Pick<AnyView, 'signal'>,
  question: ConfirmOptions,
  send: (remark: string) => Promise<unknown>,
  look?: () => Promise<unknown>,
) {
  const name = `${question.title} ${question.about ?? question.message}`
  sessionVars.remarksPutOff ??= new Map()
  const putOff = sessionVars.remarksPutOff
  for (let typed = putOff.get(name); ; ) {
    const answer = await confirm({ remark: 'required', ...question, typed })
    if (answer) {
      putOff.set(name, answer.remark)
      await look?.()
    }
    putOff.delete(name)
    if (!answer) return false
    try {
      await send(answer.remark)
      return true
    } catch (error) {
      // Without a record's name it could wait for another one: there the question stays.
      const isLeft = isToLook(error) && !!question.about
      if (isLeft) putOff.set(name, answer.remark)
      if (!isAborted(error) || isLeft || isSentBefore(error) || signal.aborted) throw error
      typed = answer.remark
    }
  }
}
