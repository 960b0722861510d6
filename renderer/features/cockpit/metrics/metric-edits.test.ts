import { expect, it } from 'vitest'
import type { MetricSpec } from '../../../api/cockpit-figures.ts'
import { withScope, withSource, withViz } from './metric-edits.ts'

const donut: MetricSpec = { source: 'missions', viz: 'donut', groupBy: 'module', label: 'donut' }
const nameOf = (viz: string) => viz
const inProject = { level: 'project', projectId: 'p' } as const

it.each<[string, MetricSpec, MetricSpec]>([
  [
    'another source, by what it can be grouped',
    withSource(donut, 'cards', false),
    { ...donut, source: 'cards', groupBy: 'status' },
  ],
  [
    'another source, whose things have no such status and no project',
    withSource({ source: 'cards', filter: { status: 'open' }, scope: inProject }, 'agents', false),
    { source: 'agents' },
  ],
  [
    'another source with the same status',
    withSource({ source: 'missions', filter: { status: 'in_progress' } }, 'cards', false),
    { source: 'cards', filter: { status: 'in_progress' } },
  ],
  ['another look, and the name follows', withViz(donut, 'list', nameOf), { ...donut, viz: 'list', label: 'list' }],
  [
    'another look under a name of one’s own',
    withViz({ ...donut, label: 'Ours' }, 'progress', nameOf),
    { source: 'missions', viz: 'progress', label: 'Ours', target: 10 },
  ],
  [
    'a share that is divided becomes a count',
    withViz({ source: 'cards', measure: 'percent', viz: 'number', label: '' }, 'bars', nameOf),
    { source: 'cards', measure: 'count', viz: 'bars', label: 'bars', groupBy: 'status' },
  ],
  [
    'one project before any is known',
    withScope({ source: 'cards' }, 'project', undefined),
    { source: 'cards', scope: { level: 'project', projectId: '' } },
  ],
  ['everything again', withScope({ source: 'cards', scope: inProject }, 'workspace', 'q'), { source: 'cards' }],
])('%s', (_, changed, expected) => expect(changed).toEqual(expected))
