export const leastLength = 3

/** An empty text asks for everybody. Blanks count as characters, but are no text by themselves. */
export const isSearchable = (text: string) => !text || (!!text.trim() && text.length >= leastLength)
