/*
 * Takes the proofs for a declaration and follows them through their batches. An entry is saved
 * first, can be updated while it is saved, and then moves into a batch; discarding the batch moves
 * its entries back. Whatever is saved or updated passes entryIn, and each change starts with
 * yearToChange, which refuses outside the window. The remaining methods only read: they describe
 * the proof form, list batches and give addresses of files.
 */
import { writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { addressOf, samples } from '#suite/files'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, bare, refuse } from '#suite/suite'
import { regimeOf } from '../regimes'
import { diseases, fieldsAndQuestions, findType, isClosedTo, optionsOf } from './sections'
import { type Batch, entriesOf, statusOf, yearOf, yearToChange } from './years'

/**
 * The entries of the sample year name this file as their proof.
 */
export const files = samples('investment-receipt.pdf')

/** A file that the asker has uploaded, or that one of their entries names. */
const isOwnFile = ({ company, person }: Asking, path: string) =>
  path.includes(`_${company.code}_${person.code}_m_.`.toLowerCase()) ||
  entriesOf(yearOf(company, person)).some(entry => entry.File_Path === path)

/**
 * Section 4, the previous employer's income, is the one that still takes proofs under the new
 * regime.
 */
function checkRegime({ company, person }: Asking, typeId: unknown) {
  if (regimeOf(company, person) === 'New' && findType(typeId)?.section.id !== 4)
    refuse('Proofs are not taken under the new tax regime.')
}

/** The entry that a request holds, without its envelope. */
function entryIn(asking: Asking, ProofEntryId: number) {
  // The fields named here belong to the request, not the proof, and would otherwise be stored with
  // the entry.
  const { EmpCodeNew, SignupId, CountryId, AuthToken, SubNM, ...fields } = asking.body
  const type = findType(fields.InvestmentTypeId)
  if (!type || isClosedTo(type, asking.person)) return refuse('This investment type takes no proof.')
  checkRegime(asking, type.id)
  // A flagged entry may come without a file, like the last saved one of the sample year.
  if (!fields.File_Path && !fields.IsFlagged) refuse('The proof is missing.')
  // Paths that are absent pass; one that is given must be the asker's own.
  if ([fields.File_Path, fields.RentedAddressPath].some(path => path && !isOwnFile(asking, path)))
    refuse('The document is not one of yours.')
  if (fields.LandlordPan && !/^[A-Z]{5}\d{4}[A-Z]$/.test(fields.LandlordPan))
    refuse("The landlord's PAN is not valid.")
  // The last two fields override what was sent: the id becomes the type's own number even if it
  // came as text, and the caller decides the entry's number.
  return { ...fields, InvestmentTypeId: type.id, ProofEntryId }
}

/**
 * Keeps the three fields in the answer, as null, when no landlord was declared.
 */
const noLandlord = { LandlordName: null, LandlordAddress: null, LandlordPan: null }

const tracked = ({ BatchNo, History }: Batch) => ({ BatchNo, History })

export const investment: Answers['investment'] = {
  // Here and in getInvBatchStatus, dv holds the id of a type; in discardProofBatch and
  // getBadgeHistory it holds a batch number.
  getInvestmentConfiguration({ company, person, body }) {
    const type = findType(body.dv)
    if (!type) return inPart({})
    const { landlord, amounts } = yearOf(company, person)
    const fields: string[] = type.fields ?? []
    const has = (name: string) => (fields.includes(name) ? 1 : 0)
    return {
      Configuration: {
        Invest_Type_Code: type.code,
        SectionId: type.section.id,
        PolicyNumber: has('PolicyNumber'),
        PossesionDate: has('PossesionDate'),
        SharePercentage: has('SharePercentage'),
        paymentdate: has('paymentdate'),
      },
      RentLandLordDetails:
        type.payee === 'landlord'
          ? { ...noLandlord, ...landlord, DeclaredAmount: amounts[type.id] ?? null }
          : null,
      OptionsList: optionsOf(type),
      DiseaseList: type.code === 'medspedeis' ? diseases : null,
    }
  },

  getRentInvestmentTypes: ({ company, body }) =>
    body.SubNM === company.code ? fieldsAndQuestions : refuse('The company is not known.'),

  saveProofEntry(asking) {
    const year = yearToChange(asking.company, asking.person)
    // The counter goes up before entryIn checks the request, so a refused proof leaves a gap, but
    // no number is used twice. The sample year stands at 108, so its next entry is 109.
    year.saved.unshift(entryIn(asking, ++year.lastNumber))
    return { Message: 'The proof is saved.' }
  },

  updateProofEntry(asking) {
    const { saved } = yearToChange(asking.company, asking.person)
    // Looks among the saved entries only: one that is in a batch can't be changed until the batch
    // is discarded.
    const at = saved.findIndex(entry => entry.ProofEntryId === asking.body.ProofEntryId)
    if (at < 0) refuse('This entry can no longer be changed.')
    // Replaces the entry whole, in its old place and with its old number. If entryIn refuses, the
    // old entry stays.
    saved[at] = entryIn(asking, asking.body.ProofEntryId)
    return { Message: 'The proof is updated.' }
  },

  submitProofBatch(asking) {
    const { company, person, body } = asking
    const year = yearToChange(company, person)
    // Numbers that match no saved entry are passed over; the request is refused only if none
    // match.
    const Entries = year.saved.filter(entry => body.ProofEntryIds.includes(entry.ProofEntryId))
    if (!Entries.length) refuse('There is nothing to submit.')
    // Checked again because the person may have changed regime since saving. It comes before any
    // change, so a refusal leaves the entries saved.
    for (const entry of Entries) checkRegime(asking, entry.InvestmentTypeId)
    year.saved = year.saved.filter(entry => !Entries.includes(entry))
    // Named after the field that it fills, it hides the global Date in this method.
    const Date = writeDay(todayOf(company), 'DD/MM/YYYY')
    const History = ['Declared', 'Submitted'].map(Status => ({ Status, Date, Remark: null }))
    // Batches share the counter with entries: after entry 109 comes batch "B-110". New ones go to
    // the front, since submittedIn relies on the latest being first.
    year.batches.unshift({ BatchNo: `B-${++year.lastNumber}`, History, Entries })
    return { Message: 'The batch is submitted.' }
  },

  discardProofBatch({ company, person, body }) {
    const year = yearToChange(company, person)
    const batch = year.batches.find(({ BatchNo }) => BatchNo === body.dv)
    // Once a batch has any later step, such as "Received", its entries stay in it.
    if (!batch || !['Declared', 'Submitted'].includes(statusOf(batch)))
      return refuse('This batch can no longer be discarded.')
    year.batches = year.batches.filter(other => other !== batch)
    // The entries keep their numbers, so they can be updated or submitted again under them.
    year.saved.unshift(...batch.Entries)
    return { Message: 'The batch is discarded.' }
  },

  // An unknown type gives null, a known one without batches an empty list. Rejected batches are
  // included.
  getInvBatchStatus: ({ company, person, body }) =>
    findType(body.dv)
      ? yearOf(company, person)
          .batches.filter(({ Entries }) =>
            Entries.some(entry => String(entry.InvestmentTypeId) === String(body.dv)),
          )
          .map(tracked)
      : null,

  getBadgeHistory: ({ company, person, body }) =>
    yearOf(company, person)
      .batches.filter(({ BatchNo }) => BatchNo === body.dv)
      .map(tracked),

  // A file that isn't the asker's gives an empty text instead of a refusal.
  doDownload: asking =>
    bare(isOwnFile(asking, String(asking.body.filepath)) ? addressOf(asking.body.filepath) : ''),
}
