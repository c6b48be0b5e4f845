/** What is wrong with the remark on a transfer. Blanks alone pass. */
export function remarkFault(remark: string) {
  if (/[^A-Za-z0-9 .,-]/.test(remark))
    return 'Please enter a remark using only letters, numbers, spaces, dots, commas, and hyphens.'
  return remark ? undefined : 'Please enter remarks'
}
