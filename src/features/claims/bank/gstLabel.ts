/*
 * Shows as a badge whether a GSTIN is registered.
 */
import { badge } from '#ui/badge'

export const gstLabel = (isVerified: boolean) =>
  isVerified ? badge('success', 'GSTIN Registered') : badge('danger', 'GSTIN not Registered')
