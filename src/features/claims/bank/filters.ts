import { inTurn, type Typing, without } from '#ui/typing'

export const remarksLimit = 300

const cutTo =
  (length: number): Typing =>
  text =>
    text.slice(0, length)

const emptiedIf =
  (shape: RegExp): Typing =>
  text =>
    shape.test(text) ? '' : text

export const validateRemark = without(/[^\w,./\\() -]/)

export const restrictSpecialChars = inTurn(validateRemark, emptiedIf(/^[ ,._/()-]$/))

export const remarkUpTo = (limit: number) => inTurn(restrictSpecialChars, cutTo(limit))

export const testRemarkForSpclChar = remarkUpTo(remarksLimit)

export const billText = inTurn(without(/[^A-Za-z\d ,/-]/), emptiedIf(/^[ ,/-]/))

export const billNumber = inTurn(billText, cutTo(16))

export const plainText = without(/[^A-Za-z\d ]/)

/** So many characters before the point, and two after it. What follows a second point is dropped, or joined on. */
const figures =
  (whole: number, joinsPoints = false): Typing =>
  text => {
    const [units = '', ...decimals] = text.split('.')
    if (!decimals.length) return units.slice(0, whole)
    return `${units}.${(joinsPoints ? decimals.join('') : decimals[0]!).slice(0, 2)}`.slice(0, whole + 3)
  }

const noFirstZero: Typing = (text, before) => (text === '0' && !before ? '' : text)

export const isValidAmount = ({ joinsPoints = false, hasMinus = false } = {}) =>
  inTurn(without(hasMinus ? /[^\d.-]/ : /[^\d.]/), figures(7, joinsPoints), noFirstZero)

/** For a medical sanction's figures, which may be 0. */
export const advanceTakenFieldValidation = inTurn(without(/[^\d.]/), figures(7, true))

/** No cost is below 1. */
export const CostFieldValidation = inTurn(without(/[^\d.]/), emptiedIf(/^0/), figures(6))

/** For the other amount and the excess amount. */
export const minValueAllowed = inTurn(without(/[^\d.-]/), figures(6), cutTo(6), text =>
  Number(text) > 0 ? text : '',
)
