import type { RosterKind } from '../contract.ts'

const TONES = { tool: 'bg-slate', busy: 'bg-warning', here: 'bg-success' }

/** In the corner of a face: whether an agent is at work. */
export const PresenceDot = ({ kind, busy, size = 'size-2' }: { kind: RosterKind; busy: boolean; size?: string }) => (
  <span
    aria-hidden
    className={`absolute -right-0.5 -bottom-0.5 ${size} rounded-full ring-2 ring-surface ${TONES[kind === 'tool' ? 'tool' : busy ? 'busy' : 'here']}`}
  />
)
