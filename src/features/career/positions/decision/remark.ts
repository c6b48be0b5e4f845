export const transferRemark =
  'Please enter a remark using only letters, numbers, spaces, dots, commas, and hyphens.'

/** What is wrong with the remark on a transfer. Blanks alone pass. */
export function remarkFault(remark: string) {
  if (/[^A-Za-z0-9 .,-]/.test(remark)) return transferRemark
  return remark ? undefined : 'Please enter remarks'
}
