import { asIs, list, reply } from '#server/read'
import { ask, microService } from '#server/servers'

const checkVocherRootID = (claimTypeId: string) =>
  microService.post('CheckVocherRootID', { claimID: Number(claimTypeId), rootId: 1 }, reply(list(asIs)), {
    quiet: true,
    anyCode: true,
  })

/** The root ids for so many rows: all of them, or the user is told why not. Code 0 brings ids too. */
export async function getRtId(claimTypeId: string, rows: number) {
  const replies = await ask(
    () => Promise.all(Array.from({ length: rows }, () => checkVocherRootID(claimTypeId))),
    all => all.find(({ code, data }) => ![0, 1].includes(code) || !data.length)?.message,
    {},
  )
  return replies.flatMap(({ data }) => data)
}
