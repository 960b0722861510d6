/*
 * Checks with two mounts that a node's first render decides whether it is sketched.
 */
import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { drawnHeights, FarContext, useSketchedHeight } from './far.ts'

it('draws a node whole until its height is known, and from the first look from near on', () => {
  const subject = {}
  const Node = () => useSketchedHeight(subject) ?? 'whole'
  const seen = (isFar: boolean) => (
    <FarContext value={isFar}>
      <Node />
    </FarContext>
  )
  const first = render(seen(true))
  expect(first.container.textContent).toBe('whole')
  // The height comes after the mount, which has already settled on whole.
  drawnHeights.set(subject, 80)
  first.rerender(seen(true))
  expect(first.container.textContent).toBe('whole')

  const again = render(seen(true))
  expect(again.container.textContent).toBe('80')
  // Seen from near once, it stays whole when the view goes far again.
  for (const isFar of [false, true]) {
    again.rerender(seen(isFar))
    expect(again.container.textContent).toBe('whole')
  }
})
