import type { AnyView } from '#frame/view'

/**
 * A day, month or year on show: it follows the calendar, unless the user has gone to another one. It stands in a view,
 * or in what works for one.
 *
 *     @usually(today) private date!: Day
 */
export const usually =
  <T>(usual: () => T) =>
  (prototype: object, name: string) => {
    const chosen = new WeakMap<object, T>()
    Object.defineProperty(prototype, name, {
      get(this: object) {
        return chosen.has(this) ? chosen.get(this) : usual()
      },
      set(this: Partial<AnyView>, value: T) {
        if (value === usual()) chosen.delete(this)
        else chosen.set(this, value)
        this.requestUpdate?.()
      },
    })
  }
