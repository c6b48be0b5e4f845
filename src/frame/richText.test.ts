import { render } from 'lit'
import { expect, test } from 'vitest'
import { domPurification, richText } from './richText'

test('shows rich text without what could run', async () => {
  const place = document.createElement('div')
  const text = '<b>One</b>\n<a href="https://a.test" target="_blank">two</a><img src="x" onerror="alert(1)">'
  const shown = '<b>One</b><br><a target="_blank" href="https://a.test" rel="noopener">two</a><img src="x">'
  render(richText(text), place)
  await expect.poll(() => place.querySelector('b')).not.toBeNull()
  const content = document.createElement('div')
  content.innerHTML = shown
  expect(place.textContent).toBe('Onetwo')
  expect(place.querySelector('a')!.isEqualNode(content.querySelector('a'))).toBe(true)
  expect(place.querySelector('img')!.isEqualNode(content.querySelector('img'))).toBe(true)

  render(richText('<i>Three</i>'), place)
  expect(place.querySelector('i')!.textContent).toBe('Three')
  expect(place.textContent).toBe('Three')
})

test('line breaks stay; nothing gives the empty text', async () => {
  expect(await domPurification('one\r\ntwo\nthree')).toBe('one<br>two<br>three')
  expect(await domPurification(null)).toBe('')
})

test('shows other pages only where they are allowed, over https and kept apart', async () => {
  const text =
    '<iframe src="//video.test/1"></iframe><iframe src="http://a.test"></iframe><iframe srcdoc="x"></iframe>'
  expect(await domPurification(text)).toBe('')
  expect(await domPurification(text, { hasFrames: true })).toBe(
    '<iframe src="https://video.test/1" sandbox="allow-scripts allow-same-origin allow-presentation"></iframe>',
  )
})
