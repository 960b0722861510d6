/*
 * Checks that the tool rules shown on the page agree with what the cloud really grants an agent.
 * The first test takes looks at the shared profile, the picker, the card and the editor. The
 * second changes Scout's rules through the page and after each save compares the card with
 * allowedToolIds, the cloud's own calculation, so page and cloud are held against each other and
 * not against fixed numbers.
 */
import { afterEach, expect, it } from 'vitest'
import { allowedToolIds } from '../../cloud/agents/tool-access.ts'
import { agents } from '../../cloud/agents/agents.ts'
import { agentConfigId } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { Program } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const HOME = '/o/acme/w/default'

it.each(['en', 'fr'] as const)('shows the rules that agents share, and those of one agent (%s)', async (language) => {
  program = await Program.start({ as: language === 'fr' ? 'lea' : 'ada', language })
  const { page } = program
  const t = textsIn(language)
  // The names are matched exactly, so that a tab whose label merely contains another's is not
  // taken for it.
  const view = (name: 'easy' | 'simple' | 'expert') =>
    page.getByRole('tab', { name: t(`agent.toolAccess.viewMode.${name}`), exact: true })
  await program.goTo(`${HOME}/settings/tool-access`)
  // It is known whom the profile reaches.
  await expect.poll(() => page.getByRole('button', { name: t('agent.toolAccess.saveProfile') }).isEnabled()).toBe(true)
  await program.look('tool-profiles')
  await view('expert').click()
  // The exceptions may lie below the visible part, and the look should include them.
  await page.getByRole('list', { name: t('agent.toolAccess.exceptions') }).scrollIntoViewIfNeeded()
  await program.look('tool-profiles-expert')

  await program.goTo(`${HOME}/gallery/tool-access`)
  await page.getByRole('tab', { name: 'codex', exact: true }).click()
  await page.getByRole('checkbox').waitFor()
  await program.look('tool-picker')
  await page.getByRole('tab', { name: 'Quill', exact: true }).click()
  await page.getByRole('list', { name: t('agent.toolAccess.summaryToolsLabel') }).waitFor()
  await program.look('tool-card')
  await page.getByRole('button', { name: t('agent.toolAccess.manage'), exact: true }).click()
  await page.getByRole('button', { name: t('agent.toolAccess.simplePreset.supervised') }).click()
  // Said before the first mission fails.
  await page.getByRole('status').getByText('Codex').waitFor()
  await program.look('tool-editor')
})

it('gives an agent the tools that its card shows, after an exception and with rules of its own', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const t = textsIn('en')
  // Takes the first button with that text, as the same label may stand on the page more than once.
  const press = (key: TextKey) =>
    page
      .getByRole('button', { name: t(key) })
      .first()
      .click()
  // Calculated anew on each call, so it follows every save; `before` keeps the result from the
  // start.
  const granted = () => allowedToolIds(cloud, agents(cloud).get(agentConfigId(PLACES[0], 'scout'))!)
  const card = page.getByRole('region', { name: t('agent.toolAccess.title') })
  // An exact text, so that '2 tools' is not found inside '12 tools'.
  const shows = (count: number) => card.getByText(`${count} tools`, { exact: true }).waitFor()
  const before = granted()
  await program.goTo(`${HOME}/gallery/tool-access`)
  await page.getByRole('tab', { name: 'Scout', exact: true }).click()
  await shows(before.length)

  await press('agent.toolAccess.addOrRemove')
  await press('agent.toolAccess.createException')
  await page.getByRole('searchbox', { name: t('agent.toolAccess.search') }).fill('move_card')
  // The row is picked by the tool's id, since each tool in the list may have an 'Off' button of
  // its own.
  await page.locator('[id="tool-access-move_card"]').getByRole('button', { name: 'Off' }).click()
  await press('common.save')
  // One tool was switched off: if the card began with 12 tools, it must now say '11 tools', and
  // the cloud must grant the same list in the same order without move_card.
  await shows(before.length - 1)
  expect(granted()).toEqual(before.filter((id) => id !== 'move_card'))

  await press('agent.toolAccess.manage')
  const reads = page.getByRole('button', { name: t('agent.toolAccess.simplePreset.read') })
  // While the agent follows the shared profile, the presets are locked. They open up only after
  // the expert view has given it a policy of its own, hence the detour through the tabs.
  expect(await reads.isDisabled()).toBe(true)
  await page.getByRole('tab', { name: t('agent.toolAccess.viewMode.expert') }).click()
  await press('agent.toolAccess.customPolicy')
  await page.getByRole('tab', { name: t('agent.toolAccess.viewMode.easy') }).click()
  await reads.click()
  await press('common.save')
  // The save may still be under way. Polling here also makes sure that the count read after the
  // reload is the new one.
  await expect.poll(() => granted().includes('create_card')).toBe(false)
  await page.reload()
  await page.getByRole('tab', { name: 'Scout', exact: true }).click()
  // After the reload the card can only know what was stored.
  await shows(granted().length)
})
