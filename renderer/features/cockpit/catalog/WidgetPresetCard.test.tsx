/*
 * Checks that the second half of a double click cannot replace the widgets, while a separate click
 * does.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { text } from '../../../core/i18n.ts'
import { guardAgainstSlips } from '../../../ui/behaviour/slips.ts'
import { COCKPIT_PRESETS } from '../presets.ts'
import { WidgetPresetCard } from './WidgetPresetCard.tsx'

it('replaces an arrangement only by a click that was meant for it', () => {
  // It is this guard that holds the second click back: the card itself calls onApply on whatever
  // click reaches it.
  guardAgainstSlips()
  const apply = vi.fn()
  render(<WidgetPresetCard preset={COCKPIT_PRESETS[0]!} hasWidgets onApply={apply} />)
  fireEvent.click(screen.getByRole('button'), { detail: 1 })
  const replace = screen.getByRole('button', { name: text('cockpit.presets.replace') })
  // detail counts clicks in a row, so 2 means a double click.
  fireEvent.click(replace, { detail: 2 })
  expect(apply).not.toHaveBeenCalled()
  // Elsewhere on the button, so that the hand has moved.
  fireEvent.click(replace, { detail: 1, clientX: 20 })
  expect(apply).toHaveBeenCalledWith('replace')
})
