import type { KeptDocument } from './documents.server'

export interface FileRow {
  name: string
  /** The document's own address, where that is this file's. */
  address?: string
}

/** The files that may be taken. A document has one address, which can't serve several of them. */
export function fileRows({ fileName, downloadFileName, isActionable }: KeptDocument): FileRow[] {
  if (!downloadFileName || !isActionable) return []
  const names = fileName.split(',').flatMap(name => name.trim() || [])
  return names.map(name => (names.length === 1 ? { name, address: downloadFileName } : { name }))
}
