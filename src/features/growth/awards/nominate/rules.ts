import { extensionOf } from '#server/storedFiles'

/** The company, the file's time plus its place, and its extension; the number rises until the name is free. */
export function attachmentName(companyCode: string, file: File, taken: string[]) {
  for (let number = file.lastModified + taken.length; ; number++) {
    const name = `${companyCode}_${number}.${extensionOf(file)}`
    if (!taken.includes(name)) return name
  }
}

/** A search that asks for no text twice. */
export function remembering<T>(find: (text: string) => Promise<T[]>) {
  const answers = new Map<string, T[]>()
  return async (text: string) => {
    if (!answers.has(text)) answers.set(text, await find(text))
    return answers.get(text)!
  }
}
