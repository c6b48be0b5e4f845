/*
 * Fetches a session cookie from the learning server and stores it on the device for that server's
 * address.
 */
import { setCookie } from '#device/cookies'
import { apisController } from '#server/addresses'
import { list, text } from '#server/read'
import { quiet } from '#server/servers'
import { getLmsServerUrls, learningServerRequest } from '../learning.server'

/** Signs the learner in at the learning server's own pages. */
export async function getCookie() {
  const [cookie = ''] = await learningServerRequest('get_cookie', {}, list(text), quiet)
  // `LearningSession=abc; path=/` gives the name `LearningSession` and the value `abc`. An empty
  // list gives an empty name, and no cookie is set.
  const [name, value] = cookie.split(/[=;]/)
  const { common_url } = await getLmsServerUrls()
  if (name && value) await setCookie(apisController.address('_lms', common_url), name, value)
}
