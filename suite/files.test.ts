/*
 * Checks through the suite's own fetch that stored files are served whole or by range, and that
 * uploads with a repeated form name stay together.
 */
import { expect, test } from 'vitest'
import { addressOf, keepFile } from './files'
import { createSuite } from './start'

const at = (path: string) => new URL(path, location.href)

// Positions count from 0 and include both ends, so 2-4 gives three bytes. An end past the file is
// cut to 9, while a start at 10 is past the last byte and gives 416.
test.each([
  ['', 200, null, '0123456789'],
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=10-', 416, 'bytes */10', ''],
])('a file is served for the range %j', async (Range, status, range, bytes) => {
  const suite = createSuite()
  const name = keepFile(suite, new File(['0123456789'], 'فيلم हिंदी.webm'))
  expect(name).toBe('1_فيلم_हिंदी.webm')
  // A second file shows that the first is still found by its own name.
  keepFile(suite, new File(['another one'], 'Film.webm'))
  const response = await suite.fetch(new Request(at(addressOf(name)), { headers: { Range } }))
  expect([response.status, response.headers.get('Content-Range'), await response.text()]).toEqual([
    status,
    range,
    bytes,
  ])
})

test('several files can come under one form name', async () => {
  const suite = createSuite()
  const body = new FormData()
  for (const name of ['a.png', 'b.png']) body.append('pictures', new File([name], name))
  body.append('text', 'Our trip')
  await suite.fetch(new Request(at('/suite/upload/'), { method: 'POST', body }))
  expect(suite.last('')).toMatchObject({ pictures: [{ name: 'a.png' }, { name: 'b.png' }], text: 'Our trip' })
})
