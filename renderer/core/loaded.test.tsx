/*
 * Checks that a loader made by `loadOnce` tries again after a failure, shares one load between
 * callers, and lets `lazy` draw without its fallback.
 */
import { render, screen } from '@testing-library/react'
import { lazy, Suspense } from 'react'
import { expect, it, vi } from 'vitest'
import { loadOnce } from './loaded.ts'

it('draws what was loaded in time without a placeholder, and tries again what failed', async () => {
  const load = vi.fn(async () => ({ default: () => <p>There</p> })).mockRejectedValueOnce(new Error('out of reach'))
  const loader = loadOnce(load)
  await expect(loader()).rejects.toThrow('out of reach')
  await Promise.all([loader(), loader()])
  // One call was rejected, and both parallel callers shared the next: 1 + 1 = 2.
  expect(load).toHaveBeenCalledTimes(2)

  const Part = lazy(loader)
  const seen = vi.fn(() => null)
  const Placeholder = seen
  render(
    <Suspense fallback={<Placeholder />}>
      <Part />
    </Suspense>,
  )
  expect(screen.getByText('There')).toBeTruthy()
  expect(seen).not.toHaveBeenCalled()
  expect((await loader()).default).toBeTypeOf('function')
})
