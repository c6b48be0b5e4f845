import { today } from '#base/days'
import type { AnyView } from '#frame/view'
import type { Form } from './form'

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

/** A form's date that is today's unless the user says otherwise: it is so next morning, too. */
export function usuallyToday<Name extends string, Values extends Record<Name, string>>(
  host: AnyView,
  form: Form<Values>,
  name: Name,
) {
  let day = today()
  const hostUpdate = () => {
    const before = day
    day = today()
    if (day !== before && form.values[name] === before) form.preset({ [name]: day } as Partial<Values>)
  }
  host.addController({ hostUpdate })
}
