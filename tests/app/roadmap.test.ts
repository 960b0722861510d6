/*
 * Checks how roadmap edits get on with changes stored by others, and how the view behaves while
 * phases are generated or requests fail. A shared start helper launches the program and returns
 * shortcuts for opening projects, finding buttons and reading the project's row in the cloud. The
 * tests replace the roadmap on that row directly, with a raised revision, to act as a colleague
 * between opening an editor and saving it. What the page shows and what the row holds are then
 * compared.
 */
import { afterEach, expect, it } from 'vitest'
import { PLACES, type SeedProject } from '../../cloud/seed/plan.ts'
import { cardsOf } from '../../cloud/projects/cards.ts'
import { projects } from '../../cloud/projects/projects.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

async function start(language: Language) {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const t = textsIn(language)
  const home = `/o/acme/w/${language === 'en' ? 'default' : 'atelier'}`
  return {
    t,
    place: PLACES[language === 'en' ? 0 : 1],
    // Returns the stored row itself, so assigning to its roadmap changes what the cloud answers
    // next.
    row: ({ id }: SeedProject) => projects(program.cloud.cloud).get(id)!,
    open: ({ id }: SeedProject, view = 'roadmap') => program.goTo(`${home}/projects/${id}?view=${view}`),
    button: (key: TextKey) => program.page.getByRole('button', { name: t(key), exact: true }),
  }
}

it.each(['en', 'fr'] as const)(
  'keeps an edit beside what a colleague saves, and writes a first roadmap (%s)',
  async (language) => {
    const { t, place, row, open, button } = await start(language)
    const { page, cloud } = program
    await open(place.web)
    await button('roadmapView.edit').waitFor()
    await program.look('roadmap')
    await button('roadmapView.edit').click()
    await button('roadmap.addPhase').click()
    await program.look('roadmap-editor')

    // Leaving the roadmap with an unsaved phase is part of the check: on return the save button is
    // pressed without opening the editor again, so the draft must have been kept.
    await open(place.web, 'activity')
    await button('common.save').waitFor({ state: 'detached' })
    const project = row(place.web)
    const [first, ...others] = project.roadmap.phases
    const names = project.roadmap.phases.map(({ name }) => name)
    // The revision goes up by one, as for a real save. The draft was begun on the older number,
    // and that is how the conflict can be noticed.
    const theirs = { phases: [{ ...first!, name: 'Theirs' }, ...others], revision: project.roadmap.revision + 1 }
    project.roadmap = theirs
    await open(place.web)
    await button('common.save').click()
    await page.getByText(t('roadmapView.revisionConflict')).waitFor()
    // The first save must leave the colleague's version untouched; only the second one, after the
    // warning, may replace it.
    expect(project.roadmap).toEqual(theirs)
    await page.getByRole('heading', { name: t('roadmap.newPhase'), exact: true }).waitFor()
    // Told of it, the person may mean it.
    await button('common.save').click()
    await button('roadmapView.edit').waitFor()
    // The names were read before the colleague's change, so the first phase has its old name again
    // and 'Theirs' is gone, with the new phase at the end.
    expect(project.roadmap.phases.map(({ name }) => name)).toEqual([...names, t('roadmap.newPhase')])

    await open(place.customers)
    await button('roadmapView.createManually').waitFor()
    await program.look('roadmap-empty')
    await button('roadmapView.createManually').click()
    // One refusal is enough here: the first save shows the alert, and pressing save again with the
    // same draft goes through.
    cloud.cloud.faults.add({ kind: 'refuse', status: 500, method: 'PATCH', path: '/orgs' })
    await button('common.save').click()
    await page.getByRole('alert').waitFor()
    await program.look('roadmap-refused')
    await button('common.save').click()
    await button('roadmapView.edit').waitFor()
    expect(row(place.customers).roadmap.phases).toHaveLength(1)
  },
)

it('lays a new name over what colleagues have stored since, and asks where they named the same', async () => {
  const { t, place, row, open, button } = await start('en')
  const { page } = program
  const project = row(place.web)
  /** No event tells of it. */
  const storeTheirs = (words: { name?: string; description?: string }) => {
    // Index 0 is falsy, so only the first phase takes the new words; the others are passed on as
    // they are.
    const { phases, revision } = project.roadmap
    project.roadmap = { phases: phases.map((one, at) => (at ? one : { ...one, ...words })), revision: revision + 1 }
  }
  // The callback runs after the name is typed and before it is saved, which is the moment when a
  // colleague's change can collide.
  const rename = async (name: string, meanwhile: () => void) => {
    await page
      .getByRole('button', { name: t('roadmap.renamePhase', { name: project.roadmap.phases[0]!.name }) })
      .click()
    await page.getByRole('textbox', { name: t('roadmap.phaseName') }).fill(name)
    meanwhile()
    await button('common.save').click()
  }
  await open(place.web)
  // The two sides touched different fields, so both changes must survive without a question.
  await rename('Mine', () => storeTheirs({ description: 'Theirs' }))
  await expect.poll(() => project.roadmap.phases[0]).toMatchObject({ name: 'Mine', description: 'Theirs' })
  await page.getByRole('heading', { name: 'Mine' }).waitFor()

  // Both sides now changed the name. The dialog shows theirs, and nothing is overwritten until the
  // person decides.
  await rename('Mine again', () => storeTheirs({ name: 'Theirs' }))
  await page.getByRole('dialog').getByText('Theirs', { exact: true }).first().waitFor()
  expect(project.roadmap.phases[0]!.name).toBe('Theirs')
  await page.keyboard.press('Escape')

  const { phases, revision } = project.roadmap
  // Removes the very phase whose name is still being edited, so the next save has nothing to lay
  // the name over.
  project.roadmap = { phases: phases.slice(1), revision: revision + 1 }
  await button('common.save').click()
  await page.getByText(t('roadmapView.goneMeanwhile', { name: 'Theirs' })).waitFor()
})

it('goes on unlocking a phase while the program is closed, and then has its cards', async () => {
  const { t, place, row, open, button } = await start('en')
  const { cloud } = program.cloud
  // Slow enough for the phase to be still in the making after the restart below; the later 0.1
  // lets it finish quickly.
  cloud.pace = 10
  const before = cardsOf(cloud, place.web.id).length
  await open(place.web)
  await program.page.getByRole('button', { name: t('roadmapView.unlockPhase', { number: 2 }) }).click()
  await program.page.getByText(t('roadmapView.generatingPhase', { number: 2 })).waitFor()
  await program.look('roadmap-unlocking')
  await program.quit()
  await program.open()
  await program.page.waitForURL(/#\/o\//)
  await open(place.web)
  await program.page.getByText(t('roadmapView.generatingPhase', { number: 2 })).waitFor()
  cloud.pace = 0.1
  await program.page.getByRole('button', { name: t('roadmapView.unlockPhase', { number: 3 }) }).waitFor()
  // Stored phases count from 0 while the buttons count from 1, so unlocking phase 2 adds index 1.
  expect(row(place.web).tracking.executedPhases).toEqual([0, 1])
  expect(cardsOf(cloud, place.web.id).length).toBe(before + 9)
  expect(await button('common.retry').count()).toBe(0)
})

it('says why a roadmap is not there, and reads it again', async () => {
  const { place, open, button } = await start('en')
  const path = `/orgs/acme/workspaces/default/projects/${place.web.id}/roadmap`
  // The first two reads of the roadmap fail and later ones succeed, so the view can first show its
  // failure and then recover through the button.
  program.cloud.cloud.faults.add({ kind: 'refuse', status: 500, method: 'GET', path, times: 2 })
  await open(place.web)
  await button('common.retry').waitFor()
  await program.look('roadmap-failed')
  await button('common.retry').click()
  await button('roadmapView.edit').waitFor()
})
