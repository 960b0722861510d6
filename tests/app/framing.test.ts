/*
 * Follows a project from its brief through questions and a roadmap to a finished board, and
 * compares what the page shows with the cloud's own data. The first test reloads the page along
 * the way to show that progress survives; the others watch a colleague's build and go through a
 * failed and an incomplete one. The cloud's pace is the lever: a high value holds a build open
 * long enough to look at it, a low one lets it end. The helpers read the shared program, so a test
 * has to start it before it calls them.
 */
import { afterEach, expect, it } from 'vitest'
import { cards } from '../../cloud/projects/cards.ts'
import { drafts } from '../../cloud/projects/project-drafts.ts'
import { columnsOfScope, defaultScopeOf, projects } from '../../cloud/projects/projects.ts'
import { WORKSPACE, PEOPLE } from '../../cloud/seed/ids.ts'
import { PROJECTS } from '../../cloud/seed/plan.ts'
import { plannedPhases } from '../../cloud/work/prepared-plan.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/** Six seconds a card: enough to look at a build, and to load the page anew. */
const SLOW = 20
const HOME = '/o/acme/w/default'
const DRAFTS = '/orgs/acme/workspaces/default/project-drafts'

/**
 * Takes the page at the moment of the call, so it has to be called after the test has started its
 * program; an earlier call would find the last test's page, or none.
 */
function on(language: Language) {
  const { page } = program
  const t = textsIn(language)
  return {
    page,
    t,
    button: (name: string) => page.getByRole('button', { name, exact: true }),
    step: (title: TextKey) => page.getByRole('heading', { level: 2, name: t(title) }).waitFor(),
  }
}

/** What a project got: how often each title stands on its board, and its columns. */
function boardOf(projectId: string) {
  const { cloud } = program.cloud
  const titles = cards(cloud)
    .filter((card) => card.projectId === projectId)
    .map(({ title }) => title)
  const columns = columnsOfScope(cloud, defaultScopeOf(cloud, projectId)!.id).map(({ name }) => name)
  // A title counts as twice when its first place is not its own: for A, B, A, indexOf gives 0 at
  // place 2, so twice is [A].
  return { titles, twice: titles.filter((title, at) => titles.indexOf(title) !== at), columns }
}

it.each<Language>(['en', 'fr'])('leads from a brief to a board, over a reload at every step (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page, t, button, step } = on(language)
  await program.goTo(`${HOME}/new-project?fresh=1`)
  const name = page.getByLabel(t('project.create.name'))
  await name.fill('Repair café')
  await page.getByRole('button', { name: t('wizard.contextDocumentsLabel') }).click()
  const notes = { name: 'notes.md', mimeType: 'text/markdown', buffer: Buffer.from('Bring your toaster.') }
  await page.setInputFiles('input[type=file]', [notes])
  await page.getByText('notes.md').waitFor()
  await program.look('framing-brief')
  await page.reload()
  await expect.poll(() => name.inputValue()).toBe('Repair café')
  await page.getByText('notes.md').waitFor()

  await button(t('wizard.continueWithAI')).click()
  await page.getByText(t('wizard.framingLoadingTitle')).waitFor()
  await program.look('framing-waiting')
  await step('wizard.refiningTitle')
  const answer = page.getByRole('radio').first()
  await answer.click()
  await program.look('framing-questions')
  await page.reload()
  await expect.poll(() => answer.getAttribute('aria-checked')).toBe('true')
  await button(t('wizard.continueRefining')).click()
  await button(t('wizard.previousRounds_one' as 'wizard.previousRounds', { count: 1 })).click()
  await program.look('framing-second-round')
  await button(t('wizard.generateNow')).click()

  await step('wizard.roadmapTitle')
  await program.look('framing-roadmap')
  // The id is what follows new-project/ up to a question mark. It leads to the draft in the cloud,
  // whose first deliverable is then renamed on the page.
  const { draftId } = /new-project\/(?<draftId>[^?]+)/.exec(page.url())!.groups!
  const { title } = drafts(program.cloud.cloud).get(draftId!)!.roadmap!.phases[0]!.deliverables[0]!
  await button(title).click()
  // Selects the old title, so that typing replaces it instead of adding to it.
  await page.keyboard.press('Control+A')
  await page.keyboard.type('Ten toasters')
  await page.keyboard.press('Enter')
  await page.reload()
  await button('Ten toasters').waitFor()

  const toasters = page.getByText(/^Ten toasters: /).first()
  // More cards than one are still to come when the first is seen, also on a busy computer.
  program.cloud.cloud.pace = 4
  await button(t('wizard.createProjectBoard')).click()
  await toasters.waitFor()
  // Slowed only once a card is there: the first one comes soon, and the rest of the build outlasts
  // the picture and the reload.
  program.cloud.cloud.pace = SLOW
  await program.look('framing-building')
  await page.reload()
  await toasters.waitFor()
  program.cloud.cloud.pace = 0.1
  await page.waitForURL(/\/projects\//)
  await toasters.waitFor()
  const { id } = projects(program.cloud.cloud).find((project) => project.name === 'Repair café')!
  // After a reload in the middle of the build no title may stand twice, as it would if a part were
  // built again. The object with length 4 checks the number of columns, not their names.
  expect(boardOf(id)).toMatchObject({ twice: [], columns: { length: 4 } })
})

it('shows a colleague the end of a build, and builds no second board', async () => {
  program = await Program.start({ as: 'ada' })
  const { page, t } = on('en')
  const { cloud } = program.cloud
  const { id: projectId } = PROJECTS.onboarding
  const before = boardOf(projectId)
  const framing = { name: 'Customer onboarding', description: '', contextDocuments: [] }
  const plan = { roadmap: { phases: plannedPhases(framing.name, 'en') }, status: 'roadmap', framing } as const
  const rest = { refinementRounds: [], currentReadiness: null, recommendedRounds: 3, maxRounds: 5, aiProcessing: false }
  const owner = { workspaceId: WORKSPACE, ownerId: PEOPLE.marc, projectId, updatedAt: new Date().toISOString() }
  const draft = drafts(cloud).add({ ...plan, ...rest, ...owner })
  const marc = await visit(program.cloud, 'marc')
  // Not awaited here, because the page has to be watched while the build runs. The answer is
  // awaited near the end, before the board is counted.
  const build = marc('POST', `${DRAFTS}/${draft.id}/execute`, { projectId })
  await expect.poll(() => drafts(cloud).get(draft.id)?.status).toBe('generating')
  cloud.pace = SLOW

  await program.goTo(`${HOME}/projects/${projectId}`)
  await page.getByRole('heading', { name: t('wizard.exec.generating') }).waitFor()
  await program.look('framing-in-project')
  await page.reload()
  await page.getByRole('heading', { name: t('wizard.exec.generating') }).waitFor()
  cloud.pace = 0.1
  await page.getByText(t('wizard.projectGenerated')).waitFor()
  await page.getByText('Five conversations: Agree on what it has to do').first().waitFor()
  await build
  const after = boardOf(projectId)
  expect(after).toMatchObject({ twice: [], columns: before.columns })
  // The build adds six cards to those the project had, and a second build would add more. The
  // columns, compared above, have to be the same as before.
  expect(after.titles).toHaveLength(before.titles.length + 6)
})

it('asks before it deletes a draft, and goes on after a build that failed', async () => {
  program = await Program.start({ as: 'ada' })
  const { page, t, button, step } = on('en')
  const { cloud } = program.cloud
  const count = drafts(cloud).all().length
  await program.goTo(`${HOME}/new-project`)
  await button(t('wizard.startFresh')).click()
  await program.look('framing-start-fresh', '[role=alertdialog]')
  await button(t('wizard.startFreshCancel')).click()
  expect(drafts(cloud).all()).toHaveLength(count)

  await button(t('wizard.generateNow')).click()
  await step('wizard.roadmapTitle')
  // The fault names no number of times and is used up by one request: the build after the retry
  // gets past it and meets the next fault. The path is only the beginning of the address that
  // starts a build.
  cloud.faults.add({ method: 'POST', path: DRAFTS, kind: 'fail' })
  await button(t('wizard.createProjectBoard')).click()
  await page
    .getByRole('alert')
    .filter({ hasText: t('wizard.error.executionInterrupted') })
    .first()
    .waitFor()
  await program.look('framing-failed')
  await button(t('common.retry')).click()
  await step('wizard.roadmapTitle')
  cloud.faults.add({ method: 'POST', path: DRAFTS, kind: 'degrade' })
  await button(t('wizard.createProjectBoard')).click()
  await page.getByText(t('wizard.exec.degradedLabels')).first().waitFor()
  // A degraded build still ends in a project that is ready, unlike the failed one, which leads
  // back to the roadmap.
  await step('wizard.exec.projectReady')
  await program.look('framing-incomplete')
  await page.getByRole('button', { name: t('wizard.exec.exploreBoard') }).click()
  await page.waitForURL(/\/projects\//)
})
