/*
 * Checks two pure functions: how a computer's pointers turn into canvas settings, and how edges
 * share out the ends of a node.
 */
import { expect, test } from 'vitest'
import { groupIncomingHandles } from './IncomingHandleFan.tsx'
import { computeCanvasInputSettings } from './usePipelineCanvasSettings.ts'

const mouse = { primaryPointerCoarse: false, anyPointerCoarse: false, maxTouchPoints: 0 }
const asked = { panOnDrag: [1, 2], selectionOnDrag: true }

// The dragging asked for holds except on the tablet: 5 touch points on a Mac's platform make it a
// touch device, so dragging pans and draws no box. A coarse pointer that isn't the main one
// changes nothing on Windows without a mobile user agent.
test.each([
  ['a mouse on Windows', { ...mouse, platform: 'Win32', userAgent: 'Windows NT 10.0' }, [1, 2], true, false],
  [
    'a touch screen on Windows',
    { ...mouse, platform: 'Win32', userAgent: '', anyPointerCoarse: true, maxTouchPoints: 10 },
    [1, 2],
    true,
    false,
  ],
  ['the trackpad of a Mac', { ...mouse, platform: 'MacIntel', userAgent: 'Macintosh' }, [1, 2], true, true],
  [
    'a tablet that calls itself a Mac',
    { ...mouse, platform: 'MacIntel', userAgent: 'Macintosh', maxTouchPoints: 5 },
    true,
    false,
    true,
  ],
])('%s', (_, environment, panOnDrag, selectionOnDrag, panOnScroll) =>
  expect(computeCanvasInputSettings(asked, environment)).toMatchObject({
    panOnDrag,
    selectionOnDrag,
    panOnScroll,
    zoomOnScroll: !panOnScroll,
  }),
)

test('edges end side by side in the order of where they come from', () => {
  const places: Record<string, number> = { left: 0, right: 9 }
  const from = (source: string) => ({ id: source, source, target: 'end', style: { stroke: `#${source}` } })
  const { edges, handlesOf } = groupIncomingHandles([from('right'), from('left')], (id) => places[id]!)
  expect(edges.map(({ id, targetHandle }) => [id, targetHandle])).toEqual([
    ['left', '0'],
    ['right', '1'],
  ])
  expect(handlesOf('end').map(({ edgeId }) => edgeId)).toEqual(['left', 'right'])
  // Neither has edges coming in, so both get the one shared empty list.
  expect(handlesOf('left')).toBe(handlesOf('right'))
})
