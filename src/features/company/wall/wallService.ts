import type { Reader } from '#server/read'
import { type Asked, microService, orNone, quiet } from '#server/servers'

/** The wall's requests have a group of their own among the keys. */
export const wallService = {
  get: <T>(key: string, query: object | undefined, reader: Reader<T>, asked: Asked = quiet) =>
    microService.get(`socialWall/${key}`, query, reader, asked),

  /** A list that shows its own states, and may be empty. */
  list: <T>(key: string, query: object | undefined, reader: Reader<T[]>) =>
    wallService.get(key, query, reader, orNone),

  post: <T>(key: string, body: object, reader: Reader<T>, asked?: Asked) =>
    microService.post(`socialWall/${key}`, body, reader, asked),
}

/** A form for a request with files; a list goes out as several fields of one name. */
export function formOf(fields: Record<string, string | number | boolean | File | File[]>) {
  const form = new FormData()
  for (const [name, given] of Object.entries(fields))
    for (const value of [given].flat()) form.append(name, value instanceof File ? value : String(value))
  return form
}
