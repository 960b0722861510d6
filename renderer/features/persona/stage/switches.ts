import { emitPellEvent } from '../../../core/persona.ts'

const ABLATIONS = [
  'nobg',
  'nofairy',
  'nomask',
  'nohero',
  'nocssanim',
  'noblur',
  'noheroanim',
  'nobloom',
  'noshadow',
  'notransmission',
]

let ablated: ReadonlySet<string> | undefined
/** What `?perf=` switches off, to find out what it costs. Read once a page. */
function ablations() {
  if (ablated) return ablated
  const wanted = new URLSearchParams(window.location.search).get('perf')?.split(',') ?? []
  ablated = new Set(wanted.map((name) => name.trim()).filter((name) => ABLATIONS.includes(name)))
  if (ablated.size) console.info(`[perf] ablations actives : ${[...ablated].join(', ')}`)
  return ablated
}

export const isSwitchedOff = (name: 'nofairy') => ablations().has(name)

export type FairyMode = 'chat' | 'fairy' | 'intro'
const SILENCE = 'pell:silence'
const ENABLED = 'pell:fairy-enabled'
/** For when the storage is switched off. */
let lastMode: FairyMode | undefined

/** Whether she flies over the page, or waits in the chat. */
export function fairyModeFor(hasHero: boolean, storage: () => Storage = () => sessionStorage): FairyMode {
  const usual = hasHero ? 'intro' : 'chat'
  try {
    if (storage().getItem(SILENCE) === '1') return 'chat'
    return storage().getItem(ENABLED) === '1' ? 'fairy' : usual
  } catch {
    return lastMode ?? usual
  }
}

export function setFairyMode(mode: FairyMode, storage: () => Storage = () => sessionStorage) {
  lastMode = mode
  const [kept, dropped] = mode === 'fairy' ? [ENABLED, SILENCE] : [SILENCE, ENABLED]
  try {
    storage().removeItem(dropped)
    storage().setItem(kept, '1')
  } catch {
    // It holds until the next start.
  }
}

export const isSilenced = () => fairyModeFor(true) === 'chat'

export function silencePell() {
  setFairyMode('chat')
  emitPellEvent('silence')
}
