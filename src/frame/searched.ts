/** After a search a phone puts its keyboard away; elsewhere the next text takes the place of this one. */
export function endSearch(box: HTMLInputElement) {
  if (matchMedia('(pointer: fine)').matches) box.select()
  else box.blur()
}
