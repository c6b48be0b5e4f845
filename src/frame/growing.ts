/** Makes a box as high as its text where the browser doesn't do so by itself, as Safari before 26.2. */
export function grow(box: HTMLTextAreaElement) {
  if (getComputedStyle(box).getPropertyValue('field-sizing') === 'content') return
  const { clientHeight, offsetHeight, scrollHeight, style } = box
  if (!box.value) style.height = ''
  else if (scrollHeight > clientHeight) style.height = `${scrollHeight + offsetHeight - clientHeight}px`
}
