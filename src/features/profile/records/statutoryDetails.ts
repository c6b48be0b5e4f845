/*
 * Describes a fixed form as plain data: its table, its flag and four fields, each a code with its
 * label.
 */
import type { FixedKind } from '../aboutMe/second/fixedForm.view'
import { fixedField } from '../form/fields'

export const statutoryDetails: FixedKind = {
  table: 'Table5',
  flag: 'StatutoryDetailsFlag',
  fields: [
    fixedField('PFNumber', 'Provident fund number'),
    fixedField('ESICNumber', 'ESIC number'),
    fixedField('MendicalInsurance', 'Medical insurance number'),
    fixedField('UAN', 'UAN'),
  ],
}
