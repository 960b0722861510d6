// The two text tables say the same things: no key twice, the same placeholders, plural texts in pairs; French
// apostrophes are typographic.
import { readdirSync } from 'node:fs'
import path from 'node:path'
import { register } from 'tsx/esm/api'

register()
const locales = path.join(import.meta.dirname, '..', 'renderer', 'locales')
const problems = []

async function load(language) {
  const table = new Map()
  for (const file of readdirSync(path.join(locales, language))) {
    const { default: texts } = await import(path.join(locales, language, file))
    for (const [key, text] of Object.entries(texts)) {
      if (table.has(key)) problems.push(`${language}: ${key} stands in ${file} and elsewhere`)
      table.set(key, text)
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
  if (text.includes("'")) problems.push(`fr: ${key} has a straight apostrophe, which French texts write as ’`)
}

if (problems.length) {
  console.error(problems.join('\n'))
  process.exit(1)
}
