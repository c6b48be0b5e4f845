import type { Money } from '#ui/money'

type Plain = string | number | boolean | null | undefined

/** What the app reads as a `T`, as a server sends it: the same names, but any of them missing, null or of another type. */
export type Untidy<T> = [T] extends [Plain | Money]
  ? Plain
  : T extends (infer Entry)[]
    ? Untidy<Entry>[]
    : { [Name in keyof T]?: Untidy<NonNullable<T[Name]>> | null }

/** 05/03/2024, as the core web service writes a day. */
export const dayFirst = (time: number) => new Date(time).toLocaleDateString('en-GB')
