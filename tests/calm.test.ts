/*
 * Checks that untilCalm outlasts slow drawing: with each frame held back by 400 ms, the popup must
 * show its loaded text as soon as the wait ends, three times running.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPopup } from '#frame/popups'
import { untilCalm } from './calm'
import { openApp } from './openApp'

test('a popup is calm only once a late frame has drawn what came for it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  await untilCalm(suite)
  // Taken before the spy replaces it, or the mock would call itself without end.
  const { requestAnimationFrame } = window
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockImplementation(draw => {
    setTimeout(() => requestAnimationFrame(draw), 400)
    return 0
  })
  onTestFinished(() => frames.mockRestore())
  for (let times = 0; times < 3; times++) {
    // It shows no placeholder while its lists are on their way.
    showPopup('elvoraEdit', { ticket: {} as never, usertype: 'EMP' })
    await untilCalm(suite)
    expect(document.getElementById('popupRegion')!.textContent).toContain('High')
  }
})
