/*
 * Declares the two medical claim types and gives both the same notes and the same reader for their
 * saves, since the medical form doesn't post the standard one.
 */
import type { Answers } from '#suite/suite'
import type { SubType } from '../catalogue'
import { type BankType, bankTypes } from './bankType'
import { readSave } from './medicalClaims'

export const medicalIds = { officers: 141, clerical: 142 }

const hospital = 'NameOfHospital* AddressOfHospital* WhetherHospitalIsEmpanelled* FromDate* ToDate*'

/**
 * These ids are tied to rules elsewhere: 100 brings in the circles and their limit, and 14101 is
 * the only sub-type with the expense for room and surgery. Changing one here means changing it
 * there.
 */
const subTypes: SubType[] = [
  { id: 99, name: 'Dental treatment', fields: 'FilePath' },
  { id: 100, name: 'Health check-up', fields: 'FilePath*' },
  { id: 14_101, name: 'Hospitalisation', fields: `${hospital} FilePath*` },
]

/**
 * Offered to officers only; the clerical type takes the shared list without it.
 */
const childTherapy: SubType = {
  id: 14_102,
  name: 'Therapy for a child',
  fields: 'FilePath*',
  hasFuelConversion: true,
}

const notes = 'Enter one voucher for each bill, and keep the prescription with the bills.'

const types: BankType[] = [
  {
    id: medicalIds.officers,
    code: 'MedicalReimbursement',
    name: 'Medical Reimbursement',
    category: 2,
    eligibility: 200_000,
    lastYear: 150_000,
    subTypes: [...subTypes, childTherapy],
  },
  {
    id: medicalIds.clerical,
    code: 'MedicalReimbursementClerical',
    name: 'Clerical Medical Reimbursement',
    category: 2,
    eligibility: 100_000,
    lastYear: 80_000,
    subTypes,
  },
]

export const claimTypes: Answers['claimTypes'] = company =>
  bankTypes(
    company,
    types.map(type => ({ ...type, notes, readSave })),
  )
