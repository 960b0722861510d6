// `npm test`: the whole check. `npm test -- types lint` runs only the named parts, `npm test -- tests/app/shell.test.ts`
// only the tests of a file or folder.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { ensurePackages, root, testBrowser } from './setup.mjs'

const bin = (name) => path.join(root, 'node_modules', '.bin', name)

const STATIC = {
  types: [bin('tsc'), '-p', '.'],
  lint: [bin('oxlint'), '--type-aware', '.'],
  format: [bin('oxfmt'), '--check', '.'],
  boundaries: [process.execPath, 'tools/boundaries.mjs'],
  texts: [process.execPath, 'tools/texts.mjs'],
  'dead-code': [bin('knip')],
  packaging: [process.execPath, 'tools/package.mjs', '--validate'],
}
const TESTS = {
  unit: ['--project', 'node', '--project', 'page'],
  journeys: ['--project', 'journeys'],
}

function run(command, env = {}) {
  return new Promise((done) => {
    const started = performance.now()
    let output = ''
    const child = spawn(command[0], command.slice(1), { cwd: root, env: { ...process.env, ...env } })
    for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', (text) => (output += text))
    child.on('error', (error) => (output += error.message))
    child.on('close', (code) => done({ good: code === 0, output, seconds: (performance.now() - started) / 1000 }))
  })
}

const report = (name, { good, output, seconds }) => {
  console.log(`${good ? '✓' : '✗'} ${name} (${seconds.toFixed(1)} s)`)
  if (!good) console.log(output.trimEnd())
}

const isFile = (name) => existsSync(path.resolve(root, name))
const files = process.argv.slice(2).filter(isFile)
const wanted = process.argv.slice(2).filter((name) => !isFile(name))
const isWanted = (name) => (wanted.length === 0 && files.length === 0) || wanted.includes(name)
const unknown = wanted.filter((name) => !(name in STATIC) && !(name in TESTS))
if (unknown.length) {
  console.error(
    `There is no file and no part named ${unknown.join(', ')}. The parts: ${Object.keys({ ...STATIC, ...TESTS }).join(', ')}`,
  )
  process.exit(2)
}

await ensurePackages()
let failed = 0
let passed = 0

const statics = Object.entries(STATIC).filter(([name]) => isWanted(name))
await Promise.all(
  statics.map(async ([name, command]) => {
    const result = await run(command)
    report(name, result)
    if (result.good) passed++
    else failed++
  }),
)

const tests = Object.entries(TESTS).filter(([name]) => isWanted(name))
if (files.length) tests.push(['files', files])
if (tests.length) {
  // All in one run: while the last journeys wait for their browsers, the others have the processor.
  const name = tests.map(([part]) => part).join(', ')
  const env = name === 'unit' ? {} : { QUILLON_BROWSER: await testBrowser() }
  const file = path.join(os.tmpdir(), `quillon-tests-${process.pid}.json`)
  const which = tests.flatMap(([, part]) => part)
  const result = await run(
    [bin('vitest'), 'run', ...which, '--reporter=default', '--reporter=json', `--outputFile.json=${file}`],
    env,
  )
  report(name, result)
  try {
    const counts = JSON.parse(readFileSync(file, 'utf8'))
    passed += counts.numPassedTests
    failed += Math.max(counts.numFailedTests, result.good ? 0 : 1)
  } catch {
    failed++
  }
  rmSync(file, { force: true })
}

console.log(`${passed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
