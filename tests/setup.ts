import '../src/frame/frame.scss'

// What ends because nobody waits for it is no failure.
window.onunhandledrejection = event => {
  if (event.reason?.name === 'AbortError') event.preventDefault()
}
