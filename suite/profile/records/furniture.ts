/*
 * Answers with a fixed list of furniture for the employees of one company and offers the invoice
 * that one item refers to.
 */
import { digitsOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import type { Answers } from '#suite/suite'
import { isNewcomer } from '../configuration'

/**
 * Used for the document's name, its address and the sample file, so that the three agree.
 */
const invoice = 'Invoice for the sofa.pdf'

export const microService: Answers['microService'] = {
  // Other companies and newcomers get null, not an empty list. The items differ on purpose in
  // form: cost is a number or a string, and the date, vendor and documents may be null, so a
  // reader has to cope with each.
  getFurnitureDetails: ({ company, person }) =>
    company.code !== 'AMBRA' || isNewcomer(person)
      ? null
      : [
          {
            itemName: 'Sofa set',
            assetNumber: `FUR-${digitsOf(person)}-1`,
            purchaseDate: '05/03/2024',
            cost: 48_500.5,
            vendorName: 'Sahyadri Furnishers',
            documents: [{ docName: invoice, docUrl: addressOf(invoice) }],
          },
          {
            itemName: 'Writing desk',
            assetNumber: `FUR-${digitsOf(person)}-2`,
            purchaseDate: null,
            cost: '6000',
            vendorName: null,
            documents: null,
          },
          {
            itemName: 'Dining chairs',
            assetNumber: `FUR-${digitsOf(person)}-3`,
            purchaseDate: '18/11/2022',
            cost: 11_800,
            vendorName: null,
            documents: null,
          },
        ],
}

export const files = samples(invoice)
