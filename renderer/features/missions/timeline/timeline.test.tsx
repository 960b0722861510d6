/*
 * Checks the timeline at two levels: `buildTimelineItems` alone for gathering and repeats, and the
 * rendered `MissionEventTimeline` for the folding of notes and the sign that work goes on.
 * Expected labels are looked up through `text`, so the tests do not depend on the wording of a
 * translation.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import type { MissionEvent } from '../../../api/missions.ts'
import { text } from '../../../core/i18n.ts'
import { buildTimelineItems } from './items.ts'
import MissionEventTimeline from './MissionEventTimeline.tsx'

const event = (name: string, data: object = {}): MissionEvent => ({
  event: name,
  data: data as MissionEvent['data'],
  createdAt: '',
})
const note = (message: string) => event('local_runner_event', { message })

it('says a repeated end once, and forty complaints that differ in numbers as one', () => {
  const complaints = Array.from({ length: 40 }, (_, line) =>
    event('codex_stderr', { message: `Line ${line} is odd <html>` }),
  )
  // The same end is passed twice and dropped once. The third `complete` has another summary and
  // therefore stays, which leaves two in the expected list.
  const end = event('complete', { summary: 'Done' })
  const items = buildTimelineItems([...complaints, end, end, event('complete', { summary: 'Again' })])
  expect(items.map(({ event: name }) => name)).toEqual(['codex_diagnostics', 'complete', 'complete'])
  // The messages differ only in their number, so 40 complaints count as one, told in the words of
  // the first and without its markup.
  expect(items[0]!.data).toEqual({ count: 40, uniqueCount: 1, messages: ['Line 0 is odd'] })
})

it('shows the latest of the notes that follow each other, and that the work goes on until it ends', async () => {
  const events = [note('Reads a.ts'), note('Reads b.ts'), note('Reads c.ts')]
  const { rerender } = render(<MissionEventTimeline events={events} isLive />)
  screen.getByText('Reads c.ts')
  expect(screen.queryByText('Reads a.ts')).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: text('agents.timeline.showEarlierNotes', { count: 2 }) }))
  screen.getByText('Reads a.ts')
  screen.getByText(text('agents.timeline.processing'))
  // `isLive` stays true here, so it has to be the error event itself that ends the processing
  // line.
  rerender(<MissionEventTimeline events={[...events, event('error', { message: 'It broke' })]} isLive />)
  screen.getByText('It broke')
  expect(screen.queryByText(text('agents.timeline.processing'))).toBeNull()
})
