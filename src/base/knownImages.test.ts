/*
 * Checks how `imageExists` reads an answer, and that it asks once for an address until its answers
 * are forgotten. They are forgotten after each test too, because the cases share one address.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { imageExists } from './knownImages'

describe('remote pictures', () => {
  afterEach(() => {
    vi.restoreAllMocks()
    imageExists.forget()
  })

  test.each([
    [200, true],
    [500, true],
    [403, false],
    [404, false],
    [0, false],
  ])('an address that answers %i is asked once', async (status, there) => {
    const ask = vi.spyOn(window, 'fetch').mockImplementation(async () => {
      if (!status) throw new TypeError('no answer')
      return new Response(null, { status })
    })
    const url = 'https://pictures.test/a.png'
    // Both calls start before an answer is there, so they must share one pending request.
    expect(await Promise.all([imageExists(url), imageExists(url)])).toEqual([there, there])
    expect(ask).toHaveBeenCalledExactlyOnceWith(url, { method: 'HEAD' })
    imageExists.forget()
    await imageExists(url)
    expect(ask).toHaveBeenCalledTimes(2)
  })

  test('data addresses and paths are never asked for', async () => {
    const ask = vi.spyOn(window, 'fetch')
    for (const url of ['', 'imgs/a.png', 'data:image/png;base64,aHR0cHM6Ly8='])
      expect(await imageExists(url)).toBe(false)
    expect(ask).not.toHaveBeenCalled()
  })
})
