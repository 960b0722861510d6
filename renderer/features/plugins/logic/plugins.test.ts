/*
 * Checks three things around the plugin pages: which plugins a view lists and in what order,
 * whether the address of a panel may be opened, and how connections are put into words. The
 * catalogs and accounts are built in place, so the tests share no state beyond the `plugin`
 * helper.
 */
import { expect, it } from 'vitest'
import type { WorkspacePermission } from '../../../api/permissions.ts'
import { text } from '../../../core/i18n.ts'
import { checkPluginPanel, pluginsInView } from './catalog.ts'
import {
  emailAccountSubtitle,
  formatXPublicationTime,
  githubStatusKey,
  pluginTestFailureMessage,
} from './connections.ts'

/**
 * Each plugin gets the same description, which lets the search test tell names from descriptions.
 */
const plugin = (slug: string, name = slug, category = 'automation') => ({
  slug,
  name,
  category,
  description: 'Sends what is New',
  version: '1',
})

it('shows what can be installed before what is announced', () => {
  const catalog = [plugin('figma', 'Figma'), plugin('webhooks', 'Webhooks'), plugin('calendar', 'Calendar', 'x')]
  // `never` lets a test pass any view name without importing its type.
  const names = (...view: [never, string]) => pluginsInView(catalog, ...view).map(({ name }) => name)
  // A search of nothing but spaces filters nothing.
  expect(names('all' as never, '   ')).toEqual(['Calendar', 'Webhooks', 'Figma'])
  expect(names('automation' as never, 'HOOK')).toEqual(['Webhooks'])
  // Nothing is found, although each description contains "New".
  expect(names('all' as never, 'new ')).toEqual([])
})

it.each<[string, WorkspacePermission[], string]>([
  ['install:webhooks', ['plugin.install'], 'open'],
  ['install:webhooks', ['plugin.configure'], 'adminOnly'],
  ['install:figma', ['plugin.install'], 'comingSoon'],
  ['install:gone', ['plugin.install'], 'unknown'],
  ['install:', ['plugin.install'], 'unknown'],
  ['config:webhooks', ['plugin.install'], 'unknown'],
  ['config:calendar', ['plugin.configure'], 'open'],
  ['github', ['plugin.configure'], 'open'],
  ['github', ['plugin.read'], 'adminOnly'],
  ['foo', ['plugin.install'], 'unknown'],
])('the address %s of somebody with %s is %s', (value, permissions, answer) => {
  // `calendar` is installed but not in the catalog, and its configuration still opens. `webhooks`
  // is the reverse: it can be installed, but there is nothing to configure yet.
  const known = {
    catalog: [plugin('webhooks'), plugin('figma')],
    installed: [{ ...plugin('calendar'), enabled: true, installedAt: '' }],
  }
  expect(checkPluginPanel(value, known, (permission) => permissions.includes(permission))).toBe(answer)
})

it('describes connections without repeating itself or showing what a service said', () => {
  const account = { accountId: 'a', email: 'ada@acme.test', needsAttention: false }
  expect(emailAccountSubtitle({ ...account, provider: 'ADA@acme.test', label: ' ' })).toBe('')
  expect(emailAccountSubtitle({ ...account, provider: 'ovh', label: 'News' })).toBe('ovh · News')
  // The code has a message of its own, so "535" is not shown.
  expect(pluginTestFailureMessage({ ok: false, code: 'PLUGIN_NEEDS_RECONNECT', error: '535' }, 'No')).toBe(
    text('api.error.pluginNeedsReconnect'),
  )
  // Without a code the fallback is shown, again without "535".
  expect(pluginTestFailureMessage({ ok: false, error: '535' }, 'No')).toBe('No')
  expect(formatXPublicationTime('soon')).toBe('')
  // The three missing parts in the middle leave their places empty.
  expect(githubStatusKey({ workspaceConnected: true, connectedAt: 't' })).toBe('connected||||t')
})
