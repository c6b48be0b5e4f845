import type { Reader } from '#server/read'
import { type Asked, microService, orNone, quiet } from '#server/servers'

/** The wall's requests have a group of their own among the keys. */
export const wallService = {
  get: <Key extends string, T, Wanted>(
    key: Key,
    query: object | undefined,
    reader: Reader<T, Wanted>,
    asked: Asked = quiet,
  ) => microService.get(`socialWall/${key}`, query, reader, asked),

  /** A list that shows its own states, and may be empty. */
  list: <Key extends string, T, Wanted>(key: Key, query: object | undefined, reader: Reader<T[], Wanted>) =>
    wallService.get(key, query, reader, orNone),

  post: <Key extends string, T, Wanted>(key: Key, body: object, reader: Reader<T, Wanted>, asked?: Asked) =>
    microService.post(`socialWall/${key}`, body, reader, asked),
}
