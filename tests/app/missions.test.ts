import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeAll, afterAll, expect, it, vi } from 'vitest'
import { missions } from '../../cloud/agents/missions.ts'
import { attentions, comments } from '../../cloud/projects/card-talk.ts'
import { changeCard } from '../../cloud/projects/cards.ts'
import { agentUserId } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import type { ModelStep } from '../support/fake-model.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { startRealTool } from '../support/real-tools.ts'
import { textIn } from '../support/texts.ts'

let codex: Awaited<ReturnType<typeof startRealTool>>
let program: Program | undefined
beforeAll(async () => {
  codex = await startRealTool('codex')
}, 300_000)
afterEach(async () => {
  await program?.dispose()
  program = undefined
})
afterAll(() => codex.dispose())

const WORDS = {
  en: {
    slug: 'default',
    first: 'I read the code first.',
    command: 'Runs sleep 3',
    said: 'The checkout has three steps now.',
    report: (said: string) =>
      `**Summary**\n${said} See \`src/steps.ts\`.\n\n**Changes**\n- src/steps.ts\n\n**Verification**\n12 tests passed, 0 tests failed\n\n**Blockers**\nNone.`,
  },
  fr: {
    slug: 'atelier',
    first: 'Je lis d’abord le code.',
    command: 'Lance sleep 3',
    said: 'Le panier a maintenant trois étapes.',
    report: (said: string) =>
      `**Résumé**\n${said} Voir \`src/steps.ts\`.\n\n**Changements**\n- src/steps.ts\n\n**Vérification**\nAucun test n’a échoué\n\n**Bloqueurs**\nAucun.`,
  },
}

const result = (fields: object) =>
  `QUILLON_RESULT: ${JSON.stringify({
    resolutionStatus: 'done',
    objectiveMet: true,
    outputVariables: {},
    verification: { status: 'passed', summary: 'Ran the tests' },
    remainingWork: [],
    completedSubtaskIds: [],
    completedChecklistItemIds: [],
    ...fields,
  })}`

/** A card whose agent works in a repository of this computer. */
async function openCard(language: Language) {
  const place = PLACES.find((other) => other.language === language)!
  const { workspaceId, web: project } = place
  const { PATH = '', OPENAI_API_KEY = '' } = process.env
  program = await Program.start({ language, as: SPEAKERS[language], env: { PATH, OPENAI_API_KEY } })
  const { page } = program
  const { cloud } = program.cloud
  for (const { id } of missions(cloud).all()) missions(cloud).remove(id)
  for (const { id } of attentions(cloud).all()) attentions(cloud).remove(id)
  const card = place.cards.checkout
  changeCard(cloud, card.id, { assigneeIds: [agentUserId(place, 'quill')] })
  const registry = new RepositoryRegistryService(program.dataFile('repositories.json'))
  const { id } = await registry.addRepository(codex.repository)
  await registry.linkProject(id, { workspaceId, projectId: project.id, projectName: project.name })
  await page.evaluate(async (workspace) => {
    await window.quillon!.workspaces.select(workspace)
    await window.quillon!.localExecution.setSettings({ enabled: true })
  }, workspaceId)
  await program.goTo(`/o/acme/w/${WORDS[language].slug}/projects/${project.id}?view=tasks&card=${card.id}`)
  const panel = page.getByRole('dialog').filter({ hasText: card.title })
  const button = (key: TextKey) => panel.getByRole('button', { name: textIn(language, key), exact: true })
  return { cloud, page, panel, button, card, run: () => missions(cloud).all().at(-1) }
}

it.each<Language>(['en', 'fr'])(
  'follows an agent from its start to its report: %s',
  async (language) => {
    const { first, command, said, report } = WORDS[language]
    mkdirSync(path.join(codex.repository, 'src'), { recursive: true })
    writeFileSync(path.join(codex.repository, 'src/steps.ts'), 'export const steps = 4\n')
    const steps: ModelStep[] = [
      { say: first, tool: 'exec_command', input: { cmd: 'ls src' } },
      { tool: 'exec_command', input: { cmd: 'sleep 3; echo "export const steps = 3" > src/steps.ts' } },
    ]
    codex.play(({ results }) => steps[results] ?? { answer: `${report(said)}\n\n${result({})}` })

    const { cloud, page, panel, button, card, run } = await openCard(language)
    await button('card.mission.run').click()
    await button('aiActivity.action.cancelMission').waitFor()
    await panel.getByText(command).first().waitFor({ timeout: 60_000 })
    expect(await button('card.mission.run').count()).toBe(0)
    await program!.look('mission-running', '[role=dialog]')

    await vi.waitFor(() => expect(run()?.status).toBe('completed'), { timeout: 60_000, interval: 20 })
    const endedAt = Date.now()
    await panel.getByText(said).waitFor()
    expect(Date.now() - endedAt).toBeLessThan(3000)
    await button('card.mission.replay').waitFor()
    await page.waitForTimeout(2500)
    expect(await panel.getByText(said).count()).toBe(1)
    expect(await panel.getByText('QUILLON_RESULT').count()).toBe(0)
    expect(comments(cloud).of('taskId', card.id).at(-1)!.content).toContain(said)
    await program!.look('mission-report', '[role=dialog]')

    await panel.getByText('src/steps.ts').first().click()
    await page.getByText('export const steps = 3').waitFor()
    await program!.look('mission-file')
  },
  180_000,
)

it('goes on by itself after the cloud was away, and shows what came while nothing was heard', async () => {
  const { said, report } = WORDS.en
  const wait = { tool: 'exec_command', input: { cmd: 'sleep 9; echo done > result.txt' } }
  codex.play(({ results }) => (results ? { answer: `${report(said)}\n\n${result({})}` } : wait))
  const { cloud, page, panel, button, run } = await openCard('en')
  await button('card.mission.run').click()
  await panel.getByText('Runs sleep 9').waitFor({ timeout: 60_000 })
  cloud.faults.add({ kind: 'refuse', status: 503, times: Infinity })
  cloud.realtime.drop()
  await page.waitForTimeout(10_000)
  expect(await button('card.mission.replay').count()).toBe(0)
  cloud.faults.clear()
  await vi.waitFor(() => expect(run()?.status).toBe('completed'), { timeout: 60_000, interval: 50 })
  await panel.getByText(said).waitFor({ timeout: 10_000 })
  await button('card.mission.replay').waitFor()
}, 180_000)
