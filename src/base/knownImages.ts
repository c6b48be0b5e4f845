const images = new Map<string, Promise<boolean>>()

/** Whether a remote picture is there; each address is asked for once in a login. */
export function imageExists(url?: string | null): Promise<boolean> {
  if (!url || url.includes(';base64') || !/https?:\/\//.test(url)) return Promise.resolve(false)
  const known = images.get(url)
  if (known) return known
  const asked = fetch(url, { method: 'HEAD' }).then(
    reply => reply.status !== 404 && reply.status !== 403,
    () => false,
  )
  images.set(url, asked)
  return asked
}

export function forgetImages() {
  images.clear()
}
