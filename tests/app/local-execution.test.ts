/*
 * Lets the program carry out missions on this computer with a scripted Codex, and disturbs it by
 * kills, a renamed organization, a closed window and a vanished starter. `start()` prepares the
 * tools, a linked repository and an otherwise empty list of missions. A test then gives Codex its
 * script with `codex.play` before calling `mission()`, since the program may pick the mission up
 * at once. Progress is followed in the mission's row in the cloud. The folder `tools` is new for
 * each test and holds the scripts as well as their traces.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { execFileSync } from 'node:child_process'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addMission, missions } from '../../cloud/agents/missions.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'
import { scriptedCodex } from '../support/execution-host.ts'
import { Program } from '../support/program.ts'

/** How often the program is killed: a few times a day, and 20 times or more when somebody asks for it. */
const CRASHES = Number(process.env['QUILLON_CRASHES'] ?? 3)

let program: Program | undefined
let tools: string
beforeEach(() => {
  tools = mkdtempSync(path.join(os.tmpdir(), 'quillon-tools-'))
})
// The program ends before the folder goes, because the tools it may still be running live in
// there.
afterEach(async () => {
  await program?.dispose()
  rmSync(tools, { recursive: true, force: true })
})

/** A signed-in program with a scripted Codex, one linked repository, and local execution switched on. */
async function start() {
  const codex = scriptedCodex(tools)
  // All four names get a script, so that tools really installed further along PATH aren't found.
  // Only `codex` does something; the others fail at once.
  for (const name of ['claude', 'cursor-agent', 'cursor', 'codex'])
    writeFileSync(path.join(tools, name), `#!/bin/sh\n${name === 'codex' ? codex.script : 'exit 1'}\n`, { mode: 0o755 })
  // The folder comes first in PATH and therefore wins over the inherited entries. CODEX_HOME lies
  // in it too, away from the user's own settings.
  program = await Program.start({
    as: 'ada',
    env: { PATH: `${tools}${path.delimiter}${process.env['PATH']}`, CODEX_HOME: path.join(tools, '.codex') },
  })
  const repository = path.join(program.home, 'atlas')
  mkdirSync(repository)
  execFileSync('git', ['init', '--quiet', repository])
  const registry = new RepositoryRegistryService(program.dataFile('repositories.json'))
  const { id } = await registry.addRepository(repository)
  await registry.linkProject(id, { workspaceId: WORKSPACE, projectId: 'atlas', projectName: 'Atlas' })
  const { cloud } = program.cloud
  // Missions that are there from the beginning would also be candidates for the runner and would
  // disturb the counts of starts.
  for (const mission of missions(cloud).all()) missions(cloud).remove(mission.id)
  // The workspace is chosen before local execution is switched on, so the switch applies with the
  // right workspace selected.
  await program.page.evaluate(async (workspace) => {
    await window.quillon!.workspaces.select(workspace)
    await window.quillon!.localExecution.setSettings({ enabled: true })
  }, WORKSPACE)
  // A function, because the test with the kills needs a fresh mission in each round.
  const mission = () =>
    addMission(cloud, {
      workspaceId: WORKSPACE,
      agentUserId: 'agent',
      launcherUserId: PEOPLE.ada,
      objective: 'Write result.txt',
      executionMode: 'local_desktop',
      allowedToolIds: [...LOCAL_NATIVE_TOOL_IDS],
      project: { id: 'atlas', name: 'Atlas', githubRepoFullName: null },
    })
  return { codex, cloud, mission }
}

/** Says `double` when another run of the tool is alive, works for a moment, and finishes. */
const WORK = (folder: string) => `
for old in $(cat '${folder}/pids' 2>/dev/null); do
  [ -n "$(tr -d '\\0' < /proc/$old/cmdline 2>/dev/null)" ] && echo double >> '${folder}/log'
done
echo $$ >> '${folder}/pids'
progress Working
sleep 0.5
echo work > result.txt
finish`

// In each round a mission is begun, the program is killed at a random moment and opened again, and
// the mission has to complete. The time limit grows with the rounds: 3 of them get 60,000 + 3 ×
// 30,000 = 150,000 ms.
it(
  'survives being killed at any moment: every mission is done, by one runner at a time',
  async () => {
    const { codex, cloud, mission } = await start()
    // The script writes `double` into the folder of Codex's own log, which is how `codex.log()`
    // can show it below.
    codex.play(WORK(path.dirname(codex.file('log'))))
    for (let crash = 1; crash <= CRASHES; crash++) {
      const { id } = mission()
      // The log goes on through all rounds, so only the difference from this number tells the
      // starts of the current one.
      const before = codex.starts()
      const row = () => missions(cloud).get(id)!
      // Looks every 5 ms, so that the random delay begins close to the moment when the mission
      // leaves the queue.
      await vi.waitFor(() => expect(row().status).not.toBe('queued'), { timeout: 30_000, interval: 5 })
      // Up to 1.2 seconds, while the scripted work sleeps for half a second: the kill can fall
      // before, during or after it.
      await new Promise((done) => setTimeout(done, Math.random() * 1_200))
      const { status } = row()
      // At work means that Codex started in this round and its last log line is still a start,
      // with nothing logged after it.
      const wasAtWork = codex.starts() > before && codex.log().at(-1)!.startsWith('start')
      // SIGKILL can't be caught, so the program gets no chance to tidy up or to report anything.
      process.kill(program!.pid!, 'SIGKILL')
      // Opened again only after the old process is gone; two programs at once would spoil the test
      // for a second runner.
      await vi.waitFor(() => expect(program!.hasEnded()).toBe(true))
      await program!.open()
      await vi.waitFor(() => expect(row().status).toBe('completed'), { timeout: 30_000, interval: 20 })

      const interruptions = row().progress.filter(({ event }) => event === 'local_runner_interrupted').length
      const seen = { crash, status, wasAtWork, interruptions, starts: codex.starts() - before }
      // Killed at work, the mission must show exactly one interruption and a second start.
      // Otherwise the kill fell just before or after the work, and both outcomes are right: 1
      // start with 0 interruptions is as good as 2 starts with 1.
      const isExpected = wasAtWork
        ? interruptions === 1 && seen.starts === 2
        : interruptions <= 1 && seen.starts >= 1 && seen.starts <= 2
      expect(isExpected, JSON.stringify(seen)).toBe(true)
      expect(codex.log()).not.toContain('double')
    }
  },
  60_000 + CRASHES * 30_000,
)

it('finishes a mission though its organization gets another address meanwhile', async () => {
  const { codex, mission, cloud } = await start()
  // The three seconds of sleep leave time to change the address while the mission is running.
  codex.play('progress Working; sleep 3; progress Nearly; echo work > result.txt; finish')
  const { id } = mission()
  const row = () => missions(cloud).get(id)!
  await vi.waitFor(() => expect(row().progress.length).toBeGreaterThan(1), { timeout: 30_000, interval: 50 })
  const { page } = program!
  await program!.goTo('/o/acme/settings#info')
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  // No field is chosen here: the keys go to whatever has the focus after Edit was pressed.
  await page.keyboard.type('acme-pottery')
  await page.keyboard.press('Enter')
  await page.waitForFunction(() => location.hash.startsWith('#/o/acme-pottery/settings'))
  // Makes sure that the change really fell into the run; a mission already completed would prove
  // nothing.
  expect(row().status).toBe('running')
  await vi.waitFor(() => expect(row().status).toBe('completed'), { timeout: 30_000, interval: 50 })
  // A link from before leads on.
  await program!.goTo('/o/acme/w/default/team')
  await page.getByRole('heading', { name: 'Team', exact: true }).waitFor()
}, 90_000)

it('asks before its end would stop a mission, and keeps the window when the user would rather go on', async () => {
  const { codex, cloud, mission } = await start()
  codex.play('progress Working; exec sleep 60')
  const asked = path.join(tools, 'asked')
  const answer = (code: number) =>
    writeFileSync(path.join(tools, 'zenity'), `#!/bin/sh\necho "$*" >> '${asked}'\nexit ${code}\n`, { mode: 0o755 })
  // Text containing the option once splits into 2 pieces, which makes 1 question. Before the first
  // one the file doesn't exist and reading throws, which `vi.waitFor` takes as a reason to try
  // again.
  const questions = () => readFileSync(asked, 'utf8').split('--question').length - 1
  const close = () => program!.page.evaluate(() => window.quillon!.windowControls.close())
  const { id } = mission()
  const row = () => missions(cloud).get(id)!
  await vi.waitFor(() => expect(row().progress.length).toBeGreaterThan(1), { timeout: 30_000, interval: 50 })

  answer(1)
  await close()
  await vi.waitFor(() => expect(questions()).toBe(1), 10_000)
  expect(readFileSync(asked, 'utf8')).toContain('--cancel-label=Keep running')
  expect(await program!.page.evaluate(() => window.quillon!.localExecution.snapshot())).toMatchObject({ active: true })
  expect(row().status).toBe('running')

  answer(0)
  await close()
  await vi.waitFor(() => expect(program!.hasEnded()).toBe(true), 15_000)
  // One question for each attempt to close, and the mission that was stopped by the end counts as
  // failed.
  expect([questions(), row().status]).toEqual([2, 'failed'])
}, 60_000)

it('asks nobody when whoever started it is gone', async () => {
  const { codex, cloud, mission } = await start()
  codex.play('progress Working; exec sleep 60')
  const asked = path.join(tools, 'asked')
  // If the dialog were opened, it would leave the file behind and then hang for a minute, longer
  // than the wait for the end below.
  writeFileSync(path.join(tools, 'zenity'), `#!/bin/sh\ntouch '${asked}'\nexec sleep 60\n`, { mode: 0o755 })
  const { id } = mission()
  await vi.waitFor(() => expect(missions(cloud).get(id)!.status).toBe('running'), { timeout: 30_000, interval: 50 })
  program!.abandon()
  await vi.waitFor(() => expect(program!.hasEnded()).toBe(true), 15_000)
  // Checked only after the program has ended, when it can't ask any more.
  expect(existsSync(asked)).toBe(false)
}, 60_000)
