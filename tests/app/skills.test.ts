/*
 * Drives the skills page in a running program and compares it with the rows of the program's own
 * cloud. Each test starts a Program, works through the page by role and text, and reads the skill
 * or agent behind it straight from the cloud's tables. The page must be waited for before anything
 * is counted, and changes that travel to the cloud are polled.
 */
import { afterEach, expect, it } from 'vitest'
import { agents } from '../../cloud/agents/agents.ts'
import { skills } from '../../cloud/agents/skills.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = textsIn('en')
/**
 * Without a panel the empty string is falsy and no query is added; 'detail:x' ends as
 * ?skillPanel=detail%3Ax.
 */
const openSkills = (panel = '') =>
  program.goTo(`/o/acme/w/default/settings/skills${panel && `?skillPanel=${encodeURIComponent(panel)}`}`)
/**
 * Reads the table anew on each call, so it only works once a program has started. The workspace is
 * checked too, since another one may use the same slug.
 */
const stored = (slug: string) =>
  skills(program.cloud.cloud).find((row) => row.slug === slug && row.workspaceId === WORKSPACE)

it.each<Language>(['en', 'fr'])('shows the library, a skill and the form for a new one (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  await openSkills()
  await page.getByRole('row').first().waitFor()
  await program.look('skills')
  await openSkills('create')
  await page.getByRole('form').waitFor()
  await program.look('skills-create')
  await openSkills(`detail:${stored('shop-tone')!.id}`)
  await page.getByRole('dialog').waitFor()
  await program.look('skills-detail', '[role=dialog]')
})

it('creates a skill, keeps the last words typed in it, and takes it from its agents when it is deleted', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  await openSkills()
  await page.getByRole('button', { name: say('skills.create') }).click()
  const form = page.getByRole('form')
  await form.getByLabel(say('skills.form.name')).fill('Relecture é à')
  const slug = form.getByLabel(say('common.slug'))
  // The slug follows the name: 'Relecture é à' loses its capital and accents, and its spaces
  // become hyphens.
  expect(await slug.inputValue()).toBe('relecture-e-a')
  // A look at another skill takes the form away, and not what was typed.
  await page.getByRole('row', { name: /Test first/ }).click()
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: say('skills.create') }).click()
  expect(await form.getByLabel(say('skills.form.name')).inputValue()).toBe('Relecture é à')
  // The cloud turns this slug down. The form has to stay open with the prompt in it, so that a
  // second try needs no retyping.
  await slug.fill('clean-code')
  await form.getByLabel(say('skills.form.prompt')).fill('Read it twice.')
  const submit = form.getByRole('button', { name: say('skills.create') })
  await submit.click()
  await page.getByText(say('api.skills.createError')).waitFor()
  // With the field empty the slug comes from the name again, which is why the row is found as
  // 'relecture-e-a' below.
  await slug.fill('')
  expect(await form.getByLabel(say('skills.form.prompt')).inputValue()).toBe('Read it twice.')
  await submit.click()
  await form.waitFor({ state: 'detached' })
  expect(stored('relecture-e-a')).toMatchObject({ name: 'Relecture é à', category: null, isBuiltin: false })

  await page.getByText('Relecture é à').click()
  const panel = page.getByRole('dialog')
  await panel.getByLabel(say('skills.form.prompt')).last().fill('Read it three times.')
  // No save button is pressed: closing the panel straight after typing must still store the last
  // words. The poll allows for the request outliving the panel.
  await page.keyboard.press('Escape')
  await panel.waitFor({ state: 'detached' })
  await expect.poll(() => stored('relecture-e-a')?.prompt).toBe('Read it three times.')

  const agent = agents(cloud).find(({ slug: name, workspaceId }) => name === 'patch' && workspaceId === WORKSPACE)!
  // Set directly in the cloud, next to a skill that has to survive the deletion. The same row
  // object is read again at the end.
  agent.skills = ['test-driven', 'relecture-e-a']
  await page.getByRole('row', { name: /Relecture/ }).focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: say('skills.panel.deleteSkill') }).click()
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: say('common.delete') })
    .click()
  await page.getByRole('row', { name: /Relecture/ }).waitFor({ state: 'detached' })
  expect(agent.skills).toEqual(['test-driven'])
  expect(await page.evaluate(() => location.hash)).not.toContain('skillPanel')
})

it('lets those read who may not change anything, whatever a link asks for', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  // The link asks for a deletion, but a reader gets the plain panel: no confirmation and no text
  // field.
  await openSkills(`delete:${stored('shop-tone')!.id}`)
  const panel = page.getByRole('dialog')
  await panel.getByText('A price always has its currency', { exact: false }).waitFor()
  expect(await page.getByRole('alertdialog').count()).toBe(0)
  expect(await panel.getByRole('textbox').count()).toBe(0)
  await openSkills('create')
  // count() does not wait, so a zero would prove nothing before the list is there.
  await page.getByRole('row').first().waitFor()
  expect(await page.getByRole('form').count()).toBe(0)
  expect(await page.getByRole('button', { name: say('skills.create') }).count()).toBe(0)
})
