/** Where and when every test takes place, whatever the machine says. */
export const timeZone = 'Asia/Kolkata'
export const locale = 'en-IN'
export const testTime = Date.parse('2026-12-26T11:00:00+05:30')

/** Moves this page's or process's clock. The function is sent to browsers as a text, so it stands alone. */
export function moveClock(lead: number) {
  const clock = Date
  const now = () => clock.now() + lead
  globalThis.Date = new Proxy(clock, {
    construct: (_, given, made) => Reflect.construct(clock, given.length ? given : [now()], made),
    get: (_, name) => (name === 'now' ? now : Reflect.get(clock, name)),
  })
}
