// `npm run dev`: the program with its page from a development server, so that a change shows while one works. Each run
// has ports, a cloud and a data folder of its own, and leaves nothing behind.
import { existsSync, lstatSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import os from 'node:os'
import path from 'node:path'
import { atEnd, endWithParent, runUntilEnd, say } from './children.mjs'
import { beginCloud, HOW_TO_SIGN_IN, openWindow } from './program.mjs'
import { ensurePackages, isAlive, root } from './setup.mjs'

const PREFIX = 'quillon-dev-'
const DEVTOOLS = '--remote-debugging-port='
/** Where several people change one checkout, each change would load everybody's page anew. */
const isCalm = () => process.env.QUILLON_DEV_RELOAD === '0'

async function makeFolder() {
  const { tsImport } = await import('tsx/esm/api')
  const { removeFolder } = await tsImport('../tests/support/remove-folder.ts', import.meta.url)
  const inTemp = (name) => path.join(os.tmpdir(), name)
  // What a run left that was killed. Other users of the computer may have put anything there under such a name.
  const isOurs = (name) => lstatSync(inTemp(name), { throwIfNoEntry: false })?.uid === (process.getuid?.() ?? 0)
  for (const name of readdirSync(os.tmpdir()))
    if (name.startsWith(PREFIX) && !isAlive(name.slice(PREFIX.length)) && isOurs(name)) await removeFolder(inTemp(name))
  const folder = inTemp(PREFIX + process.pid)
  mkdirSync(folder, { mode: 0o700 })
  atEnd(() => removeFolder(folder))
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
async function servePage(folder, addresses) {
  const [vite, { pageOptions }, { tsImport }] = await Promise.all([
    import('vite'),
    import('./page.mjs'),
    import('tsx/esm/api'),
  ])
  const { livePage } = await tsImport('./live-page.ts', import.meta.url)
  const server = createServer()
  addresses.app = `http://localhost:${await listen(server)}`
  const options = await pageOptions({
    kind: '"quillon" in window ? "desktop" : "web"',
    isDevelopment: true,
    isServed: true,
    addresses: () => addresses,
  })
  const { middlewares, watcher, moduleGraph } = await vite.createServer({
    ...options,
    plugins: [...options.plugins, ...livePage],
    // Where packages stand, nothing is warned of.
    cacheDir: path.join(folder, 'node_modules'),
    // A server of Vite's own would end this process before the program has ended.
    server: {
      middlewareMode: true,
      ...(isCalm() ? { hmr: false, ws: false } : { hmr: { server } }),
      fs: { allow: [root, folder] },
    },
  })
  // Lists of files are worked out again only by the part of the server that is off then.
  if (isCalm()) for (const event of ['add', 'unlink']) watcher.on(event, () => moduleGraph.invalidateAll())
  server.on('request', middlewares)
}

endWithParent()
await runUntilEnd(async () => {
  const settings = path.join(root, '.env')
  if (existsSync(settings)) process.loadEnvFile(settings)
  await ensurePackages()
  const folder = await makeFolder()
  const { ensureMainBuild } = await import('./build.mjs')
  const addresses = {}
  const [build] = await Promise.all([ensureMainBuild(), servePage(folder, addresses)])
  const cloud = await beginCloud({ PORT: '0', WEB_URL: addresses.app })
  if (!cloud) throw new Error('The local cloud did not start.')
  addresses.cloud = cloud.url

  const data = path.join(folder, 'quillon-desktop-development')
  mkdirSync(data)
  writeFileSync(path.join(data, 'settings.json'), JSON.stringify({ apiUrl: cloud.url }))
  const isInvisible = process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY
  const passedOn = process.argv.slice(2).filter((argument) => !argument.startsWith(DEVTOOLS))
  const wanted = process.argv.findLast((argument) => argument.startsWith(DEVTOOLS))?.slice(DEVTOOLS.length)
  // Without a screen there is no other way to see the window; with one, nobody gets a way in unasked.
  const devTools = Number(wanted) || (wanted || isInvisible ? await freePort() : undefined)
  if (devTools) passedOn.push(DEVTOOLS + devTools)
  say(`The page is on ${addresses.app}, its cloud on ${addresses.cloud}.`)
  if (devTools) say(`DevTools listen on port ${devTools}: \`npm run look -- ${devTools} /\` takes pictures.`)
  if (isCalm()) say('Changes show when the page is loaded anew (QUILLON_DEV_RELOAD=0).')
  say(HOW_TO_SIGN_IN)
  return openWindow(build, passedOn, {
    XDG_CONFIG_HOME: folder,
    QUILLON_DEV_SERVER_URL: addresses.app,
  })
})
