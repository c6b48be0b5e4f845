/*
 * Reads the policy code and the numbered status in replies.
 */
import { number, type Reader, text } from '#server/read'

export const policyCode: Reader<string> = value => text(value).trim().toLowerCase()

/** By the servers' numbers. */
const statuses = ['draft', 'confirmed', 'approved', 'rejected'] as const
export type PolicyStatus = (typeof statuses)[number]

/**
 * Counts from 0: 2 gives 'approved'; a missing number becomes -1, which gives undefined.
 */
export const status: Reader<PolicyStatus | undefined> = value => statuses[number(value) ?? -1]
