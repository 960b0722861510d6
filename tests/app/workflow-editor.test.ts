/*
 * Drives the workflow editor in a running program and checks both what the page shows and what
 * rows the test cloud holds. A test begins with `start`, which puts a new Program in the shared
 * `program` variable and returns the bundle that `look` builds from it; `afterEach` disposes of
 * whatever that variable holds. The bundle mixes locators for the current page with functions that
 * read the cloud anew, so a test can act on the page and then compare rows. A test that quits and
 * reopens the program has to call `look` again, since its old locators belong to the page that was
 * closed.
 */
import { afterEach, expect, it } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { pipelineDrafts, pipelines } from '../../cloud/pipelines/pipelines.ts'
import { scopeViews, scopes } from '../../cloud/projects/scopes.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { PLACES, seedId } from '../../cloud/seed/plan.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

async function start(language: Language, as: keyof typeof PEOPLE = SPEAKERS[language]) {
  program = await Program.start({ language, as })
  return look(language)
}

/** What stands on the screen of the program that runs now. */
function look(language: Language) {
  const { page, cloud } = program
  const t = textsIn(language)
  const place = PLACES[language === 'en' ? 0 : 1]
  const views = scopeViews(cloud.cloud).filter(({ type, scopeId }) => {
    const scope = scopes(cloud.cloud).get(scopeId)
    return type === 'pipeline' && scope?.projectId === place.web.id
  })
  // Both views are pipeline boards of the same project: one whose settings name a workflow, one
  // whose settings name none. The seed must hold both, because the `!` only silences the type
  // checker and a missing view would fail later, inside `open`.
  const [bound, empty] = [
    views.find(({ settings }) => settings.pipelineId)!,
    views.find(({ settings }) => !settings.pipelineId)!,
  ]
  const home = `/o/acme/w/${language === 'en' ? 'default' : 'atelier'}`
  return {
    t,
    page,
    place,
    bound,
    empty,
    rows: cloud.cloud,
    // A function rather than a row, so that each call looks the workflow up again and sees what a
    // save or a direct change has made of it.
    workflow: () => pipelines(cloud.cloud).get(seedId(18, language === 'en' ? 10 : 110))!,
    open: ({ scopeId, id }: typeof bound) =>
      program.goTo(`${home}/projects/${place.web.id}?scope=${scopeId}&view=${id}`),
    // `exact` matters because Playwright otherwise matches part of a name, and a short label could
    // then hit a longer button too.
    button: (key: TextKey) => page.getByRole('button', { name: t(key), exact: true }),
    name: page.getByLabel(t('pipelines.name')),
    step: (title: string) => page.locator('.react-flow__node', { hasText: title }),
  }
}

it.each(['en', 'fr'] as const)('makes a workflow for one board, which keeps it to itself (%s)', async (language) => {
  const { t, page, rows, bound, empty, workflow, open, button, name } = await start(language)
  await open(empty)
  await button('pipelines.scope.create').waitFor()
  await program.look('workflow-none')
  await button('pipelines.scope.create').click()
  await page.getByText(t('pipelines.editor.emptyHint')).waitFor()
  await program.look('workflow-empty')

  // What was begun on another computer, with every kind of step.
  const { steps, startConfig, workspaceId } = workflow()
  // Steps and start settings are borrowed from the seeded workflow, while `scopeIds` names just
  // the empty board. The checks after saving compare against these same values.
  const fields = { name: 'Begun', description: '', steps, startConfig, projectIds: [], scopeIds: [empty.scopeId] }
  await open(bound)
  await name.waitFor()
  await program.look('workflow')
  // The draft is stored straight in the cloud, under workspace, person and the word `new`, as no
  // published workflow exists yet that it could belong to. Its time lies a minute ahead, which
  // makes it newer than anything stamped so far in this test.
  pipelineDrafts(rows).add({
    ...fields,
    id: [workspaceId, PEOPLE[SPEAKERS[language]], 'new'].join(':'),
    availabilityMode: 'scopes',
    updatedAt: new Date(Date.now() + 60_000).toISOString(),
  })
  await open(empty)
  await button('pipelines.scope.create').click()
  // The combined locator matches the name field once its `value` attribute is `Begun`, so the save
  // below cannot be pressed before the draft has reached the form.
  await name.and(page.locator('[value=Begun]')).waitFor()
  await button('pipelines.editor.save').click()
  await page.getByText(t('pipelines.created')).waitFor()
  const made = pipelines(rows).find((row) => row.name === 'Begun')!
  expect(made).toMatchObject({ steps, startConfig, availabilityMode: 'scopes', scopeIds: [empty.scopeId] })
  // Saving has to do two things: add the workflow, and write its id into the settings of the view
  // it was begun from.
  expect(scopeViews(rows).get(empty.id)!.settings.pipelineId).toBe(made.id)

  // Published again, it is still this board's alone; what is typed meanwhile waits, and is found after a reload.
  const path = `/orgs/acme/workspaces/${language === 'en' ? 'default' : 'atelier'}/pipelines/draft/publish`
  // Holding the publish request back for 1.5 seconds leaves room to type while it is under way.
  // Without the delay the answer could arrive before the second `fill`, and the case would go
  // untested.
  rows.faults.add({ kind: 'delay', delayMs: 1500, method: 'POST', path })
  await name.fill('At the press')
  await button('pipelines.editor.save').click()
  await name.fill('Typed later')
  await page.getByText(t('pipelines.updated')).waitFor()
  // The published name is the one that stood in the field at the press, not `Typed later`, which
  // was entered before the answer came.
  expect(pipelines(rows).get(made.id)).toMatchObject({ name: 'At the press', steps, scopeIds: [empty.scopeId] })
  await page.reload()
  await name.and(page.locator('[value="Typed later"]')).waitFor()
})

it('loses nothing while the cloud is away, and replaces nobody’s work unasked', async () => {
  // Declared with `let` because the program is closed and opened again below, after which every
  // one of these names is bound anew from `look`.
  let { t, page, rows, bound, workflow, open, button, name } = await start('en')
  const { id } = workflow()
  await open(bound)
  await name.waitFor()
  const path = '/orgs/acme/workspaces/default/pipelines/draft'
  // A thousand refusals outlast any repeated attempts to store the draft, so the typed words have
  // to survive on this computer.
  rows.faults.add({ kind: 'refuse', status: 503, method: 'PUT', path, times: 1000 })
  // Two edits follow each other, and the poll below looks for the longer text. A local copy
  // holding just `The last` does not contain `The last word`, so an outdated copy cannot pass.
  await name.fill('The last')
  await name.fill('The last word')
  // The whole storage is searched as one string, which keeps the test independent of the key. It
  // must be polled before `quit`, or the program could close before the last edit is written.
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('The last word')
  await program.quit()
  rows.faults.clear()
  await program.open()
  await program.page.waitForURL(/#\/o\//)
  ;({ t, page, rows, bound, workflow, open, button, name } = look('en'))
  await open(bound)
  await name.and(page.locator('[value="The last word"]')).waitFor()

  // Changes the published row behind the open editor, with a new time, as if somebody else had
  // published. The save then has to ask first, and the description stays `Theirs` until the
  // question is confirmed.
  pipelines(rows).change(id, { description: 'Theirs', updatedAt: new Date().toISOString() })
  await button('pipelines.editor.save').click()
  await page.getByRole('alertdialog').waitFor()
  await program.look('workflow-overtaken')
  expect(workflow().description).toBe('Theirs')
  await button('pipelines.editor.overtakenConfirm').click()
  await page.getByText(t('pipelines.updated')).waitFor()
  expect(workflow()).toMatchObject({ name: 'The last word', availabilityMode: 'scopes' })

  // Nobody at the editor could know that this agent has gone.
  const patch = agents(rows).find(
    ({ slug, workspaceId }) => slug === 'patch' && workspaceId === workflow().workspaceId,
  )!
  agents(rows).change(patch.id, { archivedAt: new Date().toISOString() })
  await name.fill('Without Patch')
  await button('pipelines.editor.save').click()
  // A locator is evaluated anew at each use, so the same `line` serves to click the refusal and
  // later to wait for its disappearance.
  const line = page.getByRole('button', { name: /Step 1 .*Patch is archived/ })
  await line.click()
  await program.look('workflow-refused')
  // An edit in the step that the line led to is enough to take the refusal away; no second press
  // on save comes in between.
  await page.getByLabel(t('common.name'), { exact: true }).fill('Reproduce it')
  await line.waitFor({ state: 'detached' })
})

it('draws a link from as far as the program itself chose to show all steps', async () => {
  const { page, rows, step } = await start('en')
  // A fixed window size keeps the fitted zoom, and with it the measured boxes, the same from run
  // to run.
  await page.setViewportSize({ width: 1180, height: 760 })
  const id = seedId(18, 11)
  await program.goTo(`/o/acme/w/default/pipelines?edit=${id}`)
  // The boxes may be measured only after the graph has been fitted, since a later fit would move
  // the steps away from the coordinates used for the drag.
  await page.locator('.quillon-far:not(.quillon-unfitted)').waitFor()
  const boxOf = async (title: string) => (await step(title).boundingBox())!
  const [from, to] = [await boxOf('One answer is enough'), await boxOf('Write to the customer')]
  // The middle of the lower edge: a box at x 100, y 50 that is 200 wide and 60 high gives x 200, y
  // 110. The press lands 3 pixels below that, at y 113.
  const end = { x: from.x + from.width / 2, y: from.y + from.height }
  await step('One answer is enough').hover()
  await page.mouse.move(end.x, end.y + 3)
  await page.mouse.down()
  // `steps` splits the way into several mouse moves, so that the page sees a drag under way
  // instead of one jump to the target.
  await page.mouse.move(end.x, end.y + 60, { steps: 4 })
  // Anywhere on the step will do.
  await page.mouse.move(to.x + 12, to.y + to.height - 4, { steps: 8 })
  await page.mouse.up()
  // Links are stored as positions in the list of steps, so titles are turned into indexes here.
  // They are read from the published row but used on the draft, which works as long as both keep
  // the same order.
  const placeOf = (title: string) =>
    pipelines(rows)
      .get(id)!
      .steps.findIndex(({ label }) => label === title)
  const drafted = () => pipelineDrafts(rows).find(({ pipelineId }) => pipelineId === id)?.steps
  // `arrayContaining` asks that the new target be among the next steps and lets links that were
  // there before stand beside it.
  const nextSteps = expect.arrayContaining([placeOf('Write to the customer')]) as number[]
  await expect.poll(() => drafted()?.[placeOf('One answer is enough')]).toMatchObject({ nextSteps })
})

it('shows a viewer the workflow and no control that would be refused', async () => {
  const { t, page, bound, open, step } = await start('en', 'victor')
  await open(bound)
  await step('Write the fix').click()
  await page.getByRole('heading', { name: 'Step 3 · Write the fix' }).waitFor()
  await program.look('workflow-viewer')
  expect(await page.getByRole('button', { name: t('pipelines.editor.save') }).count()).toBe(0)
  // The key is pressed while the step's panel is open, when an editor's user could expect it to
  // remove the step. For a viewer the step must remain.
  await page.keyboard.press('Delete')
  expect(await step('Write the fix').count()).toBe(1)
})
