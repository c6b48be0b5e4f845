/*
 * Builds the filters for typed text from small steps, which take the text, and where needed the
 * text before it, and give back what may stay.
 */
import { numeric } from '#ui/numeric'
import { allowing, atMost, inTurn, type Typing, without } from '#ui/typing'
import { decimals as ofClaims } from '../core/money'

export const remarksLimit = 300

const emptiedIf =
  (shape: RegExp): Typing =>
  text =>
    shape.test(text) ? '' : text

export const validateRemark = without(/[^\w,./\\() -]/)

/**
 * The pattern spans the whole text: a lone "-" is emptied, while "- a" stays.
 */
export const restrictSpecialChars = inTurn(validateRemark, emptiedIf(/^[ ,._/()-]$/))

export const remarkUpTo = (limit: number) => inTurn(restrictSpecialChars, atMost(limit))

export const testRemarkForSpclChar = remarkUpTo(remarksLimit)

/**
 * Here only the start is tested, so "/12" is emptied whole and "12/3" stays.
 */
export const billText = inTurn(allowing(/[A-Za-z\d ,/-]/), emptiedIf(/^[ ,/-]/))

export const billNumber = inTurn(billText, atMost(16))

export const plainText = allowing(/[A-Za-z\d ]/)

/**
 * A "0" typed into an empty field is dropped, but one left over from "05" stays.
 */
const noFirstZero: Typing = (text, before) => (text === '0' && !before ? '' : text)

export const isValidAmount = ({ hasMinus = false, decimals = ofClaims } = {}) =>
  inTurn(numeric({ whole: 7, decimals, min: hasMinus ? -Infinity : 0 }), noFirstZero)

/** For a medical sanction's figures, which may be 0. */
export const advanceTakenFieldValidation = numeric({ whole: 7, decimals: ofClaims })

/** No cost is below 1. */
export const CostFieldValidation = inTurn(numeric({ whole: 6, decimals: ofClaims, min: 1 }), noFirstZero)

/** For the other amount and the excess amount. */
export const minValueAllowed = inTurn(numeric({ whole: 6, decimals: ofClaims }), noFirstZero)
