/*
 * Runs the real `npm start` as a child process, waits for its output to say that the window is up,
 * then kills npm and checks that no process of that run survives. The random name of a temporary
 * folder doubles as the mark by which those processes are found.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { expect, it, vi } from 'vitest'
import { processesWith } from '../support/processes.ts'
import { removeFolder } from '../support/remove-folder.ts'

it('`npm start` opens the program, and leaves nothing behind even when it is killed', async () => {
  const home = mkdtempSync(path.join(os.tmpdir(), 'quillon-start-'))
  const mark = `--started-by=${path.basename(home)}`
  const npm = spawn('npm', ['start', '--', mark], {
    env: { ...process.env, XDG_CONFIG_HOME: home, QUILLON_RUNTIME: 'own' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  try {
    let output = ''
    npm.stdout.setEncoding('utf8').on('data', (text: string) => (output += text))
    await vi.waitFor(() => expect(output).toContain('The window is up'), 60_000)
    expect(output).toContain('Sign in as ada@acme.test')
    // SIGKILL cannot be caught, so npm gets no chance to stop its children; they have to notice by
    // themselves.
    npm.kill('SIGKILL')
    await vi.waitFor(() => expect(processesWith(mark)).toEqual([]), 10_000)
    // Unless a cloud was there already.
    const cloud = () =>
      fetch('http://127.0.0.1:3002/health').then(
        () => 'up',
        () => 'gone',
      )
    // Any HTTP answer counts as up, and only a failed connection as gone.
    if (output.includes('[cloud]')) await expect.poll(cloud, { timeout: 10_000 }).toBe('gone')
  } finally {
    // Covers a run that failed before the kill above.
    npm.kill()
    await removeFolder(home)
  }
})
