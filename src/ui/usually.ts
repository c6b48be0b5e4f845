import type { AnyView } from '#frame/view'

/**
 * A day, month or year that a view shows: it follows the calendar, unless the user has gone to another one.
 *
 *     @usually(today) private date!: Day
 */
export const usually =
  <T>(usual: () => T) =>
  (prototype: AnyView, name: string) => {
    const chosen = new WeakMap<AnyView, T>()
    Object.defineProperty(prototype, name, {
      get(this: AnyView) {
        return chosen.has(this) ? chosen.get(this) : usual()
      },
      set(this: AnyView, value: T) {
        if (value === usual()) chosen.delete(this)
        else chosen.set(this, value)
        this.requestUpdate()
      },
    })
  }
