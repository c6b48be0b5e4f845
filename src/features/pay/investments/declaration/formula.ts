import Big from 'big.js'
import type { InvestmentType } from '../records'

/** The value of numbers, + - * / and parentheses: 0 after a division by zero, none for any other text. */
export function evaluate(expression: string): Big | undefined {
  const tokens = expression.match(/\d+\.?\d*|\.\d+|\S/g) ?? []
  let at = 0
  let isArithmetic = true
  let hasValue = true

  const take = (...signs: string[]) => (signs.includes(tokens[at] ?? '') ? tokens[at++] : undefined)

  function factor(): Big {
    if (take('-')) return factor().neg()
    if (take('+')) return factor()
    if (take('(')) {
      const inner = terms()
      if (!take(')')) isArithmetic = false
      return inner
    }
    if (/\d/.test(tokens[at] ?? '')) return new Big(tokens[at++]!)
    isArithmetic = false
    return new Big(0)
  }

  function factors() {
    let value = factor()
    for (let sign = take('*', '/'); sign; sign = take('*', '/')) {
      const other = factor()
      if (sign === '*') value = value.times(other)
      else if (other.eq(0)) hasValue = false
      else value = value.div(other)
    }
    return value
  }

  function terms() {
    let value = factors()
    for (let sign = take('+', '-'); sign; sign = take('+', '-'))
      value = sign === '+' ? value.plus(factors()) : value.minus(factors())
    return value
  }

  const value = terms()
  if (!isArithmetic || at < tokens.length) return undefined
  return hasValue ? value : new Big(0)
}

/** The first rounding keeps 10 / 3 * 3 from becoming 9. */
const truncated = (value: Big) => value.round(12).round(0, Big.roundDown).toFixed()

type Computable = Pick<InvestmentType, 'InvestmentTypeId' | 'FieldType' | 'Formula'>

export const isComputed = ({ FieldType }: Computable) => FieldType === 'F'

/**
 * The values of a section's types, by position, with its formula fields computed one after the other.
 * A formula reads like `{44}|-|{45}`; one that is no arithmetic ends the pass.
 */
export function withFormulas(types: Computable[], given: string[]): string[] {
  const values = types.map((_, index) => given[index] ?? '')
  const resolved = (token: string) => {
    if (!token.includes('{')) return token
    const id = token.replace(/[{}\s]/g, '')
    return `(${values[types.findIndex(type => type.InvestmentTypeId === id)] || 0})`
  }
  for (const [index, type] of types.entries()) {
    if (!isComputed(type) || !type.Formula) continue
    const value = evaluate(type.Formula.split('|').map(resolved).join(''))
    if (!value) break
    values[index] = truncated(value)
  }
  return values
}
