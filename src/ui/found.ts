import { keptHere } from '#frame/scrollPlace'
import type { AnyView, View } from '#frame/view'

/**
 * What was chosen on a page, such as a tab: the way back to it finds it as it was left.
 *
 *     @found @state() private tab = ''
 */
export function found(prototype: AnyView, name: string) {
  const Screen = prototype.constructor as typeof View
  Screen.addInitializer(screen => {
    const key = `${screen.localName} ${name}`
    const fields = screen as unknown as Record<string, unknown>
    let kept: Map<string, unknown> | undefined
    screen.addController({
      hostConnected() {
        kept = keptHere(screen)
        if (kept?.has(key)) fields[name] = kept.get(key)
      },
      hostUpdated: () => kept?.set(key, fields[name]),
    })
  })
}
