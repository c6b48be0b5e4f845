/*
 * Picks a deployment's file by its name and ends the command where the deployment can't work. The
 * rules gather all faults into one list instead of stopping at the first, so one run shows
 * everything that is left to mend. The check prints that list and exits with code 1; an empty list
 * lets the work go on. The plugin runs the check from Vite's `config` hook, which comes before a
 * build or server does its work.
 */
import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import type { Deployment } from '../deployment/deployment.ts'

/** Where the deployment of this name stands. Without its file nothing starts. */
export function deploymentFile(name = 'demo') {
  // The path starts from the folder in which the command runs. Only an undefined name becomes
  // `demo`; an empty one would look for `.ts`.
  const file = resolve('deployment', `${name}.ts`)
  if (existsSync(file)) return file
  console.error(`DEPLOYMENT=${name} needs the file ${file}, which doesn't exist.`)
  process.exit(1)
}

const isAddress = (text: string) => text.startsWith('/') || (/^https?:\/\//i.test(text) && URL.canParse(text))

/** Nobody has this host: it stands in the example alone. */
const isOfExample = (text: string) => /^https?:\/\/([^/]+\.)?example\.com(?![^:/])/i.test(text)

/**
 * Whole groups of four, then perhaps a padded one: `abcd` and `abc=` pass, `abc` doesn't. The
 * pattern also matches an empty text, hence the second test.
 */
const isBase64 = (text = '') => /^([a-z\d+/]{4})*([a-z\d+/]{2}==|[a-z\d+/]{3}=)?$/i.test(text) && !!text

/** What keeps a deployment from working, each thing by its name. A phone's page has no server of its own. */
export function faultsOf(deployment: Deployment, { isForPhones = false } = {}) {
  const { settings, companies, serverSets, serverSetOf = {}, services, keys, pushAppId } = deployment
  const faults: string[] = []
  const need = (isRight: unknown, fault: string) => {
    if (!isRight) faults.push(fault)
  }
  // An empty address passes all three tests, so whatever is required must be asked for separately.
  // For phones `/suite/pms/` is a fault although it is an address, as it has no https.
  const needAddress = (name: string, address: unknown) => {
    need(!address || isAddress(String(address)), `${name} is no address: "${address}"`)
    const isReached = !isForPhones || !address || /^https:/i.test(String(address))
    need(isReached, `${name} must begin with "https://" for phones: "${address}"`)
    need(!isOfExample(String(address)), `${name} is still the example's: "${address}"`)
  }
  const allSettings = { settings, ...companies }
  // One place that turns the setting on is enough; a company's `false` doesn't outweigh the
  // others.
  const uses = (name: keyof Settings) => Object.values(allSettings).some(own => own[name])

  need(/^[a-z][a-z\d]*(\.[a-z][a-z\d]*)+$/.test(deployment.appID), 'appID must be as com.example.hr')
  need(!deployment.appID.startsWith('com.example.'), "appID is still the example's")
  need(deployment.appName, 'appName is missing')
  need(settings.application_version, 'settings.application_version is missing')
  // A text of digits without a leading zero: `12` passes, while `0`, `07` and `1.5` don't.
  need(
    /^[1-9]\d*$/.test(settings.applicationVersion ?? ''),
    'settings.applicationVersion must be a whole number',
  )

  for (const [set, servers] of Object.entries(serverSets)) {
    need(servers._mService, `serverSets.${set}._mService is missing`)
    need(servers._server_new, `serverSets.${set}._server_new is missing`)
    for (const [server, address] of Object.entries(servers)) {
      needAddress(`serverSets.${set}.${server}`, address)
      // A closing `=` passes too, for an address that ends in an open query such as `/get?file=`.
      need(!address || /[/=]$/.test(address), `serverSets.${set}.${server} must end with "/"`)
    }
  }
  // A missing live server becomes an empty name, which is then looked up like the others and
  // reported if no set has it.
  const chosen = { 'settings.kelvoLiveServer': settings.kelvoLiveServer ?? '', ...serverSetOf }
  for (const [name, set] of Object.entries(chosen))
    need(serverSets[set], `${name} is to use the server set "${set}", which doesn't exist`)
  for (const company of Object.keys({ ...companies, ...serverSetOf }))
    need(company === company.toUpperCase(), `The company code ${company} must be in capitals`)

  for (const name of [
    'versionServer',
    'addressSaving',
    'geocoding',
    'directions',
    'distances',
    'ipInformation',
    'CHAT_SERVER',
    'pushNotifications',
  ] as const)
    needAddress(name, deployment[name])
  // A host without a scheme passes; only plain http is refused, and only for phones.
  for (const [kind, hosts] of Object.entries(services))
    for (const host of hosts)
      need(
        !isForPhones || !/^http:/i.test(host),
        `services.${kind} must begin with "https://" for phones: "${host}"`,
      )
  // Addresses are known by the end of the setting's name, so `chatBotURL` is checked. One that is
  // named otherwise has to be added to this pattern.
  for (const [whose, own] of Object.entries(allSettings))
    for (const [name, value] of Object.entries(own))
      if (/ur[il]$|^(documentHost|mapTiles)$/i.test(name)) needAddress(`${whose}.${name}`, value)

  // `deploy` fills absent keys with empty texts, so that a length can be read and the lack becomes
  // a fault, not a crash.
  need(keys.iv.length === 6, 'keys.iv must have six characters')
  // Only an explicit `false` does without the key: a missing `sshMapOn` counts as on.
  need(settings.sshMapOn === false || isBase64(keys.HashKey), 'keys.HashKey must be a key in Base64')
  need(keys.aesKey.length === 16, 'keys.aesKey must have 16 characters')
  if (Object.values(serverSets).some(({ _pms_base }) => _pms_base))
    need(keys.pmsApiKey.length === 6, 'keys.pmsApiKey must have six characters')
  if (uses('isAmbraApp'))
    need(keys.sundriesEmpDataKey.length === 16, 'keys.sundriesEmpDataKey must have 16 characters')
  if (uses('reCaptchaEnable') && !uses('reCaptchaFake'))
    need(isBase64(settings.gReCaptcha), 'settings.gReCaptcha must be a site key in Base64')
  if (deployment.distances)
    need(isBase64(settings.geoKey), 'settings.geoKey must be a key in Base64, which distances needs')
  if (uses('enableChat')) {
    need(deployment.CHAT_SERVER, 'CHAT_SERVER is missing, which settings.enableChat needs')
    if (pushAppId) {
      need(
        deployment.pushNotifications,
        'pushNotifications is missing, which the chat needs beside pushAppId',
      )
      need(keys.pushRestApiKey, 'keys.pushRestApiKey is missing, which the chat needs beside pushAppId')
    }
  }
  return faults
}

/** Ends the command where the deployment can't work, and says why. */
export function checkDeployment(file: string, ...[deployment, use]: Parameters<typeof faultsOf>) {
  const faults = faultsOf(deployment, use)
  if (!faults.length) return
  console.error([`${file} can't work yet:`, ...faults].join('\n- '))
  process.exit(1)
}

/** No build or server starts with a deployment that can't work. */
export const deploymentCheck = (file: string, deployment: Deployment): Plugin => ({
  name: 'deployment',
  // No `use` is passed, so the rules for phones don't apply here.
  config: () => checkDeployment(file, deployment),
})
