import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { cards, changeCard } from '../../cloud/projects/cards.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

const t = textsIn('en')

let program: Program
let card: { id: string; projectId: string }
let address: string
beforeAll(async () => {
  program = await Program.start({ as: 'ada' })
  card = cards(program.cloud.cloud).find(({ title }) => title === 'Shorten the checkout to three steps')!
  address = `/o/acme/w/default/projects/${card.projectId}?card=${card.id}&panel=overview`
})
afterAll(() => program.dispose())

const editor = () => program.page.getByRole('textbox', { name: t('cardModal.description') })
const expectStored = () => expect.poll(() => cards(program.cloud.cloud).get(card.id)!.description, { timeout: 10_000 })
const type = (text: string) => program.page.keyboard.type(text, { delay: 15 })
const press = (key: string) => program.page.keyboard.press(key)

/** Opens the description for writing, by keyboard. */
async function write(description: string) {
  changeCard(program.cloud.cloud, card.id, { description })
  await program.goTo('/o/acme/w/default')
  await program.goTo(address)
  await program.page.getByRole('button', { name: t('cardModal.editDescription') }).focus()
  await press('Enter')
  await editor().waitFor()
}
beforeEach(() => write('Start'))

it('names people and cards, and opens what is named', async () => {
  const { page } = program
  const other = cards(program.cloud.cloud).find(
    ({ id, projectId, number, parentTaskId }) =>
      projectId === card.projectId && id !== card.id && number !== null && !parentTaskId,
  )!
  await type(' with @Lé')
  await page.locator('[data-quillon-mention-menu]').waitFor()
  await program.look('editor-mention', '[data-quillon-mention-menu]')
  await press('Enter')
  await type(`after #${other.title.slice(0, 12)}`)
  await page.locator('[data-quillon-mention-menu]').getByText(other.title).waitFor()
  await press('Enter')
  await type('/api')
  await press('Enter')
  await type('next')
  const label = `#${other.number} ${other.title}`
  await expectStored().toBe(
    `Start with [@Léa Fontaine](#mention:user-lea) after [${label}](#task:${other.id}) /api\n\nnext`,
  )
  await press('Escape')
  await page.getByRole('link', { name: label }).click()
  await page.waitForURL(new RegExp(`card=${other.id}`))
  await page.getByRole('dialog').filter({ hasText: other.title }).first().waitFor()
})

it('writes blocks by keyboard alone', async () => {
  const { page } = program
  await press('Enter')
  await type('/tab')
  await page.locator('[data-quillon-slash-menu]').waitFor()
  await program.look('editor-blocks', '[data-quillon-slash-menu]')
  await press('Enter')
  await type('Step')
  await press('Tab')
  await type('Who')
  // Out of the table, to the line below it.
  await press('Control+End')
  await type('[] ')
  await type('do it')
  await press('Enter')
  await press('Tab')
  await type('first')
  await press('Shift+ArrowLeft')
  await press('Control+b')
  await expectStored().toBe(
    'Start\n\n| Step | Who | |\n| --- | --- | --- |\n| | | |\n| | | |\n\n- [ ] do it\n  - [ ] firs**t**',
  )
  for (let at = 0; at < 60; at++) await press('Control+z')
  await expectStored().toBe('Start')
})
