import { type Asker, askAs } from './asker'

const bare = (message: string) => message.trim().replace(/[ .!]+$/, '')

/** It says that all went well, and no more. */
export const isGoodNews = (message: string) =>
  /^(?!.*\b(not|cannot|unable|failed)\b)(ok|success(ful|fully)?\b.*|.*\b(success(ful|fully)?|fetched|retrieved|loaded))$/i.test(
    bare(message),
  )

const hasNone =
  /^(there (is|are) |you have )?(no(?! such)|nothing|0|zero)\b.*\b(found|added|mapped|configured|available|display|show|yet|data|history|(exist|record|detail|request|claim|ticket|comment|result|post|goal|booking|approval|item|document|vendor|plan|nomination|contact|member)s?)$/i
const isMissing =
  /^(not found|(\w+ )?(data|records?|details|list)(\(s\))?( (is|are|do|does))? (not (found|exists?)|empty)|(data|records?|details) not available)$/i
/** Without these a server can't tell what there is. */
export const saysNoAccess =
  /\b(session|connection|network|server|service(?! request)|user|employee|login|token|access|permissions?)\b/i
const explains = /[.!]| (for|to(?! display| show)) /i

/** It says that there is nothing, and no more. */
function isNone(message: string) {
  const words = bare(message).replace(
    /^sorry\W+| for (the |this )?(user|employee|(selected|given) \w+)( code)?$/gi,
    '',
  )
  return (hasNone.test(words) || isMissing.test(words)) && !saysNoAccess.test(words) && !explains.test(words)
}

/** What a message says beyond that all went well, or that there is nothing. */
export const reasonIn = (message: string) => (isGoodNews(message) || isNone(message) ? '' : message)

/**
 * For what is changed, sent or decided by the answer: a server that says why it gives nothing has refused it. Taken for
 * nothing, it would be overwritten, or missing in what follows.
 */
export const needed = { quiet: true, zeroIsNone: (message: string) => !reasonIn(message) } as const

/**
 * A server that has nothing often says why: "Claims are closed until 5 January." Whoever shows the answer finds the
 * reason here, whatever is made of the answer on its way. Unseen, it reads without a cover or a message.
 */
export function withReason<T>(
  fetch: () => T,
  isUnseen = false,
  more: Partial<Asker> = {},
): { answer: T; reason: () => string } {
  let heard = ''
  const tell = (message: string) => {
    heard ||= reasonIn(message)
  }
  return { answer: askAs({ tell, isUnseen, ...more }, fetch), reason: () => heard }
}
