/*
 * Starts the local cloud: loads seeds and routes, fills the tables, opens the optional page
 * server, then lines up the handlers and opens the main port last. A request passes the origin
 * headers, the control addresses, the record of open calls, the faults and the JSON reader before
 * it reaches the routes; errors end in one handler. That order carries meaning, since each step
 * works only for what comes behind it.
 */
import { readFileSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import express, { type NextFunction, type Request, type Response } from 'express'
import { createApi, type Routes } from './api.ts'
import { Cloud } from './cloud.ts'
import type { Fault } from './faults.ts'
import { loadAll } from './load-all.ts'
import { inOrder, sow, type SeedFile } from './seeds.ts'
import { sentMails } from './sent-mails.ts'

export interface CloudOptions {
  port?: number
  /** Where the page's web build is served, and its folder. */
  webPort?: number
  webRoot?: string
  /** Where a development server shows the page instead. */
  webUrl?: string
  scenario?: string
}

/**
 * Gives back the port that was really bound, which matters when 0 asks the system for a free one.
 * A port already in use rejects the promise. Only this machine can connect.
 */
const listen = (server: Server, port: number) =>
  new Promise<number>((done, fail) => {
    server.once('error', fail)
    server.listen(port, '127.0.0.1', () => done((server.address() as AddressInfo).port))
  })

export async function startCloud(options: CloudOptions = {}) {
  const cloud = new Cloud()
  const [seedFiles, routes] = await Promise.all([loadAll<SeedFile>('seed'), loadAll<{ default: Routes }>('routes')])
  // Seeds that need each other or a missing one stop the start here, before a port is open.
  const seeds = inOrder(seedFiles)
  sow(cloud, seeds, options.scenario ?? 'workspace')

  const app = express()
  const http = createServer(app)
  // A function, because the server has no address until it listens, and the page server is built
  // before that.
  const cloudUrl = () => `http://localhost:${(http.address() as AddressInfo).port}`
  const web = options.webRoot ? createServer(webApp(options.webRoot, cloudUrl)) : undefined
  // The page server must listen before the main one is set up: its port decides which origins are
  // allowed. A given webUrl still wins over it.
  const webPort = web && (await listen(web, options.webPort ?? 0))
  cloud.webUrl = options.webUrl ?? (webPort ? `http://localhost:${webPort}` : '')
  const origins = cloud.webUrl ? [cloud.webUrl, cloud.webUrl.replace('localhost', '127.0.0.1')] : []

  app.disable('x-powered-by')
  app.use(allowOrigins(origins))
  // Reads its own JSON, as the general reader comes only later. An unknown scenario is refused
  // before the tables are cleared, so the old rows stay.
  app.post('/__control/scenario', express.json(), (request, response) => {
    sow(cloud, seeds, String((request.body as { name: unknown }).name))
    response.status(204).end()
  })
  app.post('/__control/faults', express.json(), (request, response) => {
    cloud.faults.add(request.body as Fault)
    response.status(204).end()
  })
  app.delete('/__control/faults', (_request, response) => {
    cloud.faults.clear()
    response.status(204).end()
  })
  app.get('/__control/mails', (_request, response) => {
    response.json(sentMails(cloud).all())
  })
  /** What is being answered right now, so that tests see when a cancelled call is over. */
  const open = new Set<Request>()
  app.use((request, response, next) => {
    open.add(request)
    // Close comes after a finished answer and also when the caller breaks off, so no entry is left
    // behind in either case.
    response.on('close', () => open.delete(request))
    next()
  })
  // Stands behind the control addresses, so that faults can still be cleared while they are in
  // force.
  app.use(cloud.faults.middleware)
  // A brief brings 10 MB of documents, written as text.
  app.use(express.json({ limit: '20mb' }))
  app.get('/health', (_request, response) => {
    response.json({ name: 'quillon-local-cloud' })
  })
  const api = createApi(cloud)
  for (const { default: add } of routes.values()) add(api, cloud)
  app.use(api.router())
  app.use((_request, response) => {
    response.status(404).json({ code: 'ROUTE_NOT_FOUND', message: 'There is no such route.' })
  })
  // Express knows an error handler by its four parameters, so the unused last one has to stay.
  app.use(
    (error: Error & { status?: number; body?: object }, _request: Request, response: Response, _next: NextFunction) => {
      if (!error.status) console.error('[cloud]', error)
      // The body of the error is spread last, so its own code and message replace the general
      // ones.
      response.status(error.status ?? 500).json({ code: 'INTERNAL', message: error.message, ...error.body })
    },
  )

  cloud.realtime.attach(http, origins)
  const port = await listen(http, options.port ?? 0)
  return {
    cloud,
    guardedRoutes: api.guarded,
    openPaths: () => [...open].map((request) => request.path),
    url: `http://localhost:${port}`,
    webUrl: cloud.webUrl || undefined,
    async close() {
      // Connections that are kept alive would hold up the end. The main server has no close of its
      // own here, because Socket.IO closes the server it is attached to.
      http.closeAllConnections()
      web?.closeAllConnections()
      web?.close()
      await cloud.realtime.close()
    },
  }
}

export type RunningCloud = Awaited<ReturnType<typeof startCloud>>

/** The page as a web application: every address that is no file leads to its document, which names this cloud. */
function webApp(root: string, cloudUrl: () => string) {
  const app = express()
  // Without index: false the root address would get the document as it lies on disk, before the
  // address of this cloud is written into it.
  app.use(express.static(root, { index: false }))
  app.use((_request, response) => {
    const page = readFileSync(path.join(root, 'index.html'), 'utf8')
    response.type('html').send(page.replace(/(name="quillon-cloud" content=")[^"]*/, `$1${cloudUrl()}`))
  })
  return app
}

/**
 * Names the asking origin itself, since browsers accept no asterisk together with credentials;
 * Vary keeps caches from mixing up the answers.
 */
const allowOrigins = (origins: string[]) => (request: Request, response: Response, next: NextFunction) => {
  const { origin } = request.headers
  if (origin && origins.includes(origin)) {
    response.set({
      'Access-Control-Allow-Origin': origin,
      'Access-Control-Allow-Credentials': 'true',
      'Access-Control-Allow-Headers': 'content-type, x-csrf-token, x-cockpit-client, if-match, range',
      'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
      'Access-Control-Expose-Headers': 'x-total-count, content-disposition',
      Vary: 'Origin',
    })
    // The browser's question before the real call ends here and reaches no route.
    if (request.method === 'OPTIONS') return response.status(204).end()
  }
  next()
}
