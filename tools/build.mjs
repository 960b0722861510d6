// Builds the program into a folder named after its sources, so that any number of runs share a build or have their
// own, and none ever sees a half-written one.
import { createHash, randomUUID } from 'node:crypto'
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import path from 'node:path'

export const root = path.join(import.meta.dirname, '..')
const SOURCES = [
  'shared',
  'bridge',
  'main',
  'runtime',
  'renderer',
  'tools/build.mjs',
  'package.json',
  'package-lock.json',
]
const KEEP_MS = 24 * 60 * 60_000

function filesBelow(entry) {
  const full = path.join(root, entry)
  if (statSync(full).isFile()) return [entry]
  return readdirSync(full, { recursive: true, withFileTypes: true })
    .filter((file) => file.isFile() && !/\.test\.tsx?$/.test(file.name))
    .map((file) => path.relative(root, path.join(file.parentPath, file.name)))
    .toSorted()
}

function fingerprint(purpose) {
  const hash = createHash('sha256').update(purpose)
  for (const file of SOURCES.flatMap(filesBelow)) hash.update(file).update(readFileSync(path.join(root, file)))
  return hash.digest('hex').slice(0, 16)
}

/** The packaged page runs no inline script; the development server's page needs one. */
const withoutInlineScripts = (html) => html.replace(/(script-src[^;"]*?)\s+'unsafe-inline'/g, '$1')

/** A development page talks to the cloud of this computer, and says so in its document. */
const localAddresses = ({ LOCAL_DEV_API_URL, LOCAL_DEV_WEB_ORIGIN }) =>
  `<meta name="quillon-cloud" content="${LOCAL_DEV_API_URL}" />
    <meta name="quillon-app" content="${LOCAL_DEV_WEB_ORIGIN}" />`

async function buildPage(outDir, kind, purpose) {
  // Tests build too, and their setting would give everybody React's slow half.
  process.env.NODE_ENV = 'production'
  const [{ build }, { default: react }, { default: tailwind }, { tsImport }] = await Promise.all([
    import('vite'),
    import('@vitejs/plugin-react'),
    import('@tailwindcss/vite'),
    import('tsx/esm/api'),
  ])
  const addresses = await tsImport('../shared/addresses.ts', import.meta.url)
  const cloud = new URL(addresses.CLOUD_API_URL)
  await build({
    root: path.join(root, 'renderer'),
    configFile: false,
    base: kind === 'web' ? '/' : './',
    logLevel: 'warn',
    define: {
      __QUILLON_KIND__: JSON.stringify(kind),
      // What only developers need (the gallery of controls) falls out of the packaged page.
      __QUILLON_DEVELOPMENT__: JSON.stringify(purpose === 'development'),
    },
    // For this target the compiler asks for a package, whose place our own cache can take.
    resolve: { alias: { 'react-compiler-runtime': path.join(root, 'renderer', 'core', 'memo-cache.ts') } },
    plugins: [
      react({ compiler: { target: '18' } }),
      tailwind(),
      {
        name: 'page-policy',
        transformIndexHtml: (html) =>
          withoutInlineScripts(html)
            .replace('%LOCAL_ADDRESSES%', purpose === 'development' ? localAddresses(addresses) : '')
            .replace('%CLOUD_ORIGINS%', `${cloud.origin} wss://${cloud.host}`),
      },
    ],
    build: { outDir, emptyOutDir: true, chunkSizeWarningLimit: 1500 },
  })
}

async function buildProgram(folder, purpose, extra = []) {
  const { rolldown } = await import('rolldown')
  const manifest = JSON.parse(readFileSync(path.join(root, 'package.json'), 'utf8'))
  const external = [...Object.keys(manifest.dependencies), 'electron', /^node:/]
  const bundle = async (input, output) => {
    const made = await rolldown({ input, external, platform: 'node', logLevel: 'warn', cwd: root })
    await made.write({ entryFileNames: '[name].js', ...output })
    await made.close()
  }
  await Promise.all([
    bundle('main/main.ts', { dir: path.join(folder, 'main'), format: 'esm' }),
    bundle('bridge/bridge.ts', { file: path.join(folder, 'bridge', 'bridge.cjs'), format: 'cjs' }),
    ...extra.map(([input, output]) => bundle(input, { dir: path.join(folder, output), format: 'esm' })),
    buildPage(path.join(folder, 'renderer'), 'desktop', purpose),
  ])
}

const RUNTIME = [[{ register: 'runtime/register.ts', electron: 'runtime/electron.ts' }, 'runtime']]

/** Where the program looks for `electron`, unless it runs in Electron itself. */
function offerRuntime(folder) {
  const home = path.join(folder, 'node_modules', 'electron')
  mkdirSync(home, { recursive: true })
  writeFileSync(path.join(home, 'package.json'), '{"name":"electron","type":"module","exports":"./index.js"}')
  writeFileSync(path.join(home, 'index.js'), "export * from '../../runtime/electron.js'\n")
}

function dropOldBuilds(folder) {
  for (const name of readdirSync(folder)) {
    const old = path.join(folder, name)
    if (Date.now() - statSync(old).mtimeMs > KEEP_MS) rmSync(old, { recursive: true, force: true })
  }
}

/** Gives the folder of an up-to-date build for development and tests; builds it when there is none. */
export async function ensureBuild() {
  const builds = path.join(root, 'build')
  const folder = path.join(builds, fingerprint('development'))
  if (!existsSync(folder)) {
    const unfinished = `${folder}.${randomUUID()}`
    mkdirSync(unfinished, { recursive: true })
    await Promise.all([
      buildProgram(unfinished, 'development', RUNTIME),
      buildPage(path.join(unfinished, 'web'), 'web', 'development'),
    ])
    offerRuntime(unfinished)
    const { name, productName, version } = JSON.parse(readFileSync(path.join(root, 'package.json'), 'utf8'))
    writeFileSync(
      path.join(unfinished, 'package.json'),
      JSON.stringify({ name, productName, version, type: 'module', main: 'main/main.js' }),
    )
    try {
      renameSync(unfinished, folder)
    } catch {
      // Another run finished the same build first.
      rmSync(unfinished, { recursive: true, force: true })
    }
    dropOldBuilds(builds)
  }
  utimesSync(folder, new Date(), new Date())
  return folder
}

/** The build that installers are made of: no runtime of our own, no web pages. */
export async function buildForPackaging() {
  const folder = path.join(root, 'dist')
  rmSync(folder, { recursive: true, force: true })
  await buildProgram(folder, 'packaging')
}

if (process.argv[1] === import.meta.filename) console.log(await ensureBuild())
