import axe from 'axe-core'

/** What keeps somebody from using the app as it shows now, popups included. */
export async function barriers() {
  // Colours are judged once they have stopped changing.
  for (const animation of document.getAnimations()) animation.cancel()
  const found = await axe.run('#app', {
    runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
    resultTypes: ['violations'],
    iframes: false,
  })
  return found.violations.flatMap(({ id, nodes }) =>
    nodes.map(({ html }) => `${id}: ${html.replace(/<!--.*?-->/g, '')}`),
  )
}
