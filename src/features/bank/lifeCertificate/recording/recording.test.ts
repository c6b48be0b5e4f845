/*
 * Checks how a caption is split and placed, and when the interview moves on, counts down and ends.
 * The interview runs on fake timers, so the tests can look at it a millisecond before and after a
 * change.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { captionLayout } from './caption'
import { RecordedInterview } from './interview'

const words = (count: number) => Array.from({ length: count }, () => 'a').join(' ')

// For 21 words: floor(21 / 10) + 1 = 3 lines, so the band starts at 480 - 60 - 5 = 415 and is 60 +
// 30 = 90 high.
test.each([
  ['', [''], 455, 50, [475]],
  [words(9), [words(9)], 455, 50, [475]],
  [words(10), [words(10), ''], 435, 70, [455, 475]],
  [words(21), [words(10), words(10), 'a'], 415, 90, [435, 455, 475]],
])('the caption "%s" stands in lines of ten words on its band', (caption, texts, y, height, baselines) => {
  const { band, lines } = captionLayout(caption, 720, 480)
  expect(band).toEqual({ x: -5, y, width: 730, height })
  expect(lines).toEqual(texts.map((text, line) => ({ text, baseline: baselines[line] })))
})

/** Gives what the interview shows at a time after its start. */
function interviewOf(...seconds: number[]) {
  // This must come before the interview is made, since its constructor already sets timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const questions = seconds.map((timeInSecond, seqNo) => ({ question: '', seqNo, timeInSecond }))
  const interview = new RecordedInterview(questions, () => {}, new AbortController().signal)
  let time = 0
  let hasEnded = false
  interview.ended.then(() => {
    hasEnded = true
  })
  // `later` counts from the start, not from the last call, so calls must go forward in time.
  const at = async (later: number) => {
    await vi.advanceTimersByTimeAsync(later - time)
    time = later
    return hasEnded ? 'ended' : [interview.number, interview.count]
  }
  return { interview, at }
}

// The first question stands for 10 * 1000 + 1 = 10,001 ms. The last adds (5 + 1) * 900 = 5,400 ms,
// which makes 15,401.
test('the countdown goes in steps of 900 ms, and the last question ends with it', async () => {
  const { at } = interviewOf(10, 5)
  for (const [time, shown] of [
    [899, [1, undefined]],
    [900, [1, 10]],
    [9000, [1, 1]],
    [9900, [1, undefined]],
    [10_000, [1, undefined]],
    [10_001, [2, undefined]],
    [10_901, [2, 5]],
    [15_400, [2, 1]],
    [15_401, 'ended'],
  ] as const)
    expect(await at(time), `at ${time} ms`).toEqual(shown)
})

// The second question starts at 1000, so its steps come at 1900 and 2800. Timers left over from
// the first would show a 1 at 1800 and move on to the third question at 2001.
test("a skipped question's timers end with it", async () => {
  const { interview, at } = interviewOf(2, 10, 5)
  await at(1000)
  interview.next()
  expect(await at(1899)).toEqual([2, undefined])
  expect(await at(2800)).toEqual([2, 9])
})
