declare const partly: unique symbol
/** Tells the compiler that an answer leaves names out as its server does. */
export interface InPart {
  [partly]: true
}

/** For an answer, or a part of one, that leaves names out or has other ones as its server does. */
export const inPart = <T extends object>(answer: T) => answer as T & InPart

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
