import { t } from '#base/translate'
import { companyCurrency } from './money'
import { allowing, type Typing } from './typing'

interface Bounds {
  /** Digits before the point. */
  whole?: number
  /** A function for those of a currency, which is known once somebody is logged in. */
  decimals?: number | (() => number)
  min?: number
  max?: number
  /** False for what nobody has thousands of, such as litres: "45,123" isn't taken there, as it can be read in two ways. */
  hasThousands?: boolean | (() => boolean)
}

/** A number, which isn't negative unless `min` is. Letters are refused; limits are for the check. */
export function numeric({
  whole = 15,
  decimals: given = 2,
  min = 0,
  max = Infinity,
  hasThousands = true,
}: Bounds = {}): Typing {
  const places = () => (typeof given === 'function' ? given() : given)
  const isThousands = (text: string) => whole > 3 && /^-?[1-9]\d{0,2},\d{3}$/.test(text)
  const isUnclear = (text: string) =>
    isThousands(text) && !(typeof hasThousands === 'function' ? hasThousands() : hasThousands)

  /** A comma parts thousands, unless it can only be the decimal one of a phone's keyboard. */
  function read(typed: string) {
    const text = typed.replace(/\/$/, '')
    if (isUnclear(text)) return text
    const decimalComma = new RegExp(`^[^,]*,\\d{0,${Math.max(places(), 2)}}$`)
    const isDecimal = decimalComma.test(text) && !isThousands(text)
    const plain = isDecimal ? text.replaceAll('.', '').replace(',', '.') : text.replaceAll(',', '')
    return plain.replace(/^-?\.?$|\.$/, '')
  }

  function fault(text: string) {
    // Two cells of a spreadsheet are no number.
    const blank = allowing(/\S/).fault?.(text)
    if (blank) return blank
    if (isUnclear(text))
      return t('“{number}” can be read in two ways. Please enter it without a comma.', { number: text })
    const decimals = places()
    const shape = new RegExp(`^-?(?=\\.?\\d)\\d{0,${whole}}${decimals ? `(\\.\\d{0,${decimals}})?` : ''}$`)
    const isWithin = Number(text) >= min && Number(text) <= max
    if (shape.test(text) && isWithin) return ''
    const say = (number: string, wholeNumber: string) =>
      t(decimals ? number : wholeNumber, { min, max, whole, decimals })
    // 250.755 is from 0 to 9999: its decimals are too many.
    if (max < Infinity && !(isWithin && decimals))
      return say(
        'Please enter a number from {min} to {max}.',
        'Please enter a whole number from {min} to {max}.',
      )
    if (Number(text) < min && !min) return t('Please enter a number that is not negative.')
    if (Number(text) < min)
      return say('Please enter a number of at least {min}.', 'Please enter a whole number of at least {min}.')
    return say(
      'Please enter a number with at most {whole} digits and {decimals} decimals.',
      'Please enter a whole number with at most {whole} digits.',
    )
  }

  // "Rs.50/-" comes key by key: the sign's beginnings stand until a digit follows.
  const rule = (text: string, before: string) => {
    const typed = text.replace(/^\s+|\s*(\/-)?\s*$/g, '')
    const signs = [companyCurrency().sign, '₹', 'rs.', 'rs'].map(sign => sign.toLowerCase())
    const written = typed.toLowerCase()
    if (signs.some(sign => sign.startsWith(written))) return typed
    const figure = typed.slice(signs.find(sign => written.startsWith(sign))?.length ?? 0).trimStart()
    return /^[\d\s.,/-]*$/.test(figure) ? figure : before
  }
  return Object.assign(rule, { read, fault })
}
