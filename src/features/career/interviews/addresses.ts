/** A server's address for a frame or a window; nothing where it is no web page's, as a script would be. */
export function pageAddress(given: string) {
  const address = given.trim()
  return /^(https?:\/)?\//i.test(address) ? address : undefined
}

/** Where the interviewer joins the call; there is none that the candidate can't join. The camera needs https. */
export const callAddress = ({ guestURL, hostURL }: { guestURL: string; hostURL: string }) =>
  guestURL.trim() ? pageAddress(hostURL)?.replace(/^http:/i, 'https:') : undefined
