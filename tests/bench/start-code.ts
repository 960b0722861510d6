import { execFileSync } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Bench } from './bench.ts'

const ROOT = path.join(import.meta.dirname, '..', '..')
const SOURCES = ['shared', 'bridge', 'main', 'runtime', 'renderer', 'tools', 'package.json', 'package-lock.json']
/** As many as the program will have once every screen stands. */
const TEXTS = 8900
const FEATURES = 20
const WORDS = 'card board agent mission project column answer review document team move open save choose later'.split(
  ' ',
)

/** Texts as a feature would have them: none is the same, so that nothing shrinks more than real ones do. */
function makeUpTexts(folder: string) {
  const each = Math.round(TEXTS / FEATURES)
  for (let feature = 0; feature < FEATURES; feature++) {
    const lines = Array.from({ length: each }, (_, at) => {
      const words = Array.from({ length: 6 }, (_, place) => WORDS[(at * (place + 3) + feature * 7) % WORDS.length])
      return `  'madeUp${feature}.text${at}': 'The ${words.join(' ')} ${at}.',`
    })
    for (const language of ['en', 'fr']) {
      const home = path.join(folder, 'renderer', 'locales', language, `made-up-${feature}`)
      mkdirSync(home)
      writeFileSync(path.join(home, 'texts.ts'), `export default {\n${lines.join('\n')}\n}\n`)
    }
  }
}

/** What the page loads before its first screen: the entry with all that it imports, and one language. */
function startCode(renderer: string) {
  const assets = path.join(renderer, 'assets')
  const page = readFileSync(path.join(renderer, 'index.html'), 'utf8')
  const entries = [...page.matchAll(/src="\.\/assets\/([^"]+\.js)"/g)].map(([, name]) => name!)
  const language = readdirSync(assets).find((name) => /^en-.*\.js$/.test(name))!
  const files = new Set([...entries, language])
  let size = 0
  for (const file of files) {
    const code = readFileSync(path.join(assets, file), 'utf8')
    size += gzipSync(code).length
    for (const [, name] of code.matchAll(/(?:from|import)\s*"\.\/([^"]+\.js)"/g)) files.add(name!)
  }
  return { size: size / 1000, count: files.size }
}

export default {
  name: 'start code',
  async run() {
    const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-start-code-'))
    try {
      for (const source of SOURCES) cpSync(path.join(ROOT, source), path.join(folder, source), { recursive: true })
      symlinkSync(path.join(ROOT, 'node_modules'), path.join(folder, 'node_modules'))
      makeUpTexts(folder)
      const built = execFileSync(process.execPath, ['tools/build.mjs'], { cwd: folder, encoding: 'utf8' })
      const { size, count } = startCode(path.join(built.trim().split('\n').at(-1)!, 'renderer'))
      return [
        { what: `with ${TEXTS} more texts, compressed`, value: size, unit: 'kB', bar: 350 },
        { what: 'in so many files', value: count, unit: '', bar: 12 },
      ]
    } finally {
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Bench
