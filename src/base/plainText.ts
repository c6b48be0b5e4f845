/** Phones type curly apostrophes and quotes by themselves; rules know the straight ones. */
export const straightQuotes = (text: string) => text.replace(/[‘’]/g, "'").replace(/[“”]/g, '"')

/** They also make a long dash of two short ones, and copy a number with unseen signs for its direction around it. */
export const plainSigns = (text: string) =>
  straightQuotes(text)
    .replace(/[–—]/g, '-')
    .replace(/\p{Bidi_C}/gu, '')

const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code))

/** ٣٫٥ and ३.५ are 3.5. The digits of each script stand in a row, from its 0 to its 9. */
export const plainDigits = (text: string) =>
  text
    .replace(/(?!\d)\p{Nd}/gu, digit => {
      const code = digit.codePointAt(0)!
      let before = 0
      while (isDigit(code - before - 1)) before++
      return String(before % 10)
    })
    .replaceAll('٫', '.')
    .replaceAll('٬', ',')

/** Letters whose accent is a part of them. */
const strokes: Record<string, string> = { ł: 'l', ø: 'o', đ: 'd', ı: 'i' }

/** A text as searches compare it: capitals, accents and the shape of quotes don't count. */
export const asSearched = (text: string) =>
  straightQuotes(text)
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[łøđı]/g, letter => strokes[letter]!)

const finding = (prepare: (text: string) => string) => (typed: string) => {
  const words = typed.trim().split(/\s+/).map(prepare)
  return (text: string) => {
    const searched = prepare(text)
    return words.every(word => searched.includes(word))
  }
}

/** Finds the texts that hold every word of what somebody has typed. */
export const holding = finding(asSearched)

/** The same for words that nobody sees: only their beginnings are found. */
export const holdingUnseen = finding(text => asSearched(text).replace(/\p{L}[\p{L}\p{M}]*/gu, ' $&'))
