import { readdirSync, readFileSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { pathToFileURL } from 'node:url'
import express, { type NextFunction, type Request, type Response } from 'express'
import { createApi, type Routes } from './api.ts'
import { Cloud } from './cloud.ts'
import type { Fault } from './faults.ts'
import { sentMails } from './sent-mails.ts'

export type Seed = (cloud: Cloud, scenario: string) => void

export interface CloudOptions {
  port?: number
  /** Where the page's web build is served, and its folder. */
  webPort?: number
  webRoot?: string
  scenario?: string
}

/** Every file of a folder is part of the cloud: adding one needs no list. */
async function loadAll<Export>(folder: string): Promise<Export[]> {
  const files = readdirSync(path.join(import.meta.dirname, '..', folder), { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .toSorted()
  const modules = await Promise.all(
    files.map((file) => import(pathToFileURL(path.join(import.meta.dirname, '..', folder, file)).href)),
  )
  return modules.flatMap((module: { default?: Export }) => module.default ?? [])
}

const listen = (server: Server, port: number) =>
  new Promise<number>((done, fail) => {
    server.once('error', fail)
    server.listen(port, '127.0.0.1', () => done((server.address() as AddressInfo).port))
  })

export async function startCloud(options: CloudOptions = {}) {
  const cloud = new Cloud()
  const [seeds, routes] = await Promise.all([loadAll<Seed>('seed'), loadAll<Routes>('routes')])
  const seed = (scenario: string) => {
    cloud.clear()
    for (const sow of seeds) sow(cloud, scenario)
  }
  seed(options.scenario ?? 'workspace')

  const app = express()
  const http = createServer(app)
  const cloudUrl = () => `http://localhost:${(http.address() as AddressInfo).port}`
  const web = options.webRoot ? createServer(webApp(options.webRoot, cloudUrl)) : undefined
  const webPort = web && (await listen(web, options.webPort ?? 0))
  cloud.webUrl = webPort ? `http://localhost:${webPort}` : ''
  const origins = [`http://localhost:${webPort}`, `http://127.0.0.1:${webPort}`]

  app.disable('x-powered-by')
  app.use(allowOrigins(origins))
  app.post('/__control/scenario', express.json(), (request, response) => {
    seed(String((request.body as { name: unknown }).name))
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
    response.on('close', () => open.delete(request))
    next()
  })
  app.use(cloud.faults.middleware)
  app.use(express.json({ limit: '10mb' }))
  app.get('/health', (_request, response) => {
    response.json({ name: 'quillon-local-cloud' })
  })
  const router = express.Router()
  const api = createApi(cloud, router)
  for (const add of routes) add(api, cloud)
  app.use(router)
  app.use((_request, response) => {
    response.status(404).json({ code: 'ROUTE_NOT_FOUND', message: 'There is no such route.' })
  })
  app.use((error: Error & { status?: number }, _request: Request, response: Response, _next: NextFunction) => {
    if (!error.status) console.error('[cloud]', error)
    response.status(error.status ?? 500).json({ code: 'INTERNAL', message: error.message })
  })

  cloud.realtime.attach(http, origins)
  const port = await listen(http, options.port ?? 0)
  return {
    cloud,
    guardedRoutes: api.guarded,
    openPaths: () => [...open].map((request) => request.path),
    url: `http://localhost:${port}`,
    webUrl: cloud.webUrl || undefined,
    async close() {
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
  app.use(express.static(root, { index: false }))
  app.use((_request, response) => {
    const page = readFileSync(path.join(root, 'index.html'), 'utf8')
    response.type('html').send(page.replace(/(name="quillon-cloud" content=")[^"]*/, `$1${cloudUrl()}`))
  })
  return app
}

const allowOrigins = (origins: string[]) => (request: Request, response: Response, next: NextFunction) => {
  const { origin } = request.headers
  if (origin && origins.includes(origin)) {
    response.set({
      'Access-Control-Allow-Origin': origin,
      'Access-Control-Allow-Credentials': 'true',
      'Access-Control-Allow-Headers': 'content-type, x-csrf-token, if-match, range',
      'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
      'Access-Control-Expose-Headers': 'x-total-count, content-disposition',
      Vary: 'Origin',
    })
    if (request.method === 'OPTIONS') return response.status(204).end()
  }
  next()
}
