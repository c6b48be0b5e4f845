/*
 * Puts together the questions for an identity document, both for the cards that are read and for
 * the popup that is filled in. Two rules look at the current answers: one fits the number and the
 * expiry to the chosen type, the other warns of a document already on record.
 */
import { t } from '#base/translate'
import type { ProfileRule, Questions } from '../../form/answers'
import { type FieldConfig, isSame, type ProfileStoredRecord } from '../../form/fields'
import { dropDownMaster } from '../../form/masters'
import type { FormKind } from '../../form/profileForm'
import { wording } from '../wording'
import type { NumberRule } from './identity.server'
import { hasChosen, onlyIf } from './memberRules'

/**
 * Matches on the beginning and ignores case, so `IdentityType` and `identitytypeid` both count;
 * the first such field in the configuration is used.
 */
const isIdentityTypeField = ({ fieldCode }: FieldConfig) => /^identitytype/i.test(fieldCode)

/** The identity type decides what its number looks like, and whether it expires. */
const byType =
  (numberRules: NumberRule[]): ProfileRule =>
  answers => {
    const type = answers.fields.find(isIdentityTypeField)?.fieldCode ?? ''
    const code = answers.entry(type)?.code
    // Without a chosen code no number rule is looked up, so the number has no validation yet. The
    // expiry hangs on either of two signs: a value of '1', or a choice whose code is "Passport".
    return {
      Number: { validation: numberRules.find(rule => code && isSame(rule.code, code))?.fieldValidation },
      DateOfExpiry: onlyIf(answers.value(type) === '1' || hasChosen(answers, type, 'code', 'Passport')),
    }
  }

const memberField = 'FamilyID'

/** A newer document takes the place of the one on record, which is easily forgotten. */
const sameDocument =
  (records: ProfileStoredRecord[]): ProfileRule =>
  answers => {
    const type = answers.fields.find(isIdentityTypeField)?.fieldCode ?? ''
    const holds = (record: ProfileStoredRecord, field: string) => {
      // A record may hold the choice as its id, its description or its code, so all three are
      // compared. Stored values are keyed in lower case: `FamilyID` is found under `familyid`. An
      // empty stored value matches nothing.
      const { id = '', description = '', code = '' } = answers.entry(field) ?? {}
      const stored = record.values[field.toLowerCase()]
      return !!stored && [id, description, code].some(one => isSame(one, stored))
    }
    // Member and type must both match in the same record: a passport on record for one member
    // raises no note for another member's passport, nor for that member's other documents.
    const known = answers.isNew && records.find(record => holds(record, memberField) && holds(record, type))
    if (!known) return {}
    const [name, document] = [answers.text(memberField), `${answers.text(type)} ${known.values.number ?? ''}`]
    const note = t('{name} has one here already: {document}. To replace it, close this and edit that one.', {
      name,
      document: document.trim(),
    })
    return { [type]: { note } }
  }

const members = dropDownMaster('GetFamilyID', { namesEmployee: true })

/** A family member's identity document, to read or to fill in. */
export const identityForm = (
  fields: FieldConfig[],
  numberRules: NumberRule[],
  records: ProfileStoredRecord[],
): Questions & FormKind => ({
  fields,
  isProof: true,
  rules: [byType(numberRules), sameDocument(records)],
  wording,
  storesIds: true,
  namesEmployee: true,
  // Just the member field is given its list here; for the others undefined is returned.
  masterOf: ({ fieldCode }) => (isSame(fieldCode, memberField) ? members : undefined),
  declaration: () =>
    'I have obtained consent from the respective family member for sharing the identity details.',
})
