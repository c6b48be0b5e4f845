import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import type { Deployment } from '../deployment/deployment.ts'

/** The origins of the servers that a deployment names; an address without a host is the page's own. */
function serversOf(deployment: Deployment) {
  const { serverSets, settings, companies, versionServer, addressSaving, geocoding, ipInformation } =
    deployment
  return [
    ...Object.values(serverSets).flatMap(set => Object.values(set)),
    ...[settings, ...Object.values(companies)].flatMap(own => [
      own.documentHost ?? '',
      own.invoiceParsingUrl ?? '',
      own.lmsLearningPlanUrl ?? '',
      own.lifeCertificateUrl ?? '',
    ]),
    versionServer,
    addressSaving,
    geocoding,
    deployment.directions,
    deployment.distances,
    ipInformation,
    deployment.CHAT_SERVER,
    deployment.pushNotifications,
  ]
    .filter(address => /^https?:\/\//i.test(address))
    .map(address => new URL(address).origin)
}

/** A socket has a scheme of its own, which the rule for its server's requests doesn't cover. */
const socketsOf = ({ CHAT_SERVER }: Deployment) =>
  /^https?:\/\//i.test(CHAT_SERVER) ? [new URL(CHAT_SERVER).origin.replace('http', 'ws')] : []

/** Where the captcha's scripts come from, and whom they ask. */
function captchaOf({ settings, companies }: Deployment) {
  const isReal = [settings, ...Object.values(companies)].some(
    ({ reCaptchaEnable = settings.reCaptchaEnable, reCaptchaFake = settings.reCaptchaFake }) =>
      reCaptchaEnable && !reCaptchaFake,
  )
  return isReal ? ['https://www.google.com/recaptcha/', 'https://www.gstatic.com/recaptcha/'] : []
}

/** The page's own short scripts, by their hashes. */
const scriptsWithin = (page: string) =>
  [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script]) => `'sha256-${createHash('sha256').update(script!).digest('base64')}'`,
  )

/** By itself an address with a path lets through nothing below it. */
const withAllBelow = (source: string) =>
  /^https?:\/\/[^/]+\/.*[^/]$/i.test(source) ? [source, `${source}/`] : source

function rulesOf(deployment: Deployment, page: string) {
  const { scripts, images, requests, frames } = deployment.services
  const servers = serversOf(deployment)
  const captcha = captchaOf(deployment)
  const own = (...sources: string[]) => [...new Set(["'self'", ...sources.flatMap(withAllBelow)])].join(' ')
  return {
    'default-src': own(),
    'script-src': own("'wasm-unsafe-eval'", ...scriptsWithin(page), ...captcha, ...scripts),
    'style-src': own(),
    'style-src-attr': "'unsafe-inline'",
    'connect-src': own('blob:', 'data:', ...servers, ...socketsOf(deployment), ...captcha, ...requests),
    // The servers' texts show pictures, videos and frames from anywhere.
    'img-src': own('data:', 'blob:', 'https:', ...servers, ...images),
    'media-src': own('blob:', 'https:', ...servers, ...images),
    'frame-src': own('blob:', 'https:', ...servers, ...frames),
    'form-action': "'none'",
    'object-src': "'none'",
    'base-uri': "'none'",
  }
}

/** Writes the content-security policy: the app itself, the deployment's servers and the services that it names. */
export const policy = (deployment: Deployment): Plugin => ({
  name: 'policy',
  apply: 'build',
  transformIndexHtml: page => [
    {
      tag: 'meta',
      injectTo: 'head-prepend',
      attrs: {
        'http-equiv': 'Content-Security-Policy',
        content: Object.entries(rulesOf(deployment, page))
          .map(rule => rule.join(' '))
          .join('; '),
      },
    },
  ],
})
