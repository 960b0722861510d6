import { spawn } from 'node:child_process'
import { readdirSync } from 'node:fs'
import os from 'node:os'
import type { Page } from 'playwright-core'
import { expect, it, vi } from 'vitest'
import { attach } from '../support/attach.ts'
import { visit } from '../support/cloud-visitor.ts'
import { processesWith } from '../support/processes.ts'

const folders = () => readdirSync(os.tmpdir()).filter((name) => name.startsWith('quillon-dev-'))

/** Starts `npm run dev`, and signs ada in once its window is up. */
async function begin(mark: string) {
  const npm = spawn('npm', ['run', 'dev', '--', '--remote-debugging-port=0', mark], {
    env: { ...process.env, QUILLON_RUNTIME: 'own' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let output = ''
  npm.stdout.setEncoding('utf8').on('data', (text: string) => (output += text))
  await vi.waitFor(() => expect(output).toContain('The window is up'), 100_000)
  const cloud = { url: /its cloud on (http:\S+\d)/.exec(output)![1]! }
  const { page, open } = await attach(/DevTools listen on port (\d+)/.exec(output)![1]!)
  await open('/o/acme/w/default/team')
  return { npm, mark, cloud, page }
}

/** What the cloud of a running program answers it. */
const projectsOf = (page: Page) =>
  page.evaluate(async () => {
    const { bodyBase64 } = await window.quillon!.api.fetch({ path: '/orgs/acme/workspaces/default/projects' })
    return atob(bodyBase64!)
  })

it('`npm run dev` runs twice side by side, each with a cloud of its own, and leaves nothing behind', async () => {
  const marks = ['one', 'two'].map((name) => `--started-by=${name}-${process.pid}`)
  const [one, two] = await Promise.all([begin(marks[0]!), begin(marks[1]!)])
  try {
    const ada = await visit(one.cloud, 'ada')
    await ada('POST', '/orgs/acme/workspaces/default/projects', { name: 'Only here' })
    expect(await projectsOf(one.page)).toContain('Only here')
    expect(await projectsOf(two.page)).not.toContain('Only here')

    one.npm.kill('SIGKILL')
    await vi.waitFor(() => expect(processesWith(one.mark)).toEqual([]), 20_000)
    await vi.waitFor(() => expect(folders()).toHaveLength(1), 15_000)
    expect(await projectsOf(two.page)).toContain('Mobile app 2.0')
  } finally {
    one.npm.kill('SIGKILL')
    two.npm.kill('SIGTERM')
  }
  await vi.waitFor(() => expect(processesWith(two.mark)).toEqual([]), 20_000)
  await vi.waitFor(() => expect(folders()).toEqual([]), 15_000)
})
