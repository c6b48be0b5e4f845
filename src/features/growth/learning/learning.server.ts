import { Happening } from '#base/happening'
import { loginFields } from '#base/identity'
import { onceALogin } from '#base/once'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { apisController } from '#server/addresses'
import type { Call } from '#server/communication'
import { refused } from '#server/errors'
import { formWith } from '#server/formWith'
import { asIs, coreReply, json, number, type Read, record, text, unread, yes } from '#server/read'
import {
  type Asked,
  coreService,
  harmless,
  microService,
  otherService,
  quiet,
  type Request,
} from '#server/servers'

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
const account = record({
  /** Gives the token. */
  url: text,
  /** Takes the calls of functions. */
  common_url: text,
  /** Takes those of trainers, and the device's registration. */
  common_trainer_url: text,
  userName: text,
  password: text,
  userId: text,
})

/** Asked once in a login; fails where the company has no learning server. */
export const getLmsServerUrls = onceALogin(() =>
  microService.get('getLmsServerUrls', undefined, json(account), quiet).then(found => {
    if (!found.common_url) throw refused()
    sessionVars.lms = { ...sessionVars.lms, userId: found.userId }
    return found
  }),
)

/** What the learning server answers in place of data. */
const failure = record({ errorcode: text, message: text })

const isStale = (reply: unknown) => failure(reply).errorcode === 'invalidtoken'

function refusalOf(reply: unknown) {
  const { errorcode, message } = failure(reply)
  return errorcode ? message : undefined
}

const good = { status: true, result: 'done' }

const learningServer = otherService('_lms', undefined, refusalOf, good)

/** Hands over the reply to a token that no longer holds. */
const firstTry = otherService(
  '_lms',
  undefined,
  reply => (isStale(reply) ? undefined : refusalOf(reply)),
  good,
)

export type FormFields = Record<string, string | number | Blob>

let renewal: Promise<string> | undefined

async function fetchToken(asked?: Asked) {
  const { url, userName: username, password } = await getLmsServerUrls()
  const body = formWith({ username, password, service: 'moodle_mobile_app' })
  const { token } = await learningServer(url || 'generateLMSToken', { body }, record({ token: text }), asked)
  if (!token) throw refused()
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

/** Sends a call that holds the learner's token; a token that no longer holds is renewed once. */
export async function asLearner(key: string, callWith: (token: string) => Partial<Call>, asked?: Asked) {
  const token = user?.lmsUserToken ?? (await generateLMSToken(asked))
  const reply = await firstTry(key, callWith(token), asIs, asked)
  if (!isStale(reply)) return reply
  // Another call may have renewed it meanwhile.
  const latest = user?.lmsUserToken
  const renewed = latest && latest !== token ? latest : await generateLMSToken(asked)
  return learningServer(key, callWith(renewed), asIs, asked)
}

const atTrainerUrl = ['get_course_facetoface_session', 'add_notification_details']

/** Calls a function of the learning server for the learner. */
export const learningServerRequest: Request<FormFields> = async (name, fields, reader, asked) => {
  const server = await getLmsServerUrls()
  const url = atTrainerUrl.includes(name) ? server.common_trainer_url : server.common_url
  const address = apisController.address('_lms', url)
  const wsfunction = apisController.path(name)
  const callWith = (wsToken: string) => ({ address, body: formWith({ wsfunction, wsToken, ...fields }) })
  return reader(await asLearner(name, callWith, asked))
}

/** Tells the learning server to which phone the learner's notices go. */
export async function registerUserDevicePlayedID() {
  if (sessionVars.isProxyLogin) return
  const { userId } = await getLmsServerUrls()
  const fields = { user_id: userId, player_id: localStorage.getItem('Player_ID') ?? '' }
  await learningServerRequest('add_notification_details', fields, unread, quiet)
}

/** Has the learning server send a notice to these phones. */
export const sendPush = (playerIds: string[], message: string) =>
  learningServerRequest(
    'send_push_notification',
    { player_ids: JSON.stringify(playerIds), message },
    unread,
    quiet,
  )

/** Undefined where the reply says neither. */
export async function isModuleCompleted(coursemoduleid: string) {
  const reader = record({ message: text })
  const { message } = await learningServerRequest('check_module_completed', { coursemoduleid }, reader, quiet)
  return message ? message === 'Module is completed' : undefined
}

/** Tells which activity has just been marked as done. */
export const moduleCompleted = new Happening<[coursemoduleid: string]>()

export async function setModuleCompleted(coursemoduleid: string) {
  await learningServerRequest('set_module_completed', { coursemoduleid: coursemoduleid || 0 }, unread, quiet)
  moduleCompleted.tell(coursemoduleid)
}

/** The same, and the learner hears nothing of a failure. */
export const markModuleAsComplete = (coursemoduleid: string) =>
  setModuleCompleted(coursemoduleid).catch(() => {})

/** For what is found done: its mark may have been lost. */
export const markIfMissing = (coursemoduleid: string) =>
  isModuleCompleted(coursemoduleid).then(
    isCompleted => (isCompleted === false ? markModuleAsComplete(coursemoduleid) : undefined),
    () => {},
  )

/** The learner's courses by how far they are, and what else the learner is. */
const dashboardStats = record({
  completed: number,
  inProgress: number,
  notStarted: number,
  totalModules: number,
  completedModules: number,
  unreadNotifications: number,
  Trainer: yes,
  /** Who isn't told otherwise may look. */
  hasTeam: value => value === undefined || yes(value),
})
export type DashboardStats = Read<typeof dashboardStats>

export const fetchDashboardStats = () => learningServerRequest('dashboard_stats', {}, dashboardStats, quiet)

/** Gives the address where the user is signed in at the client's learning portal. */
export const lmsSsoTamrin = () => coreService.post('lmsSsoTamrin', loginFields(), coreReply({}), harmless)
