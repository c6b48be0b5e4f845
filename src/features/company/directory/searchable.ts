/** A blood group is short. */
export const leastLengthOf = (text: string) => (/^(a|b|ab|o)[+-]$/i.test(text) ? 2 : 3)

/** An empty text asks for everybody. Blanks count as characters, but are no text by themselves. */
export const isSearchable = (text: string) => !text || (!!text.trim() && text.length >= leastLengthOf(text))
