import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'

const START = /The window is up, (\d+) ms/

/** From the start of the process to the window, to a page that knows who is signed in, and to their workspace. */
async function start(program: Program, hasCloud: boolean) {
  program.output = ''
  const before = performance.now()
  await program.open()
  await program.page.evaluate(() => window.quillon!.session.get())
  const user = performance.now() - before
  if (hasCloud) await program.page.getByText('Studio', { exact: true }).first().waitFor()
  return { window: Number(START.exec(program.output)?.[1]), user, workspace: performance.now() - before }
}

export default {
  name: 'start',
  async run() {
    const program = await Program.start()
    const { faults } = program.cloud.cloud
    const found: Measurement[] = []
    try {
      await program.page.evaluate(
        (password) => window.quillon!.session.login({ email: 'ada@acme.test', password }),
        SEED_PASSWORD,
      )
      for (const [cloud, kind] of [
        ['up', undefined],
        ['refusing', 'refuse'],
        ['silent', 'hang'],
      ] as const) {
        await program.quit()
        faults.clear()
        if (kind) faults.add({ path: '/auth/me', kind, status: 503, times: 1000 })
        const { window, user, workspace } = await start(program, !kind)
        if (!kind) {
          found.push({ what: 'window', value: window, unit: 'ms', bar: 1000 })
          found.push({ what: 'workspace on screen', value: workspace, unit: 'ms', bar: 1000 })
        }
        found.push({
          what: `signed-in user, cloud ${cloud}`,
          value: user,
          unit: 'ms',
          ...(kind ? { bar: 10_000 } : {}),
        })
      }
      return found
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
