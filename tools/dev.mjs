// `npm run dev`: the program with its page from a development server, so that a change shows while one works. Each run
// has ports, a cloud and a data folder of its own, and leaves nothing behind.
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import os from 'node:os'
import path from 'node:path'
import { atEnd, endWithParent, runUntilEnd, say } from './children.mjs'
import { beginCloud, HOW_TO_SIGN_IN, openWindow } from './program.mjs'
import { ensurePackages, isAlive, root } from './setup.mjs'

const PREFIX = 'quillon-dev-'
const DEVTOOLS = '--remote-debugging-port='

function makeFolder() {
  const folder = path.join(os.tmpdir(), PREFIX + process.pid)
  // What a run left that was killed.
  for (const name of readdirSync(os.tmpdir()))
    if (name.startsWith(PREFIX) && !isAlive(name.slice(PREFIX.length)))
      rmSync(path.join(os.tmpdir(), name), { recursive: true, force: true })
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { mode: 0o700 })
  atEnd(() => rmSync(folder, { recursive: true, force: true, maxRetries: 10 }))
  return folder
}

const listen = (server) =>
  new Promise((done, fail) => {
    server.once('error', fail)
    server.listen(0, '127.0.0.1', () => done(server.address().port))
  })

async function freePort() {
  const server = createServer()
  const port = await listen(server)
  server.close()
  return port
}

/** Serves the page, to the window as the desktop's and to browsers as a web page. */
async function servePage(folder, cloudUrl) {
  const [vite, { pageOptions }] = await Promise.all([import('vite'), import('./page.mjs')])
  const server = createServer()
  const url = `http://localhost:${await listen(server)}`
  const { middlewares } = await vite.createServer({
    ...(await pageOptions({
      kind: '"quillon" in window ? "desktop" : "web"',
      isDevelopment: true,
      isServed: true,
      addresses: () => ({ cloud: cloudUrl(), app: url }),
    })),
    // Where packages stand, nothing is warned of.
    cacheDir: path.join(folder, 'node_modules'),
    // A server of Vite's own would end this process before the program has ended.
    server: { middlewareMode: true, hmr: { server }, fs: { allow: [root, folder] } },
  })
  server.on('request', middlewares)
  return url
}

endWithParent()
await runUntilEnd(async () => {
  const settings = path.join(root, '.env')
  if (existsSync(settings)) process.loadEnvFile(settings)
  await ensurePackages()
  const folder = makeFolder()
  const { ensureMainBuild } = await import('./build.mjs')
  let cloud
  const [build, pageUrl] = await Promise.all([ensureMainBuild(), servePage(folder, () => cloud.url)])
  cloud = await beginCloud({ PORT: '0', WEB_URL: pageUrl })
  if (!cloud) throw new Error('The local cloud did not start.')

  const data = path.join(folder, 'quillon-desktop-development')
  mkdirSync(data)
  writeFileSync(path.join(data, 'settings.json'), JSON.stringify({ apiUrl: cloud.url }))
  const passedOn = process.argv.slice(2).filter((argument) => !argument.startsWith(DEVTOOLS))
  const named = process.argv.findLast((argument) => argument.startsWith(DEVTOOLS))?.slice(DEVTOOLS.length)
  const devTools = Number(named) || (await freePort())
  say(`The page is on ${pageUrl}, its cloud on ${cloud.url}, its DevTools on port ${devTools}.`)
  say(HOW_TO_SIGN_IN)
  return openWindow(build, [`${DEVTOOLS}${devTools}`, ...passedOn], {
    XDG_CONFIG_HOME: folder,
    QUILLON_DEV_SERVER_URL: pageUrl,
  })
})
