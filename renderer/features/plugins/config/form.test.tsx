/*
 * Checks that a form put aside with keep is found again by a new form in the same workspace,
 * without its secret, and not by one in another workspace.
 */
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import type { CatalogPlugin } from '../../../api/plugins.ts'
import { PluginsPageContext, type PluginsPageState } from '../data/page-context.ts'
import { useConfigForm } from './form.ts'

const plugin = { slug: 'calendar', configSchema: {} } as unknown as CatalogPlugin
/**
 * Every call mounts a separate hook, so values can pass between two of them only through the store
 * in form.ts.
 */
const formIn = (wsSlug: string) =>
  renderHook(() => useConfigForm(plugin, async () => ({ ok: true })), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <PluginsPageContext value={{ orgSlug: 'acme', wsSlug } as PluginsPageState}>{children}</PluginsPageContext>
    ),
  }).result

it('keeps what is on its way for the workspace in which it was typed, without its secrets', () => {
  const typed = formIn('main')
  act(() => typed.current.edit('host', 'cal.acme.example'))
  // Needs its own act: edit builds on the values of its render, so host must have been rendered
  // first.
  act(() => typed.current.edit('apiToken', 'secret'))
  typed.current.keep()
  expect(formIn('main').current.values).toEqual({ host: 'cal.acme.example' })
  expect(formIn('other').current.values).toEqual({})
})
