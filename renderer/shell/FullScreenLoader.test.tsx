import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import { FullScreenLoader } from './FullScreenLoader.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const pass = (seconds: number) => act(() => void vi.advanceTimersByTime(seconds * 1000))
const retryButton = () => screen.queryByRole('button', { name: text('common.retry') })

it('says after ten seconds what it waits for, however many loaders people have seen, and asks again', () => {
  const onRetry = vi.fn()
  const { rerender } = render(<FullScreenLoader key="session" late="loader.session" />)
  pass(7)
  rerender(<FullScreenLoader key="workspace" late="loader.workspace" onRetry={onRetry} />)
  expect(retryButton()).toBeNull()
  pass(3)
  screen.getByText(text('loader.workspace'))
  fireEvent.click(retryButton()!)
  expect(onRetry).toHaveBeenCalledOnce()
  pass(9)
  expect(retryButton()).toBeNull()
  pass(1)
  expect(retryButton()).not.toBeNull()
})
