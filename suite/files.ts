import { pdf } from './pdf'
import { HttpError } from './replies'
import type { Answer, Answers, Asking, Suite } from './suite'

/** What people have attached, by the name under which it is stored. */
const stored = new WeakMap<Suite, Map<string, File>>()

function storeOf(suite: Suite) {
  if (!stored.has(suite)) stored.set(suite, new Map())
  return stored.get(suite)!
}

/** Keeps a file, and gives the name under which it is stored: never the one that it came with. */
export function keepFile(suite: Suite, file: File) {
  const store = storeOf(suite)
  const name = `${store.size + 1}_${file.name.toLowerCase().replace(/[^\p{L}\p{M}\p{N}_.#%-]+/gu, '_')}`
  store.set(name, file)
  return name
}

/** Where a stored file or a sample is read. */
export const addressOf = (name: string) => `/suite/files/stored/${encodeURIComponent(name)}`

/** The stored PDFs that a feature's sample records name: `export const files = samples('Ticket.pdf')`. */
export const samples = (...names: string[]): Record<string, Answer> =>
  Object.fromEntries(
    names.map(name => [
      `stored/${name}`,
      ({ company }: Asking) => pdf(name.replace(/\.pdf$/, ''), [company.name]),
    ]),
  )

function keep({ suite, body }: Asking) {
  const file = body.file ?? body.FileObject
  if (!(file instanceof File)) return 'failed'
  if (file.size > 5 * 1024 * 1024 && !file.type.startsWith('video/')) return 'The file is too large'
  const name = keepFile(suite, file)
  return `Success||${name}||0||${addressOf(name)}`
}

/** The files are read by whoever knows the link, as long as it lasts. */
const link = ({ body }: Asking) => ({
  Message: `${addressOf(String(body.filename).split('/').pop()!)}?sig=demo`,
})

/** This link names the company's own folder. */
const companyLink = (asking: Asking) => ({
  Message: link(asking).Message.replace('/stored/', `/stored/${asking.company.code.toLowerCase()}/`),
})

export const upload: Answers['upload'] = { '': keep }

export const core: Answers['core'] = {
  createSasUrl: link,
  getPics: companyLink,
  downloadAttachment: ({ body }) => ({ Table1: `../../stored/${body.FileName}, 1` }),
}

export const files: Answers['files'] = {
  /** Finds a file in whatever folder it is looked for, and in any case. */
  'stored/*'(asking) {
    const { suite, company, key } = asking
    const name = key.split('/').pop()!
    const file = storeOf(suite).get(name.toLowerCase())
    if (file) return file
    const plain = `stored/${name}`
    if (key === plain) throw new HttpError(404, 'No file is stored under this name')
    return company.features.find('files', plain)!.answer({ ...asking, key: plain })
  },
}
