/**
 * What a tap has unfolded comes wholly into sight, where there is room for it: its buttons stand clear of the bars. Who
 * unfolds it only later, with an answer, calls this then.
 */
export function showUnfolded(tapped: Element | null) {
  const control = tapped?.closest('summary, button[aria-expanded]')
  const part = control?.closest('details, article, .list-group-item')
  if (!part) return
  // By then it has been drawn.
  requestAnimationFrame(() => {
    const isOpen = part.matches('details[open]') || control!.ariaExpanded === 'true'
    if (isOpen && part.clientHeight < innerHeight * 0.7) part.scrollIntoView({ block: 'nearest' })
  })
}

// Some rows keep the tap for themselves.
addEventListener('click', ({ target }) => showUnfolded(target as Element), true)
