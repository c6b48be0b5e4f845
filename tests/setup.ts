import '../src/frame/frame.scss'
import './fixedDay'
import { beforeEach } from 'vitest'
import { setServerTime } from '#base/clock'
import { useLanguage } from '#base/translate'

// What ends because nobody waits for it is no failure. A started app has a handler of its own.
window.onunhandledrejection ??= event => {
  if (event.reason?.name === 'AbortError') event.preventDefault()
}

// The company's clock of the file before is not this one's, nor is its language.
setServerTime(new Date().toISOString())
useLanguage('english', null)

// Nor has its phone kept anything, such as the chats of the test before.
beforeEach(
  () =>
    new Promise(done => {
      indexedDB.deleteDatabase('backup25012016.db').onsuccess = () => done(undefined)
    }),
)
