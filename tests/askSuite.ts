import { personOf } from '#suite/company'
import type { Server } from '#suite/features'
import { createSuite } from '#suite/start'

/** A demo company on a day of its own, and a way to ask it as somebody there, without the app. */
export function askSuite(code: string, now = '2026-12-26T11:00+05:30') {
  const suite = createSuite()
  const company = suite.company(code)
  const setTime = (time: string) => suite.setTime(Date.parse(time))
  setTime(now)
  /** `asked` is the query, or the body. */
  const ask = async (who: string, server: Server, key: string, asked: object = {}) =>
    suite.features.find(server, key)!.answer({
      ...{ suite, company, key, query: asked, body: asked, headers: new Headers() },
      person: personOf(company, who),
      decrypt: text => text!,
    })
  return { company, setTime, ask }
}
