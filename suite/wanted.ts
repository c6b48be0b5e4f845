import type { Readers } from './readers'
import type { Reply } from './replies'
import type { InPart } from './sent'
import type { Asking } from './suite'

/** What the reader of a request wants, by the request's key. */
type WantedBy<Request> = Request extends (...given: never[]) => { wanted?: infer Wanted }
  ? NonNullable<Wanted>
  : never
type WantedIn<File> = { [Name in keyof File]: WantedBy<File[Name]> }[keyof File]
type OfEach<Files> = { [Index in keyof Files]: WantedIn<Files[Index]> }
type All = OfEach<Readers>[number]

/** Some keys are known only when the app runs. */
type KeyOf<One> = One extends unknown ? (string extends keyof One ? never : keyof One) : never
type WantedOf<Key extends PropertyKey, One> = One extends { [Name in Key]: infer Wanted } ? Wanted : never

/** Names may begin with a capital, and any part may come as a text. */
type Answered<Wanted> = unknown extends Wanted
  ? unknown
  : Wanted extends (infer Row)[]
    ? Answered<Row>[]
    : Wanted extends object
      ?
          | { [Name in keyof Wanted]: Answered<Wanted[Name]> | string }
          | { [Name in keyof Wanted as Capitalize<Name & string>]: Answered<Wanted[Name]> | string }
          | InPart
      : Wanted
type Given<Data> = Data | Reply<Data> | Blob | string | null | undefined

/** The answers to what the app asks: each has the names that the app reads. */
export type WantedAnswers = {
  [Key in KeyOf<All>]?: (
    asking: Asking,
  ) => Given<Answered<WantedOf<Key, All>> | InPart> | Promise<Given<Answered<WantedOf<Key, All>> | InPart>>
}
