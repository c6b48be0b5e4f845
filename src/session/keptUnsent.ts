import { onceALogin } from '#base/once'
import { every, sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { answerOf, openStore } from '#device/indexedStore'
import { readSecret, writeSecret } from '#device/secrets'
import { remarkAsked } from '#frame/confirm.popup'
import type { Address } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import {
  forgetEntries,
  forgotten,
  isEntered,
  type KeptUnsent,
  keepRemark,
  takeBackEntries,
  unsentEntries,
} from '#frame/unsent'
import { changed } from '#server/communication'
import { type OpenChanges, openChanges, takeBackChanges } from '#server/lostAnswer'
import { isOwn, isPast, loginsLeft, mark, ownerOfNow } from './leftUnsent'
import { loggedOut } from './logout'

/** What waits for one person, as it was when it was last written. */
interface Left {
  login: string
  owner: string
  at: number
  address: string
  entries: KeptUnsent[]
}

/** Each login keeps its own, and holds a lock of this name until it ends. */
let own = crypto.randomUUID()
let isLocked = false

const nothing = '[]'
/** What was last written, since when it is so, and where the user was. */
let written = nothing
let writtenSince = 0
let writtenAt = ''

function lock() {
  isLocked = true
  const login = sessionSignal()
  const ended = new Promise(done => login.addEventListener('abort', done, { once: true }))
  navigator.locks?.request(`unsent ${own}`, () => ended)
  const startAnew = () => {
    own = crypto.randomUUID()
    isLocked = false
    written = nothing
  }
  login.addEventListener('abort', startAnew, { once: true })
}

const store = (mode: IDBTransactionMode) => openStore('unsent', 'entries', mode)
const put = async (name: string, value: unknown) => answerOf((await store('readwrite')).put(value, name))

const toText = (bytes: Uint8Array) => bytes.reduce((text, byte) => text + String.fromCharCode(byte), '')
const toBytes = (text: string) => Uint8Array.from(text, char => char.charCodeAt(0))

async function getKey() {
  const known = await readSecret('unsentKey')
  const text = known ?? btoa(toText(crypto.getRandomValues(new Uint8Array(32))))
  if (!known) await writeSecret('unsentKey', text)
  return crypto.subtle.importKey('raw', toBytes(atob(text)), 'AES-GCM', false, ['encrypt', 'decrypt'])
}

async function encrypted(bytes: BufferSource) {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  return { iv, cipher: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await getKey(), bytes) }
}

async function decrypted({ iv, cipher }: Awaited<ReturnType<typeof encrypted>>) {
  return crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await getKey(), cipher)
}

const fileNames = new WeakMap<Blob, string>()

/** The files that need not be written again. */
const stored = new Set<string>()

/** Stands for what JSON doesn't know. */
interface Marked {
  $: 'undefined' | 'set' | 'amount' | 'file'
  held?: unknown
  name?: string
  type?: string
  size?: number
}

function markFile(file: Blob, files: Map<string, Blob>): Marked {
  const held = fileNames.get(file) ?? `${own} ${crypto.randomUUID()}`
  fileNames.set(file, held)
  files.set(held, file)
  return { $: 'file', held, name: (file as File).name, type: file.type, size: file.size }
}

/** Among the entries, the changes that may have arrived: who sends one once more has the app look first. */
const ofChanges = 'changes'

function allEntries() {
  const entries: KeptUnsent[] = unsentEntries()
  const held = openChanges()
  return entries.length && held.length ? [...entries, { place: ofChanges, held }] : entries
}

/** The entries as a text, and the files that it names. */
function describe() {
  const files = new Map<string, Blob>()
  const text = JSON.stringify(allEntries(), function (this: Record<string, unknown>, name, value) {
    const held = this[name]
    if (held === undefined) return { $: 'undefined' }
    if (held instanceof Set) return { $: 'set', held: [...held] }
    if (held instanceof Object && 'toFixed' in held) return { $: 'amount', held: `${held}` }
    return held instanceof Blob ? markFile(held, files) : value
  })
  return { text, files }
}

/** A long video would fill the phone's memory while it is enciphered. */
const largestFile = 20 * 1024 * 1024

async function writeFile(name: string, file: Blob) {
  if (file.size <= largestFile) await put(name, await encrypted(await file.arrayBuffer()))
}

/** Nothing where the file wasn't written, or not the whole of it, which the user is told. */
async function readFile({ held, name = '', type, size }: Marked) {
  const kept = await answerOf((await store('readonly')).get(held as string))
  const file = new File(kept ? [await decrypted(kept)] : [], name, { type })
  if (kept && file.size === size) return file
  toastrMessage({ type: 'warning', message: t('Please choose this file again: {name}', { name }) })
}

async function revived(value: unknown): Promise<unknown> {
  if (Array.isArray(value)) {
    const list = await Promise.all(value.map(revived))
    return list.filter((one, at) => one !== undefined || value[at]?.$ !== 'file')
  }
  if (!(value instanceof Object)) return value
  const marked = value as Marked
  if (marked.$ === 'undefined') return undefined
  if (marked.$ === 'set') return new Set((await revived(marked.held)) as unknown[])
  if (marked.$ === 'amount') return new (await import('big.js')).default(marked.held as string)
  if (marked.$ === 'file') return readFile(marked)
  const parts = Object.entries(value).map(async ([name, part]) => [name, await revived(part)])
  return Object.fromEntries(await Promise.all(parts))
}

/** One after the other, or what was sent meanwhile would be written after it was taken away. */
let lastStep: Promise<unknown> = Promise.resolve()

function inTurn(step: () => Promise<unknown>) {
  lastStep = lastStep.then(step).catch(() => {})
  return lastStep
}

/** What stands there at this moment counts, however long its writing takes. */
function keepNow(address = location.hash.slice(1)) {
  // Who signed in for somebody else leaves them nothing.
  if (sessionVars.isProxyLogin) return
  const login = own
  const { text, files } = describe()
  if (text === written && (text === nothing || address === writtenAt)) return
  if (text !== written) writtenSince = Date.now()
  written = text
  writtenAt = address
  if (text === nothing) return clear(one => one === login)
  if (!isLocked) lock()
  try {
    mark(login, true)
  } catch {
    // A full phone keeps nothing.
    return
  }
  const left = { login, owner: ownerOfNow(), at: writtenSince, address, text }
  return inTurn(async () => {
    for (const [name, file] of files) {
      if (stored.has(name)) continue
      stored.add(name)
      // One that is gone from the phone takes nothing else with it.
      await writeFile(name, file).catch(() => {})
    }
    await put(login, await encrypted(new TextEncoder().encode(JSON.stringify(left))))
    await forget((one, name) => one === login && name !== login && !files.has(name))
  })
}

async function forget(isGone: (login: string, name: string) => boolean) {
  const names = (await answerOf((await store('readonly')).getAllKeys())) as string[]
  for (const name of names) {
    if (!isGone(name.split(' ', 1)[0]!, name)) continue
    await answerOf((await store('readwrite')).delete(name))
    stored.delete(name)
  }
}

/** Takes away all that was left at these logins: the app knows it at once, however long it takes. */
function clear(isGone: (login: string) => boolean) {
  for (const login of loginsLeft().filter(isGone)) mark(login, false)
  return inTurn(() => forget(isGone))
}

/** Tells the logins that have ended from those of other windows, and from this one. */
async function endedLogins() {
  const before = loginsLeft()
  const { held = [] } = (await navigator.locks?.query()) ?? {}
  // One that has left something since is open.
  const isNew = (login: string) => !before.includes(login) && loginsLeft().includes(login)
  return (login: string) =>
    login !== own && !isNew(login) && !held.some(({ name }) => name === `unsent ${login}`)
}

async function readLeft(login: string): Promise<Left | undefined> {
  try {
    const kept = await answerOf((await store('readonly')).get(login))
    const { text, ...left } = JSON.parse(new TextDecoder().decode(await decrypted(kept)))
    if (left.owner !== ownerOfNow()) return
    const entries = ((await revived(JSON.parse(text))) as KeptUnsent[])
      .map(entry => ({ ...entry, since: entry.since ?? left.at }))
      .filter(({ since }) => !isPast({ at: since }))
    return entries.some(isEntered) ? { ...left, entries } : undefined
  } catch {
    // The key is gone, or the app wrote it otherwise once.
  }
}

const enteredIn = ({ entries }: Left) => entries.filter(isEntered)

const viewOf = ({ place }: KeptUnsent) => place.split(', ', 1)[0]

/** Where two windows had the same form, the texts of one would stand beside the files of the other: only one comes back. */
function fits(left: Left, taken: Left[]) {
  const others = taken.flatMap(enteredIn)
  const isSame = (one: KeptUnsent) =>
    others.some(({ place, since }) => place === one.place && since === one.since)
  const isFree = (one: KeptUnsent) => !others.some(other => viewOf(other) === viewOf(one))
  const entries = enteredIn(left)
  return entries.every(isSame) || entries.every(isFree)
}

/** Puts back what this user had entered when the app or their login ended. Gives the address at which they were. */
export async function takeBack() {
  const signal = sessionSignal()
  // The log-out may have been a moment ago.
  await lastStep
  const hasEnded = await endedLogins()
  const found = (await Promise.all(loginsLeft(isOwn).filter(hasEnded).map(readLeft))).filter(left => !!left)
  if (signal.aborted) return
  const taken: Left[] = []
  for (const left of found.sort((one, other) => other.at - one.at)) if (fits(left, taken)) taken.push(left)
  for (const { entries } of taken.toReversed()) {
    takeBackEntries(entries.filter(({ place }) => place !== ofChanges))
    takeBackChanges(entries.find(({ place }) => place === ofChanges)?.held as OpenChanges)
  }
  const address = taken[0]?.address
  // The login page is still on show.
  keepNow(address)
  // The others come back with a later login, once these are sent.
  const later = found.filter(left => !taken.includes(left)).map(({ login }) => login)
  const stays = [...later, ...loginsLeft(left => !isOwn(left) && !isPast(left))]
  inTurn(async () => void clear(login => hasEnded(login) && !stays.includes(login)))
  return address as Address | undefined
}

/** Keeps what is entered from now on, until the login ends. */
export const watchUnsent = onceALogin(async () => {
  const signal = sessionSignal()
  every(2000, keepNow)
  forgotten.listen(keepNow, signal)
  // A screen without a form may have sent it, and hears of it first.
  changed.listen(() => setTimeout(keepNow), signal)
  remarkAsked.listen(keepRemark, signal)
  document.addEventListener('visibilitychange', () => document.hidden && keepNow(), { signal })
})

loggedOut.listen(isWanted => {
  if (isWanted) {
    forgetEntries()
    // The other windows are logged out, too.
    const logins = loginsLeft(isOwn)
    clear(login => logins.includes(login))
  }
  keepNow()
})

// Nobody has come back for it.
const past = loginsLeft(isPast)
if (past.length) endedLogins().then(hasEnded => clear(login => past.includes(login) && hasEnded(login)))
