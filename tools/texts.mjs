// The two text tables say the same things: no key twice, the same placeholders, plural texts in pairs; apostrophes
// are typographic, and French readers are « tu ». Texts of one feature, which load with it, are shown by nobody
// else.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { register } from 'tsx/esm/api'

register()
const locales = path.join(import.meta.dirname, '..', 'renderer', 'locales')
const problems = []
/** The feature of each text that doesn't load at the start. */
const owners = new Map()

async function load(language) {
  const table = new Map()
  for (const file of readdirSync(path.join(locales, language), { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.ts')) continue
    const { default: texts } = await import(path.join(locales, language, file))
    const folder = path.dirname(file)
    for (const [key, text] of Object.entries(texts)) {
      if (table.has(key)) problems.push(`${language}: ${key} stands in ${file} and elsewhere`)
      table.set(key, text)
      if (folder !== '.') owners.set(key.replace(/_(one|other)$/, ''), folder)
    }
  }
  return table
}

const placeholders = (text) =>
  [...new Set([...text.matchAll(/\{\{(\w+)\}\}/g)].map(([, name]) => name))]
    .toSorted((a, b) => a.localeCompare(b))
    .join()

const [en, fr] = await Promise.all([load('en'), load('fr')])
for (const [key, text] of en) {
  if (text.includes("'")) problems.push(`en: ${key} has a straight apostrophe, which texts write as ’`)
  const french = fr.get(key)
  if (french === undefined) problems.push(`fr: ${key} is missing`)
  // A singular text may leave its count out, in one language or in both.
  else if (!key.endsWith('_one') && placeholders(text) !== placeholders(french))
    problems.push(`${key}: {{${placeholders(text)}}} in English, {{${placeholders(french)}}} in French`)
  const twin = key.replace(/_(one|other)$/, (_, form) => (form === 'one' ? '_other' : '_one'))
  if (!en.has(twin)) problems.push(`${key}: ${twin} is missing`)
}
for (const [key, text] of fr) {
  if (!en.has(key)) problems.push(`fr: ${key} is not an English key`)
  if (text.includes("'")) problems.push(`fr: ${key} has a straight apostrophe, which texts write as ’`)
  if (/(?<![\p{L}-])(vous|votre|vos|vôtres?)(?!\p{L})/iu.test(text))
    problems.push(`fr: ${key} says « vous »: say « tu »`)
  if (key.endsWith('_one') && /(?<![\w}])1 /.test(text))
    problems.push(`fr: ${key} says 1 where French also says it of 0: write {{count}}`)
}

const renderer = path.join(locales, '..')
/** The texts that a feature says it borrows. */
function borrowed(file) {
  const index = path.join(renderer, ...file.split(path.sep).slice(0, 2), 'index.ts')
  if (!file.startsWith('features') || !existsSync(index)) return []
  const [, names = ''] = /\btexts: \[([^\]]*)\]/.exec(readFileSync(index, 'utf8')) ?? []
  return [...names.matchAll(/'([^']+)'/g)].map(([, name]) => name)
}
for (const file of readdirSync(renderer, { recursive: true, encoding: 'utf8' })) {
  if (!/\.tsx?$/.test(file) || /\.test\.tsx?$/.test(file) || file.startsWith('locales')) continue
  const folders = file.split(path.sep)
  /** What a feature offers is named before its own texts load. */
  const isOffer = /^features\/[^/]+\/index\.ts$/.test(folders.join('/'))
  const foreign = new Set()
  for (const [, key] of readFileSync(path.join(renderer, file), 'utf8').matchAll(/'([\w-]+(?:\.[\w-]+)+)'/g)) {
    const owner = owners.get(key)
    if (owner && (isOffer || !folders.includes(owner))) foreign.add(`${key} of ${owner}/`)
  }
  const isScreen = file.startsWith('features') && !isOffer
  const lent = foreign.size && isScreen ? borrowed(file) : []
  const advice = isScreen
    ? "name the folder in its feature's `texts`"
    : 'such a text stands in a file of `locales/*/`, beside the folders'
  for (const name of foreign)
    if (!lent.some((folder) => name.endsWith(` of ${folder}/`)))
      problems.push(`${file} shows ${name}, which may not have loaded: ${advice}`)
}

if (problems.length) {
  console.error(problems.join('\n'))
  process.exit(1)
}
