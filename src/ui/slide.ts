// These names are shared with the suite's other parts, and stay also where nobody here calls them.

/** Slides a list's row sideways by so many pixels, negative to the left. The list's style sheet makes it glide. */
export function animateTo(row: HTMLElement, offset: number) {
  row.style.transform = `translateX(${offset}px)`
}

/** Slides a row open, far enough for a button behind it. */
export const animateTo1 = (row: HTMLElement) => animateTo(row, -100)

export const animateClose = (row: HTMLElement, offset = 0) => animateTo(row, offset)

/** How far a row has slid, in pixels. */
export const offsetOf = (row: HTMLElement) => new DOMMatrix(getComputedStyle(row).transform).m41

/** Adds a rule for a class; the later of two wins. The security policy allows no style element. */
export function addCssClass(name: string, declarations: string) {
  const sheet = new CSSStyleSheet()
  sheet.insertRule(`.${CSS.escape(name)} { ${declarations} }`)
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet]
}
