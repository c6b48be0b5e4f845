import { t } from '#base/translate'
import type { Typing } from './typing'

interface Bounds {
  /** Digits before the point. */
  whole?: number
  decimals?: number
  min?: number
  max?: number
}

/** A number, which isn't negative unless `min` is. Letters are refused; limits are for the check. */
export function numeric({ whole = 15, decimals = 2, min = 0, max = Infinity }: Bounds = {}): Typing {
  const shape = new RegExp(`^-?(?=\\.?\\d)\\d{0,${whole}}${decimals ? `(\\.\\d{0,${decimals}})?` : ''}$`)
  const decimalComma = new RegExp(`^[^,]*,\\d{0,${Math.max(decimals, 2)}}$`)
  const isThousands = (text: string) => whole > 3 && /^-?[1-9]\d{0,2},\d{3}$/.test(text)

  /** A comma parts thousands, unless it can only be the decimal one of a phone's keyboard. */
  function read(typed: string) {
    const text = typed.replace(/\/$/, '')
    const isDecimal = decimalComma.test(text) && !isThousands(text)
    const plain = isDecimal ? text.replaceAll('.', '').replace(',', '.') : text.replaceAll(',', '')
    return plain.replace(/^-?\.?$|\.$/, '')
  }

  function fault(text: string) {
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
      return say('Please enter a number from {min}.', 'Please enter a whole number from {min}.')
    return say(
      'Please enter a number with at most {whole} digits and {decimals} decimals.',
      'Please enter a whole number with at most {whole} digits.',
    )
  }

  // "Rs.50/-" comes key by key: its beginnings stand until the sign is whole.
  const rule = (text: string, before: string) => {
    const typed = text.replace(/\s|^₹|^rs\.?(?=\s*\d)|\/-$/gi, '')
    return /^([\d.,/-]*|rs?\.?)$/i.test(typed) ? typed : before
  }
  return Object.assign(rule, { read, fault })
}
