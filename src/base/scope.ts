/** All that belongs to one login hangs on its signal: requests, timers, listeners. */
let scope = new AbortController()

export const sessionSignal = () => scope.signal

export function endSessionScope() {
  scope.abort()
  scope = new AbortController()
}

/** Stops the timer when `signal` ends, or when the function that this gives is called. */
function stopWith(signal: AbortSignal, timer: ReturnType<typeof setTimeout>) {
  const stop = () => {
    // Clears an interval just as well.
    clearTimeout(timer)
    signal.removeEventListener('abort', stop)
  }
  if (signal.aborted) stop()
  else signal.addEventListener('abort', stop)
  return stop
}

/** Runs `action` after `ms`, unless `signal` ends first. */
export function after(ms: number, action: () => void, signal = scope.signal) {
  const stop = stopWith(
    signal,
    setTimeout(() => {
      stop()
      action()
    }, ms),
  )
  return stop
}

/** Runs `action` every `ms` until `signal` ends. */
export const every = (ms: number, action: () => void, signal = scope.signal) =>
  stopWith(signal, setInterval(action, ms))

export const pause = (ms: number, signal?: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    const abort = () => {
      clearTimeout(timer)
      reject(new DOMException('', 'AbortError'))
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', abort)
      resolve()
    }, ms)
    if (signal?.aborted) abort()
    else signal?.addEventListener('abort', abort, { once: true })
  })
