/** A mouse that rests on an icon is told its name, as screen readers are. */
addEventListener('mouseover', ({ target }) => {
  const button = (target as Element).closest<HTMLElement>('.btn-icon')
  if (button?.ariaLabel) button.title = button.ariaLabel
})
