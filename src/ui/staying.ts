import { placeOfView } from '#frame/places'
import { stays } from '#frame/unsent'
import type { AnyView, View } from '#frame/view'

/**
 * What was chosen on a screen, such as a tab: it goes with what was entered there, and stands there again also after the
 * phone has ended the app.
 *
 *     @staying @state() private tab = ''
 */
export function staying(prototype: AnyView, name: string) {
  const Screen = prototype.constructor as typeof View
  Screen.addInitializer(screen => {
    const fields = screen as unknown as Record<string, unknown>
    stays(screen as AnyView, name, {
      // Its record may change while it is on show.
      as: () => placeOfView(screen as AnyView),
      get: () => fields[name],
      set: chosen => {
        fields[name] = chosen
      },
    })
  })
}
