import { settings } from '#base/settings'
import deployment from '#deployment'
import type { ServerBase } from '#deployment/deployment'

const paths: Record<string, string | undefined> = {
  login: 'Auth/Login',
  updateEmployeeProfilePhoto: 'EmployeeProfile/updateEmployeeProfilePhoto',
  ...deployment.paths,
}

/** Where the suite's servers and their requests are. */
export const apisController = {
  /** The base address of a server; in the server set in force, unless another is named. */
  base: (base: ServerBase, set = settings.production_server!) => deployment.serverSets[set]![base],

  /** The path of a request; most keys are their own path. */
  path: (key: string) => paths[key] ?? key,

  /** A key that is a whole address, given by a server, stands for itself. */
  address(base: ServerBase, key: string, query?: Query, set?: string) {
    const given = Object.entries(query ?? {}).filter(([, value]) => value !== undefined && value !== null)
    const text = new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString()
    const start = key.startsWith('https:') ? '' : apisController.base(base, set)
    return start + apisController.path(key) + (text && `?${text}`)
  },
}

export type Query = Record<string, string | number | boolean | null | undefined>

/** The host alone, also where a whole address is given. */
const hostOf = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/^https?:\/\/|\/.*$/g, '')

const sets = Object.values(deployment.serverSets)

/** The core web service knows some requests by its cookie alone. */
const withCookies = new Set(
  [...sets.map(set => set._server_new), ...deployment.allowedWithCredentialsURLs].map(hostOf).filter(Boolean),
)

const serverOf = (address: string) => new URL(address, location.href).host

/** The suite's own server, not one to which a link of theirs leads. */
export const isOwnServer = (address: string) =>
  sets.flatMap(set => Object.values(set)).some(own => own && serverOf(own) === serverOf(address))

/** Lets the requests to a host of the company's own carry cookies. */
export const setAllowedWithCredentialsURLs = (host = '') => {
  if (hostOf(host)) withCookies.add(hostOf(host))
}

export const carriesCookies = (address: string) => withCookies.has(serverOf(address))
