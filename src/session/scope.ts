/** All that belongs to one login hangs on its signal: requests, timers, listeners. */
let scope = new AbortController()

export const sessionSignal = () => scope.signal

export function endSessionScope() {
  scope.abort()
  scope = new AbortController()
}

/** Runs `action` after `ms`, unless `signal` ends first. */
export function after(ms: number, action: () => void, signal = scope.signal) {
  const timer = setTimeout(action, ms)
  signal.addEventListener('abort', () => clearTimeout(timer), { once: true })
  return () => clearTimeout(timer)
}

/** Runs `action` every `ms` until `signal` ends. */
export function every(ms: number, action: () => void, signal = scope.signal) {
  const timer = setInterval(action, ms)
  signal.addEventListener('abort', () => clearInterval(timer), { once: true })
  return () => clearInterval(timer)
}

export const pause = (ms: number, signal?: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    const timer = setTimeout(resolve, ms)
    signal?.addEventListener('abort', () => {
      clearTimeout(timer)
      reject(new DOMException('', 'AbortError'))
    })
  })
