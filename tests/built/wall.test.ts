/*
 * Walks one picture through the built app in a real browser: a screenshot becomes an upload, is
 * cropped, posted to the social wall and then pinched. Each step works on what the one before left
 * on the page, so their order matters. Console messages about the Content Security Policy are
 * gathered from just after the login and checked at the end.
 */
import { expect, test } from 'vitest'
import { serveBuilt } from './built'

const built = serveBuilt()

test('a picture is cropped, posted and pinched under the security policy', async () => {
  const page = await built.logIn('E1001')
  const refused: string[] = []
  page.on(
    'console',
    message => /Content Security Policy/i.test(message.text()) && refused.push(message.text()),
  )
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.getByRole('group', { name: 'Home screens' }).getByRole('button', { name: 'Social wall' }).click()
  await page.getByRole('button', { name: 'Write a post' }).click()
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 300, height: 200 } })
  // The wait for the file chooser starts before the click, since an event that fired earlier would
  // be missed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button('Add pictures').click()])
  await chooser.setFiles({ name: 'Screen.png', mimeType: 'image/png', buffer })

  await button('Crop Screen.png').click()
  await page.locator('cropper-handle[action=e-resize]').hover()
  const frame = (await page.locator('cropper-selection').boundingBox())!
  await page.mouse.down()
  // The right edge goes to the middle of the selection, which halves its width: from 200 px to
  // 100, say.
  await page.mouse.move(frame.x + frame.width / 2, frame.y + frame.height / 2, { steps: 4 })
  await page.mouse.up()
  await button('Save').click()
  await page.getByRole('dialog').getByLabel('Category').selectOption('Ideas')
  await button('Post').click()
  await page.getByText('It is on the wall now.').waitFor()

  const post = page.getByRole('article', { name: 'Priya Nair' }).first()
  const picture = post.getByAltText('Picture 1')
  await picture.evaluate(image => image.scrollIntoView({ block: 'center' }))
  const width = () => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)
  // naturalWidth is 0 until the image has loaded, hence the polling.
  await expect.poll(width).toBeGreaterThan(105)
  expect(await width()).toBeLessThan(135)

  await post.getByRole('button', { name: 'Zoom in' }).waitFor()
  const box = (await picture.boundingBox())!
  // Two points level with the picture's centre: fingers(20) sets them 40 px apart, fingers(100)
  // 200 px.
  const fingers = (apart: number) =>
    [-1, 1].map(side => ({
      x: box.x + box.width / 2 + side * apart,
      y: box.y + box.height / 2,
      id: side + 1,
    }))
  const touch = await page.context().newCDPSession(page)
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: fingers(20) })
  for (const apart of [40, 70, 100])
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: fingers(apart) })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await post.getByRole('button', { name: 'Zoom out' }).waitFor()
  expect(refused).toEqual([])
})
