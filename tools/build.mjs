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
import { pageOptions } from './page.mjs'
import { root } from './setup.mjs'

const MAIN_SOURCES = ['shared', 'bridge', 'main', 'runtime', 'tools/build.mjs', 'package.json', 'package-lock.json']
const SOURCES = [...MAIN_SOURCES, 'renderer', 'tools/page.mjs']
const KEEP_MS = 24 * 60 * 60_000

function filesBelow(entry) {
  const full = path.join(root, entry)
  if (statSync(full).isFile()) return [entry]
  return readdirSync(full, { recursive: true, withFileTypes: true })
    .filter((file) => file.isFile() && !/\.test\.tsx?$/.test(file.name))
    .map((file) => path.relative(root, path.join(file.parentPath, file.name)))
    .toSorted()
}

function fingerprint(purpose, sources) {
  const hash = createHash('sha256').update(purpose)
  for (const file of sources.flatMap(filesBelow)) hash.update(file).update(readFileSync(path.join(root, file)))
  return hash.digest('hex').slice(0, 16)
}

const isCode = /^(?!.*[\\/]locales[\\/])/
const feature = (page) => `features/${page}`
/** Tells of a module whether these pages need it, or are it. */
function neededBy(...pages) {
  const needed = new Set()
  return (id, build) => {
    if (!needed.size) {
      for (const page of pages) {
        const file = path.join(root, 'renderer', page)
        // Without it the first screens would grow, and nobody would hear of it.
        if (!existsSync(file)) throw new Error(`${file}, which tools/build.mjs names, is not there.`)
        // The builder names modules with slashes, on Windows too.
        needed.add(file.replaceAll(path.sep, '/'))
      }
      for (const one of needed) for (const next of build.getModuleInfo(one)?.importedIds ?? []) needed.add(next)
    }
    return needed.has(id)
  }
}
/** All that shows before somebody has signed in. */
const isForSignIn = neededBy(
  ...['sign-in/AuthPages.tsx', 'persona/PellFairyScene.tsx', 'window-controls/WindowControls.tsx'].map(feature),
)
/** What stands around every screen of signed-in people. */
const isForFrame = neededBy(
  'frame.tsx',
  ...[
    'desktop/processes/ProcessManagerMenu.tsx',
    'desktop/setup/WorkspaceTasks.tsx',
    'desktop/top-bar/DesktopBuildBadge.tsx',
    'desktop/top-bar/LocalRunnersButton.tsx',
    'desktop/updates/DesktopUpdateBanner.tsx',
    'desktop/updates/DesktopUpdateMark.tsx',
  ].map(feature),
)
/** The first screen of a workspace, with the widgets that it has from the start. */
const isForHome = neededBy(
  ...['dashboard/DashboardPage.tsx', 'cockpit/board/CockpitBoard.tsx'].map(feature),
  ...[
    'flow/gateLatency',
    'horizon/agentFleet',
    'horizon/aiBudget',
    'horizon/dashboardMetrics',
    'horizon/knowledgeContext',
    'horizon/projectsOverview',
    'horizon/roadmap',
    'pilotage/activity',
  ].map((widget) => feature(`cockpit/widgets/${widget}.widget.tsx`)),
)
/**
 * What the page always needs comes in one file, since each further one delays the first picture, and so does what many
 * screens share. The rest is shared by exactly those that use it: pieces that were merged by size would need one
 * another, and each screen all of them. Texts stay by themselves: each is for one language.
 */
const CODE = [
  { name: 'start', tags: ['$initial'] },
  {
    name: 'basics',
    test: isCode,
    isIn: (...module) => isForSignIn(...module) && (isForFrame(...module) || isForHome(...module)),
  },
  { name: 'frame', test: isCode, isIn: isForFrame },
  { name: 'home', test: isCode, isIn: isForHome },
  { name: 'sign-in', test: isCode, isIn: isForSignIn, minShareCount: 2 },
  { name: 'common', test: isCode, minShareCount: 20 },
  { name: 'shared', minShareCount: 2, entriesAware: true },
].map(({ name, isIn, ...group }, at, { length }) => ({
  ...group,
  name: isIn ? (id, build) => (isIn(id, build) ? name : null) : name,
  debugName: name,
  priority: length - at,
}))
/** A shared piece would be called after all its screens. */
const nameOf = ({ name }) => `assets/${name.split('~')[0]}-[hash].js`

async function buildPage(outDir, kind, purpose) {
  // Tests build too, and their setting would give everybody React's slow half.
  process.env.NODE_ENV = 'production'
  const [{ build }, { tsImport }] = await Promise.all([import('vite'), import('tsx/esm/api')])
  const { LOCAL_DEV_API_URL, LOCAL_DEV_WEB_ORIGIN } = await tsImport('../shared/addresses.ts', import.meta.url)
  const isDevelopment = purpose === 'development'
  const addresses = () => isDevelopment && { cloud: LOCAL_DEV_API_URL, app: LOCAL_DEV_WEB_ORIGIN }
  await build({
    ...(await pageOptions({ kind: JSON.stringify(kind), isDevelopment, addresses })),
    base: kind === 'web' ? '/' : './',
    build: {
      outDir,
      emptyOutDir: true,
      chunkSizeWarningLimit: 1500,
      // Files that need each other still run each module after those that it imports.
      rolldownOptions: {
        // What a feature lends to others it also uses itself.
        checks: { ineffectiveDynamicImport: false },
        output: { codeSplitting: { groups: CODE }, chunkFileNames: nameOf, strictExecutionOrder: true },
      },
    },
  })
}

async function buildMain(folder, extra = []) {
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

/** Gives the folder of an up-to-date build; builds it when there is none. */
async function ensure(purpose, sources, build) {
  const builds = path.join(root, 'build')
  const folder = path.join(builds, fingerprint(purpose, sources))
  if (!existsSync(folder)) {
    const unfinished = `${folder}.${randomUUID()}`
    mkdirSync(unfinished, { recursive: true })
    await build(unfinished)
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

/** The whole program, for `npm start` and tests. */
export const ensureBuild = () =>
  ensure('development', SOURCES, (folder) =>
    Promise.all([
      buildMain(folder, RUNTIME),
      buildPage(path.join(folder, 'renderer'), 'desktop', 'development'),
      buildPage(path.join(folder, 'web'), 'web', 'development'),
    ]),
  )

/** The program without a page, which a development server shows instead. */
export const ensureMainBuild = () => ensure('main', MAIN_SOURCES, (folder) => buildMain(folder, RUNTIME))

/** The build that installers are made of: no runtime of our own, no web pages. */
export async function buildForPackaging() {
  const folder = path.join(root, 'dist')
  rmSync(folder, { recursive: true, force: true })
  await Promise.all([buildMain(folder), buildPage(path.join(folder, 'renderer'), 'desktop', 'packaging')])
}

if (process.argv[1] === import.meta.filename) console.log(await ensureBuild())
