import { keptHere } from '#frame/scrollPlace'
import type { AnyView, View } from '#frame/view'

/** `@found` for what a piece of a page holds in its place. */
export function finds<T>(
  screen: AnyView,
  name: string,
  { get, set }: { get: () => T; set: (left: T) => void },
) {
  const key = `${screen.localName} ${name}`
  let kept: Map<string, unknown> | undefined
  screen.addController({
    hostConnected() {
      kept = keptHere(screen)
      if (kept?.has(key)) set(kept.get(key) as T)
    },
    hostUpdated: () => kept?.set(key, get()),
  })
}

/**
 * What was chosen on a page, such as a tab: the way back to it finds it as it was left.
 *
 *     @found @state() private tab = ''
 */
export function found(prototype: AnyView, name: string) {
  const Screen = prototype.constructor as typeof View
  Screen.addInitializer(screen => {
    const fields = screen as unknown as Record<string, unknown>
    finds(screen as AnyView, name, {
      get: () => fields[name],
      set: left => {
        fields[name] = left
      },
    })
  })
}
