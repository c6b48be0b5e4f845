/*
 * Sends the requests about investment proofs and reads their replies into typed records: the
 * configuration and questions of a type, saved entries, batches with their history, and documents.
 * Plain questions go through askInvestments and changes through sendInvestmentChange. Saving an
 * entry, submitting and discarding also pass a function that reads the declaration again, by which
 * the outcome of the change can be told. A document is uploaded on its own, and the path it gets
 * is what an entry carries.
 */
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { user } from '#base/user'
import {
  count,
  id,
  isRecord,
  isSameId,
  list,
  map,
  named,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import type { Asked } from '#server/servers'
import { addsTo, goneFrom, quiet, seenBy } from '#server/servers'
import { extensionOf, uploadImgPdfFile } from '#server/storedFiles'
import { getInvestmentDeclarationData } from '../investments.server'
import { type Batch, landlordFields, option, type ProofEntry, proofEntry, storedDay } from '../records'
import { amountText, askInvestments, sendInvestmentChange } from '../service'

/** Nothing in place of a reply that holds nothing. */
const filled =
  <T, Wanted>(reader: Reader<T, Wanted>): Reader<T | undefined, Wanted> =>
  reply =>
    (isRecord(reply) || Array.isArray(reply)) && Object.keys(reply).length ? reader(reply) : undefined

/**
 * The payment date counts as wanted unless its text is 0 or false in any case, so an empty text
 * gives true as well.
 */
export const configuration = record({
  Configuration: record({
    Invest_Type_Code: text,
    SectionId: count,
    PolicyNumber: yes,
    PossesionDate: yes,
    SharePercentage: yes,
    paymentdate: map(text, value => !/^(0|false)$/i.test(value)),
  }),
  RentLandLordDetails: record({ ...landlordFields, DeclaredAmount: amountText }),
  OptionsList: rowsWith('OptionNo', option),
  DiseaseList: rowsWith('ID', record({ ID: text, sentId: named('ID', id), DiseaseName: text })),
})
export type ProofConfiguration = Read<typeof configuration>

/**
 * An empty reply becomes undefined instead of a record of blanks, so loadShape can tell the user
 * and stop.
 */
export const getInvestmentConfiguration = (dv: unknown) =>
  askInvestments('getInvestmentConfiguration', { dv }, filled(configuration))

/**
 * The word radio may stand anywhere in the text, but date has to be all of it: "Radio Button"
 * gives radio, "DATE" gives date, and "Date range" falls to amount.
 */
function kindOfQuestion(kind: string) {
  if (/radio/i.test(kind)) return 'radio'
  return /^date$/i.test(kind) ? 'date' : 'amount'
}

/** A question of eligibility ("radio", "date"), or an amount of the previous employer ("amount"). */
export const question = record({
  InvestmentTypeId: text,
  DQ_ID: text,
  sentId: named('DQ_ID', id),
  QuestionType: map(text, kindOfQuestion),
  Question: text,
  PopUpMsg: text,
})
export type ProofQuestion = Read<typeof question>

const askForQuestions = <T, Wanted>(reader: Reader<T, Wanted>, asked?: Asked) =>
  askInvestments('getRentInvestmentTypes', { SubNM: getCompanyCode(), apiflag: '1' }, reader, asked)

/**
 * An empty list becomes undefined here, while getAllQuestions reads the same reply as a list and
 * leaves it empty.
 */
export const getRentInvestmentTypes = () => askForQuestions(filled(list(question)))

/** Each stored document has a name of its own, but not every proof has one. */
const traceOf = ({ InvestmentTypeId, File_Path, entered: { DeclaredAmount } }: ProofEntry) => ({
  InvestmentTypeId,
  File_Path,
  DeclaredAmount,
})

/**
 * A new entry has no id yet, so it is recognized by its type, document and amount. The fields pass
 * through the same reader as the stored entries, so both traces are built alike and can be
 * compared.
 */
export const saveProofEntry = (fields: object) =>
  sendInvestmentChange(
    'saveProofEntry',
    fields,
    addsTo(
      async () => (await getInvestmentDeclarationData(quiet)).savedProofEntry.map(traceOf),
      traceOf(proofEntry(fields)),
    ),
  )

/**
 * The id comes after the spread, so it wins over a ProofEntryId that the fields may bring along.
 */
export const updateProofEntry = ({ sentId }: ProofEntry, fields: object) =>
  sendInvestmentChange('updateProofEntry', { ...fields, ProofEntryId: sentId })

export const submitBatch = (entries: ProofEntry[]) =>
  sendInvestmentChange(
    'submitProofBatch',
    { ProofEntryIds: entries.map(entry => entry.sentId) },
    seenBy(async () => {
      // One of these entries still among the saved ones is enough for false. Only when none is
      // left does the answer rest on the collection data, since a declaration that holds nothing
      // would lack them too.
      const { savedProofEntry, collectionData } = await getInvestmentDeclarationData(quiet)
      const isSaved = savedProofEntry.some(({ sentId }) =>
        entries.some(entry => isSameId(entry.sentId, sentId)),
      )
      return isSaved ? false : goneFrom(collectionData)
    }),
  )

export const discardBatch = ({ BatchNo, Status }: Batch) =>
  sendInvestmentChange(
    'discardProofBatch',
    { dv: BatchNo },
    seenBy(async () => {
      const { Batches, collectionData } = await getInvestmentDeclarationData(quiet)
      const batch = Batches.find(other => other.BatchNo === BatchNo)
      // A missing batch is judged by the collection data. One with its old status gives false, and
      // one whose status has changed gives undefined, as that shows neither a discard nor its
      // failure.
      if (!batch) return goneFrom(collectionData)
      return batch.Status === Status ? false : undefined
    }),
  )

/** The questions of all types, for screens that only read them. */
export const getAllQuestions = onceALogin(() => askForQuestions(list(question), quiet))

/** What the previous employer's amounts are called, in their order. */
export const getEmployerAmounts = async () =>
  (await getAllQuestions()).filter(({ QuestionType }) => QuestionType === 'amount')

const tracking = list(
  record({ BatchNo: text, History: list(record({ Status: text, Date: storedDay, Remark: text })) }),
)
export type Tracking = Read<typeof tracking>

/**
 * An empty reply gives undefined here, whereas getBadgeHistory passes every reply to the reader.
 */
export const getInvBatchStatus = (dv: unknown) =>
  askInvestments('getInvBatchStatus', { dv }, reply => (reply ? tracking(reply) : undefined))

export const getBadgeHistory = (dv: string) => askInvestments('getBadgeHistory', { dv }, tracking)

/** The address of a stored document. */
export const doDownload = (filepath: string) => askInvestments('doDownload', { filepath }, text)

/** Gives the path under which the proof is stored. */
export async function uploadProof(file: File, FinYear: string) {
  // The requested name holds only the company, the employee and the extension, so it is the same
  // for two files of one kind. The name that comes back is the one to use.
  const { name } = await uploadImgPdfFile(file, {
    base: '_inv_upload_image',
    folder: `Image/${FinYear}`,
    name: `${getCompanyCode()}_${getEmployeeCode()}_M_.${extensionOf(file)}`,
    query: { IsOriginalFileName: 'True', TokenValue: getCompanyCode(), AuthToken: user?.authToken },
    fallback: 'Error in attaching document',
  })
  return name.toLowerCase()
}
