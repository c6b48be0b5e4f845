/** The script that starts the app has another name in each version. */
const startOf = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')

/** A hotel's sign-in page, which answers in the web server's place, has scripts of its own. */
const isOurs = ({ title }: Document) => !!title && document.title.endsWith(title)

/** Whether a reload would bring another version of the app than the one in this window. False where nobody answers. */
export async function isOutdated() {
  try {
    const reply = await fetch(location.href, { cache: 'no-cache', signal: AbortSignal.timeout(5000) })
    const page = new DOMParser().parseFromString(await reply.text(), 'text/html')
    const served = isOurs(page) && startOf(page)
    return !!served && served !== startOf(document)
  } catch {
    return false
  }
}
