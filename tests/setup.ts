import '../src/frame/frame.scss'
import './fixedDay'

// What ends because nobody waits for it is no failure. A started app has a handler of its own.
window.onunhandledrejection ??= event => {
  if (event.reason?.name === 'AbortError') event.preventDefault()
}
