import { pdf } from './pdf'
import type { Answers, Asking, Suite } from './suite'

/** What people have attached, by the name under which it is stored. */
const stored = new WeakMap<Suite, Map<string, File>>()

function storeOf(suite: Suite) {
  const files = stored.get(suite) ?? new Map()
  stored.set(suite, files)
  return files
}

/** Keeps a file for whoever opens it by its name. */
export const keepFile = (suite: Suite, file: File) => storeOf(suite).set(file.name, file)

function keep({ suite, body }: Asking) {
  const file = body.file as File
  if (file.size > 5 * 1024 * 1024) return 'The file is too large'
  keepFile(suite, file)
  return `success||${file.name}||0||/suite/files/stored/${file.name}`
}

/** The files are read by whoever knows the link, as long as it lasts. */
const link = ({ body }: Asking) => ({
  Message: `/suite/files/stored/${String(body.filename).split('/').pop()}?sig=demo`,
})

export const upload: Answers['upload'] = { '': keep }

export const core: Answers['core'] = {
  createSasUrl: link,
  getPics: link,
  downloadAttachment: ({ body }) => ({ Table1: `../../stored/${body.FileName}, 1` }),
}

export const files: Answers['files'] = {
  'stored/*'({ suite, key }) {
    const name = key.split('/').pop()!
    return storeOf(suite).get(name) ?? pdf(name, ['A file that the demo company keeps.'])
  },
}
