// `npm run bench`: runs the measurements of tests/bench and prints what they found. `npm run bench -- relay` runs those
// whose file name contains the word.
import { spawnSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import path from 'node:path'
import { ensureBuild } from './build.mjs'
import { ensureBrowser, ensurePackages } from './setup.mjs'

const folder = path.join(import.meta.dirname, '..', 'tests', 'bench')

// The measurements are TypeScript, so this file starts itself again with the loader.
if (!process.execArgv.includes('tsx')) {
  await ensurePackages()
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', import.meta.filename, ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: { ...process.env, ELECTRON_OVERRIDE_DIST_PATH: '/nowhere', QUILLON_BROWSER: await ensureBrowser() },
  })
  process.exit(status ?? 1)
}

process.env.QUILLON_BUILD = await ensureBuild()
const { measurePaintedChange } = await import(path.join(folder, 'empty-page.ts'))
const wanted = process.argv.slice(2)
const files = readdirSync(folder)
  .filter((file) => file.endsWith('.ts') && (wanted.length === 0 || wanted.some((word) => file.includes(word))))
  .toSorted()

const round = (value) => (Math.abs(value) < 10 ? Math.round(value * 10) / 10 : Math.round(value))
const rows = []
let paintedChange
for (const file of files) {
  const { default: bench } = await import(path.join(folder, file))
  if (!bench) continue // a helper of the others
  console.log(`${bench.name} …`)
  try {
    for (const { what, value, unit, bar, isPainted } of await bench.run()) {
      if (isPainted) paintedChange ??= await measurePaintedChange()
      const own = isPainted ? value - paintedChange : value
      rows.push([bench.name, what, `${round(own)} ${unit}`, bar === undefined ? '' : `${round(bar)} ${unit}`])
    }
  } catch (error) {
    rows.push([bench.name, 'failed', error.message.split('\n')[0], ''])
    process.exitCode = 1
  }
}

if (paintedChange) rows.push(['an empty page', 'a change painted, taken off above', `${round(paintedChange)} ms`, ''])
const table = [['', 'what', 'measured', 'bar'], ...rows]
const widths = table[0].map((_, column) => Math.max(...table.map((row) => row[column].length)))
console.log()
for (const row of table)
  console.log(
    row
      .map((text, column) => text.padEnd(widths[column]))
      .join('  ')
      .trimEnd(),
  )
// A measurement may leave a connection behind that would keep this process waiting.
process.exit()
