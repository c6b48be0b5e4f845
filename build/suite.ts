import { getRequestListener } from '@hono/node-server'
import { type Plugin, type PreviewServer, runnerImport, type ViteDevServer } from 'vite'
import { serveChat } from './chatSocket.ts'

type Module = typeof import('../suite/start.ts')

/** `reload` gives the answers as they stand now: one writes them beside the running app. */
const listen = (
  server: ViteDevServer | PreviewServer,
  { admitToChat, createSuite }: Module,
  reload?: () => Promise<Module>,
) => {
  const suite = createSuite()
  const answer = getRequestListener(suite.fetch)
  if (server.httpServer) serveChat(server.httpServer, (token, tell) => admitToChat(suite, token, tell))
  server.middlewares.use((request, response, next) => {
    if (!request.url?.startsWith('/suite/')) return next()
    if (!reload) return answer(request, response)
    reload().then(({ features }) => {
      suite.features = features
      answer(request, response)
    }, next)
  })
}

/** Runs the demo company behind the page's own address, in development and in the preview of a build. */
export const suite = (): Plugin => ({
  name: 'suite',
  async configureServer(server) {
    // Tests run the demo company in the page itself.
    if (process.env.VITEST) return
    const load = () => server.ssrLoadModule('/suite/start.ts') as Promise<Module>
    listen(server, await load(), load)
  },
  async configurePreviewServer(server) {
    const { resolve } = server.config
    const { module } = await runnerImport<Module>('./suite/start.ts', { resolve: { alias: resolve.alias } })
    listen(server, module)
  },
})
