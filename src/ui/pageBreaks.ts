/**
 * Where each page ends. `ends` are the places at which a page may, in rising order, the last being the document's end.
 * What is higher than a page is cut.
 */
export function pageBreaks(ends: number[], pageHeight: number): number[] {
  const breaks: number[] = []
  let top = 0
  while (top < (ends.at(-1) ?? 0)) {
    const bottom = top + pageHeight
    top = ends.findLast(end => end > top && end <= bottom) ?? bottom
    breaks.push(top)
  }
  return breaks
}
