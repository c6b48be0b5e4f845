import type { Plugin } from 'vite'
import type { Deployment } from '../deployment/deployment.ts'

/** Writes the content-security policy: the app itself and the services that the deployment names. */
export const policy = ({ services }: Deployment): Plugin => {
  const own = (...sources: string[]) => ["'self'", ...sources].join(' ')
  return {
    name: 'policy',
    apply: 'build',
    transformIndexHtml: () => [
      {
        tag: 'meta',
        injectTo: 'head-prepend',
        attrs: {
          'http-equiv': 'Content-Security-Policy',
          content: Object.entries({
            'default-src': own(),
            'script-src': own("'wasm-unsafe-eval'", ...services.scripts),
            'style-src': own(),
            'style-src-attr': "'unsafe-inline'",
            'img-src': own('data:', 'blob:', ...services.images),
            'media-src': own('blob:', ...services.images),
            'connect-src': own('blob:', 'data:', ...services.requests),
            'frame-src': own('blob:', ...services.frames),
            'object-src': "'none'",
            'base-uri': "'none'",
          })
            .map(rule => rule.join(' '))
            .join('; '),
        },
      },
    ],
  }
}
