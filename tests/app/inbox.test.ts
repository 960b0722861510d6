/*
 * Checks how questions and proposals are answered from the delegation list, by keyboard and by
 * mouse. The first test counts every key from the cockpit to a sent answer; the second holds back
 * one answer of the cloud and works on with another item. Both rely on the focus or the list
 * staying where the next step needs it.
 */
import { afterEach, expect, it } from 'vitest'
import { orchestrations } from '../../cloud/work/orchestration.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const t = textsIn('en')

it('leads from the cockpit to a chosen answer in under ten keys, and on to the next question', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  // This is the cloud's own record and not a copy, so the answer sent from the page can be read
  // from it later.
  const question = orchestrations(program.cloud.cloud)
    .all()
    .flatMap(({ questions }) => questions)
    .find(({ status }) => status === 'open')!
  await page
    .getByRole('navigation')
    .getByRole('link', { name: t('delegation.title') })
    .first()
    .waitFor()
  // A chord counts as one key: Control+k, three letters, Enter, Enter, Shift+Tab, Enter and
  // Control+Enter make 9, one below the limit.
  const keys: string[] = []
  const press = async (key: string) => {
    keys.push(key)
    await page.keyboard.press(key)
  }
  await press('Control+k')
  await page.getByRole('combobox').waitFor()
  for (const letter of 'del') await press(letter)
  await press('Enter')
  await page.locator('[role=row]:focus').getByText(question.title).waitFor()
  await press('Enter')
  await page.locator('textarea:focus').waitFor()
  // Goes back from the text field to the last of the proposed answers, which is why the answer is
  // compared with at(-1).
  await press('Shift+Tab')
  await press('Enter')
  await press('Control+Enter')
  await expect.poll(() => question.answer).toBe(question.proposedAnswers.at(-1))
  expect(keys.length).toBeLessThan(10)
  await page.locator('[role=row][aria-current]:focus').waitFor()
  expect(await page.getByRole('row', { name: question.title }).count()).toBe(0)
})

it('goes on with other items while the cloud is silent about one, and keeps the list where it is', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await program.goTo('/o/acme/w/default/delegation')
  const list = page.getByRole('grid', { name: t('delegation.actions') })
  const row = (title: string) => list.getByRole('row', { name: title })
  const first = list.getByRole('row').first()
  await row('Tell Marc what caused it').click()
  const button = (key: 'approval.approve' | 'approval.reject') => page.getByRole('button', { name: t(key) })
  const before = await first.boundingBox()
  const path = '/orgs/acme/workspaces/default/agent-runtime/proposals'
  // Holds back only the first answer, the rejection; the approval sent after it gets through.
  program.cloud.cloud.faults.add({ kind: 'hang', method: 'POST', path })
  await button('approval.reject').click()
  await button('approval.reject').locator('.animate-spin').waitFor()
  expect(await button('approval.approve').isDisabled()).toBe(true)
  await row('Both are needed to mend it').click()
  await button('approval.approve').click()
  await page.getByText(t('delegation.proposalApproved')).waitFor()
  await expect.poll(() => row('Both are needed to mend it').count()).toBe(0)
  // The approved row is gone, yet the first row has neither moved nor changed its size.
  expect(await first.boundingBox()).toEqual(before)
})
