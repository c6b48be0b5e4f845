import { apisController } from '#server/addresses'
import { RequestError } from '#server/errors'
import { type Asked, coreService, microService, otherService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { onceALogin } from '#session/once'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'

declare global {
  interface User {
    /** The learning server's own token. */
    lmsUserToken?: string
  }
  interface LearningState {
    /** The same token. */
    userToken?: string
    /** The learner's id at the learning server. */
    userId?: string
  }
}

/** Where the company's learning server is, and the learner's account there. */
export interface LearningServer {
  token_url: string
  /** Takes the calls of functions. */
  common_url: string
  /** Takes those of trainers, and the device's registration. */
  common_trainer_url: string
  courses_url: string
  userName: string
  password: string
  userId: string
  isCtna?: boolean
}

/** Asked once in a login. */
export const getLmsServerUrls = onceALogin(
  async () => (await microService.get<LearningServer>('getLmsServerUrls', undefined, { quiet: true })).data,
)

const learningServer = otherService('_lms')

const form = (fields: Record<string, string | number>) => {
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, String(value))
  return body
}

let renewal: Promise<string> | undefined

async function fetchToken(asked?: Asked) {
  const { token_url, userName: username, password } = await getLmsServerUrls()
  const body = form({ username, password, service: 'moodle_mobile_app' })
  const { token } = await learningServer<{ token?: string }>(token_url, { body }, asked)
  if (!token) throw new RequestError('')
  sessionVars.lms = { ...sessionVars.lms, userToken: token }
  user!.lmsUserToken = token
  return token
}

/** Signs the learner in at the learning server; one request serves all who wait. */
export function generateLMSToken(asked?: Asked) {
  renewal ??= fetchToken(asked).finally(() => {
    renewal = undefined
  })
  return renewal
}

/** What the learning server answers in place of data. */
interface Refused {
  errorcode?: string
}

/** Calls a function of the learning server for the learner; a token that no longer holds is renewed once. */
export async function learningServerRequest<T>(
  name: string,
  fields: Record<string, string | number> = {},
  asked?: Asked,
): Promise<T> {
  const address = (await getLmsServerUrls()).common_url
  const send = (wsToken: string) =>
    learningServer<T & Refused>(
      address,
      { body: form({ wsfunction: apisController.path(name), wsToken, ...fields }) },
      asked,
    )
  const reply = await send(user?.lmsUserToken ?? (await generateLMSToken(asked)))
  return reply?.errorcode === 'invalidtoken' ? send(await generateLMSToken(asked)) : reply
}

/** Tells the learning server to which phone the learner's notices go. */
export async function registerUserDevicePlayedID() {
  const { common_trainer_url } = await getLmsServerUrls()
  const body = form({
    wsToken: user?.lmsUserToken ?? '',
    wsfunction: apisController.path('add_notification_details'),
    user_id: sessionVars.lms?.userId ?? '',
    player_id: localStorage.getItem('Player_ID') ?? '',
  })
  await learningServer(common_trainer_url, { body }, { quiet: true })
}

/** The induction of new joiners. */
export interface MandatoryCourse {
  fullname: string
  url: { id: number; externalurl: string }[]
  files: { cmid: number; file: string }[]
  feedback: { cmid: number }[]
  quiz: { id: number }[]
}

/** Gives the address where the user is signed in at the client's learning portal. */
export const lmsSsoTamrin = () =>
  coreService.post('lmsSsoTamrin', { Token: user?.authToken ?? '', TokenValue: getCompanyCode() })
