import { apisController } from '#server/addresses'
import { RequestError } from '#server/errors'
import {
  asIs,
  coreReply,
  json,
  list,
  number,
  type Read,
  type Reader,
  record,
  text,
  unread,
  yes,
} from '#server/read'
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

const quiet = { quiet: true } as const

/** Where the company's learning server is, and the learner's account there. */
const account = record({
  token_url: text,
  /** Takes the calls of functions. */
  common_url: text,
  /** Takes those of trainers, and the device's registration. */
  common_trainer_url: text,
  courses_url: text,
  userName: text,
  password: text,
  userId: text,
  isCtna: yes,
})
export type LearningServer = Read<typeof account>

/** Asked once in a login; fails where the company has no learning server. */
export const getLmsServerUrls = onceALogin(async () => {
  const found = await microService.get('getLmsServerUrls', undefined, json(account), quiet)
  if (!found.token_url || !found.common_url) throw new RequestError('', 200)
  return found
})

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
  const { token } = await learningServer(token_url, { body }, record({ token: text }), asked)
  if (!token) throw new RequestError('', 200)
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
const refused = record({ errorcode: text })

/** Calls a function of the learning server for the learner; a token that no longer holds is renewed once. */
export async function learningServerRequest<T>(
  name: string,
  fields: Record<string, string | number>,
  reader: Reader<T>,
  asked?: Asked,
): Promise<T> {
  const address = (await getLmsServerUrls()).common_url
  const send = (wsToken: string) =>
    learningServer(
      address,
      { body: form({ wsfunction: apisController.path(name), wsToken, ...fields }) },
      asIs,
      asked,
    )
  const reply = await send(user?.lmsUserToken ?? (await generateLMSToken(asked)))
  return reader(
    refused(reply).errorcode === 'invalidtoken' ? await send(await generateLMSToken(asked)) : reply,
  )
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
  await learningServer(common_trainer_url, { body }, unread, quiet)
}

/** The induction of new joiners. */
const mandatoryCourse = record({
  fullname: text,
  url: list(record({ id: number, externalurl: text })),
  files: list(record({ cmid: number, file: text })),
  feedback: list(record({ cmid: number })),
  quiz: list(record({ id: number })),
})
export type MandatoryCourse = Read<typeof mandatoryCourse>

export const getMandatoryCourse = () => learningServerRequest('mandatory_course', {}, mandatoryCourse, quiet)

export async function isModuleCompleted(coursemoduleid: number) {
  const { message } = await learningServerRequest(
    'check_module_completed',
    { coursemoduleid },
    record({ message: text }),
    quiet,
  )
  return message === 'Module is completed'
}

/** The learner's courses by how far they are. */
const dashboardStats = record({ completed: number, inProgress: number, notStarted: number })
export type DashboardStats = Read<typeof dashboardStats>

export const fetchDashboardStats = () => learningServerRequest('dashboard_stats', {}, dashboardStats, quiet)

/** Gives the address where the user is signed in at the client's learning portal. */
export const lmsSsoTamrin = () =>
  coreService.post(
    'lmsSsoTamrin',
    { Token: user?.authToken ?? '', TokenValue: getCompanyCode() },
    coreReply({}),
  )
