import { onceALogin } from './once'

/** Whether a remote picture is there; each address is asked for once in a login. */
export const imageExists = onceALogin(async (url: string) => {
  if (url.includes(';base64') || !/https?:\/\//.test(url)) return false
  return fetch(url, { method: 'HEAD' }).then(
    reply => reply.status !== 404 && reply.status !== 403,
    () => false,
  )
})
