import type { Money } from '#ui/money'

type Value = string | number | boolean

/** A reply that the app reads as `T`: it has every name, but the value may be null or of another type. */
export type Sent<T> = T extends (infer Entry)[]
  ? Sent<Entry>[]
  : T extends Value | Money
    ? Value
    : T extends object
      ? { [Name in keyof T]-?: Sent<T[Name]> | null | undefined }
      : T

declare const partly: unique symbol
/** Tells the compiler that an answer leaves names out as its server does. */
export interface InPart {
  [partly]: true
}

/** For an answer, or a part of one, that leaves names out or has other ones as its server does. */
export const inPart = <T extends object>(answer: T) => answer as T & InPart

/** What `Sent` is, where a server leaves names out. */
export type SentInPart<T> = T extends (infer Entry)[]
  ? SentInPart<Entry>[]
  : T extends Value | Money
    ? Value
    : T extends object
      ? { [Name in keyof T]?: SentInPart<T[Name]> | null }
      : T

/** 2024-03-05T09:30:00, on the company's own clock. */
export const localTime = (time: number) =>
  new Date(time).toLocaleString('sv-SE', { timeZone: 'Asia/Kolkata' }).replace(' ', 'T')

/** 05/03/2024, as the core web service writes a day. */
export const dayFirst = (time: number) => new Date(time).toLocaleDateString('en-GB')

/** One page of a list, counted from 1. */
export const pageAt = <T>(rows: T[], index: unknown, size: unknown) =>
  rows.slice((Number(index) - 1) * Number(size), Number(index) * Number(size))

/** 2026-12-26 as 26/12/2026. */
export const slashed = (date: string) => date.split('-').reverse().join('/')

export const atMidnight = (day: string | null) => day && `${day}T00:00:00`
