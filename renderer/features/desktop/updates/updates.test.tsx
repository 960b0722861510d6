/*
 * Renders the banner and the menu entry side by side against a fake update bridge and drives both
 * by pushing snapshots. The first test walks through the statuses in order and checks what each
 * place says; the second checks that a dismissal survives a remount but doesn't cover a newer
 * version.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { DesktopUpdateSnapshot } from '../../../../shared/bridge/updates.ts'
import { PlatformProvider } from '../../../contexts/platform.tsx'
import DesktopUpdateBanner from './DesktopUpdateBanner.tsx'
import DesktopUpdateMenuItem from './DesktopUpdateMenuItem.tsx'

const IDLE: DesktopUpdateSnapshot = { status: 'idle', currentVersion: '1.4.0', feedUrl: '' }

type Listener = (snapshot: DesktopUpdateSnapshot) => void
/**
 * The hooks of banner and menu entry each subscribe here, so a push has to reach every listener
 * for the two to agree.
 */
const listeners = new Set<Listener>()
const updates = {
  snapshot: async () => IDLE,
  check: vi.fn(async () => IDLE),
  download: vi.fn(async () => IDLE),
  install: vi.fn(async () => {}),
  onSnapshot(listener: Listener) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}

const show = async () => {
  const shown = render(
    <PlatformProvider kind="desktop">
      <div data-testid="banner">
        <DesktopUpdateBanner />
      </div>
      <div data-testid="menu">
        <DesktopUpdateMenuItem />
      </div>
    </PlatformProvider>,
  )
  // Lets the first snapshot promise settle inside act, so that its idle state can't arrive later
  // and overwrite a pushed one.
  await act(async () => {})
  return shown
}
/**
 * Each push starts from IDLE, so nothing carries over from the push before. A version or
 * percentage has to be given again wherever it matters.
 */
const become = (changes: Partial<DesktopUpdateSnapshot>) =>
  act(() => {
    for (const push of listeners) push({ ...IDLE, ...changes })
  })
const reads = (place: string) => screen.getByTestId(place).textContent

beforeEach(() => {
  // Without this, a version dismissed in one test would stay hidden in the next.
  localStorage.clear()
  // The bridge has to be on window before show renders the provider.
  Object.assign(window, { quillon: { updates } })
})
afterEach(() => Reflect.deleteProperty(window, 'quillon'))

it('leads through an update, from the search to the new start', async () => {
  await show()
  expect([reads('banner'), reads('menu')]).toEqual(['', 'Check for updatesVersion 1.4.0'])
  become({ status: 'checking' })
  expect(reads('menu')).toContain('Checking')
  become({ status: 'not-available' })
  expect(reads('menu')).toBe('Check for updatesVersion 1.4.0 · up to date')
  become({ status: 'error', error: 'ENOTFOUND' })
  expect([reads('banner'), reads('menu')]).toEqual(['', 'Check againThe last check failed'])

  become({ status: 'available', availableVersion: '2.0.0' })
  fireEvent.click(screen.getByRole('menuitem'))
  expect(updates.download).toHaveBeenCalledOnce()
  // The mocked download resolves to IDLE, and the hook stores that answer. It has to land before
  // the downloading push, or it would put the entry back to idle.
  await act(async () => {})
  // 37.6 is rounded to 38 in both places, as they share wholePercent.
  become({ status: 'downloading', percent: 37.6 })
  expect([reads('banner'), reads('menu')]).toEqual(['Downloading: 38%', 'Downloading: 38%Version 1.4.0'])
  become({ status: 'downloaded', availableVersion: '2.0.0' })
  expect(screen.queryByRole('button', { name: 'Hide this notice' })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Restart and install' }))
  expect(updates.install).toHaveBeenCalledOnce()

  become({ status: 'unsupported' })
  expect([reads('banner'), reads('menu')]).toEqual(['', ''])
})

it('hides the notice of one version until there is a newer one', async () => {
  const { unmount } = await show()
  become({ status: 'available', availableVersion: '2.0.0' })
  fireEvent.click(screen.getByRole('button', { name: 'Hide this notice' }))
  // Mounting anew drops the component state, so the hidden notice below can only come from
  // localStorage.
  unmount()
  await show()
  become({ status: 'available', availableVersion: '2.0.0' })
  expect(reads('banner')).toBe('')
  become({ status: 'available', availableVersion: '2.1.0' })
  expect(reads('banner')).toContain('Quillon 2.1.0')
})
