import type { Readers } from './readers'
import type { Reply } from './replies'
import type { InPart } from './sent'
import type { Asking } from './suite'

/** Names may begin with a capital, and any part may come as a text. */
type Answered<Wanted> = unknown extends Wanted
  ? unknown
  :
      | InPart
      | (Wanted extends (infer Row)[]
          ? Answered<Row>[]
          : Wanted extends object
            ?
                | { [Name in keyof Wanted]: Answered<Wanted[Name]> | string }
                | { [Name in keyof Wanted as Capitalize<Name & string>]: Answered<Wanted[Name]> | string }
            : Wanted)
type Given<Data> = Data | Reply<Data> | Blob | string | null | undefined

/** An answer to the key's question: it has the names that the app reads. */
type AnswerTo<Wanted> = (asking: Asking) => Given<Answered<Wanted>> | Promise<Given<Answered<Wanted>>>

/** What the reader of a request wants, by the request's key. */
type WantedBy<Request> = Request extends (...given: never[]) => Promise<unknown> & { wanted?: infer Wanted }
  ? NonNullable<Wanted>
  : never
/** None where the key is known only when the app runs. */
type KeyOf<Wanted> = Wanted extends unknown
  ? Record<never, never> extends Record<keyof Wanted, unknown>
    ? never
    : keyof Wanted
  : never
type ValueOf<Wanted> = Wanted extends unknown ? Wanted[keyof Wanted] : never
type Every<One> = (One extends unknown ? (one: One) => void : never) extends (one: infer All) => void
  ? All
  : never
/** Where a key has several readers, its answer has what each of them wants. */
type AnswersIn<File> = {
  [Name in keyof File as KeyOf<WantedBy<File[Name]>>]: Every<
    Name extends unknown ? AnswerTo<ValueOf<WantedBy<File[Name]>>> : never
  >
}
type OfEach<Files> = { [Index in keyof Files]: AnswersIn<Files[Index]> }

/** The answers to what the app asks, by its keys. */
export type WantedAnswers = Partial<Every<OfEach<Readers>[number]>>

/** What the answer to a request holds, by its server's names: for what the demo company keeps for longer. */
export type SentFor<Request> = ValueOf<WantedBy<Request>>
