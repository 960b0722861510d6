import { readFileSync } from 'node:fs'
import { setTimeout as pause } from 'node:timers/promises'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { processTree } from '../support/processes.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

/** What a process takes, with its part of what it shares. */
const megabytes = (pid: number) =>
  Number(/^Pss:\s+(\d+) kB/m.exec(readFileSync(`/proc/${pid}/smaps_rollup`, 'utf8'))?.[1]) / 1024

export default {
  name: 'memory',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      await page.evaluate(
        (password) => window.quillon!.session.login({ email: 'ada@acme.test', password }),
        SEED_PASSWORD,
      )
      await page.reload()
      await page.getByText('Studio', { exact: true }).first().waitFor()
      await pause(10_000)
      const [main, ...browser] = processTree(program.pid!).map(megabytes)
      const all = browser.reduce((sum, value) => sum + value, main!)
      return [
        { what: 'all processes at rest', value: all, unit: 'MB', bar: 300 },
        { what: 'the main process alone', value: main!, unit: 'MB' },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
