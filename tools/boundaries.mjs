// Who may import whom. Every half of the program knows only what it needs, from the first commit on. And no two
// features offer the same address or panel: only one of them would ever be seen.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { register } from 'tsx/esm/api'

register()
const root = path.join(import.meta.dirname, '..')
const LAYERS = ['core', 'api', 'contexts', 'ui', 'shell', 'features']
const ALLOWED = {
  shared: ['shared'],
  bridge: ['bridge', 'shared'],
  main: ['main', 'shared'],
  runtime: ['runtime'],
  renderer: ['renderer', 'shared'],
  // The cloud speaks the records that the page's client reads.
  cloud: ['cloud', 'shared', 'renderer/api', 'renderer/core'],
}
/** The local cloud, from the ground up; rooms of one floor do not know each other. */
const FLOORS = [
  ['server'],
  ['agents'],
  ['projects'],
  ['chat', 'documents', 'mail', 'people', 'pilotage', 'pipelines'],
  ['work'],
  ['routes', 'seed', 'main.ts'],
]
const ELECTRON = new Set(['main/main.ts', 'main/window.ts', 'main/bridge.ts', 'main/compose.ts', 'bridge/bridge.ts'])
const CLOUD_CALLERS_IN_UI = /^renderer\/ui\/(markdown\/|TranslateField)/

const IMPORT =
  /^\s*(?:import|export)\s+(type\s+)?(?:[^'"`;]*?\sfrom\s+)?['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)/gm

const layerOf = (file) => LAYERS.indexOf(file.split('/')[1])
const featureOf = (file) => /^renderer\/features\/([^/]+)\//.exec(file)?.[1]

function refusal(file, target, isType) {
  const half = file.split('/')[0]
  if (target === 'electron' && !isType && !ELECTRON.has(file)) return 'only the entry files of main/ use the host'
  if (!target.includes('/') || !ALLOWED[half]) return
  if (!ALLOWED[half].some((folder) => target.startsWith(`${folder}/`))) return `${half}/ may not know it`
  if (half === 'cloud' && target.startsWith('cloud/')) {
    const [from, to] = [file, target].map((name) => name.split('/')[1])
    const [above, below] = [from, to].map((room) => FLOORS.findIndex((floor) => floor.includes(room)))
    if (from !== to && above <= below) return `cloud/${from}/ does not stand above ${to}/`
  }
  if (half !== 'renderer' || !target.startsWith('renderer/')) return
  if (target.startsWith('renderer/locales/') && !/^renderer\/(core|locales)\//.test(file))
    return 'only core/ loads texts'
  const [from, to] = [layerOf(file), layerOf(target)]
  if (from < 0 || to < 0) return
  if (to > from) return `${LAYERS[from]}/ stands below ${LAYERS[to]}/`
  if (LAYERS[from] === 'ui' && LAYERS[to] === 'api' && !isType && !CLOUD_CALLERS_IN_UI.test(file))
    return 'a control makes no cloud calls'
  const other = featureOf(target)
  if (other && other !== featureOf(file) && target !== `renderer/features/${other}/public.ts`)
    return `features meet through features/${other}/public.ts`
}

const problems = []
for (const half of Object.keys(ALLOWED)) {
  for (const entry of readdirSync(path.join(root, half), { recursive: true, encoding: 'utf8' })) {
    const file = `${half}/${entry.replaceAll(path.sep, '/')}`
    if (!/\.tsx?$/.test(file) || /\.test\.tsx?$/.test(file)) continue
    for (const [, type, fixed, lazy] of readFileSync(path.join(root, file), 'utf8').matchAll(IMPORT)) {
      const name = fixed ?? lazy
      const target = name.startsWith('.') ? path.posix.join(path.posix.dirname(file), name) : name
      const why = name.startsWith('.') || name === 'electron' ? refusal(file, target, Boolean(type)) : undefined
      if (why) problems.push(`${file} imports ${target}: ${why}`)
    }
  }
}
// The builds for development have the most screens.
globalThis.__QUILLON_DEVELOPMENT__ = true
const offers = new Map()
const features = path.join(root, 'renderer', 'features')
for (const name of readdirSync(features)) {
  const index = path.join(features, name, 'index.ts')
  if (!existsSync(index)) continue
  const { screens = [], panels = [] } = (await import(index)).default
  const addresses = screens.map((screen) => `the address "${screen.path.replace(/:\w+/g, ':…')}"`)
  for (const offer of new Set([...addresses, ...panels.map(({ type }) => `the panel "${type}"`)])) {
    const other = offers.get(offer)
    if (other) problems.push(`features/${name}/ and features/${other}/ both offer ${offer}`)
    offers.set(offer, name)
  }
}

if (problems.length) {
  console.error(problems.join('\n'))
  process.exit(1)
}
