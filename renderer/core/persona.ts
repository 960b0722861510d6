import type { TextKey } from './texts.ts'
import { createStore } from './store.ts'

/** A screen that hosts the assistant's persona, and the layer on which it is drawn there. */
export interface PellSurface {
  name: string
  z: number
}

/** The last one shows the persona. */
export const pellSurfaces = createStore<readonly PellSurface[]>([])

/** Hosts the persona until the returned function is called: `useEffect(() => registerPellSurface('auth', 20), [])`. */
export function registerPellSurface(name: string, z: number) {
  const surface = { name, z }
  pellSurfaces.set((others) => [...others, surface])
  return () => pellSurfaces.set((all) => all.filter((other) => other !== surface))
}

const NUMBER = String.raw`(0|1(?:\.0+)?|0?\.\d{1,3})`
const POINT = new RegExp(`^${NUMBER},${NUMBER}$`)

/** Where in the window the persona left off on the public website, as shares of its size. */
export function readArrivalPoint(value: string | null) {
  const [, x, y] = POINT.exec(value?.trim() ?? '') ?? []
  return x && y ? { x: Number(x), y: Number(y) } : null
}

/** What the page's address says of her. Read when the page loads: the registration takes it away soon after. */
export const pellWish = new URLSearchParams(globalThis.location?.search).get('pell')

declare global {
  /** What others hear of the persona. */
  interface WindowEventMap {
    'quillon:pell-dire': CustomEvent<{ message: string; action?: string }>
    'quillon:pell-menu': CustomEvent<{ open: boolean; x?: number; y?: number }>
    'quillon:pell-position': CustomEvent<{ x: number; y: number; docked: boolean; landing?: boolean }>
    'quillon:pell-touche': CustomEvent<{ el: HTMLElement; x: number; y: number }>
    'quillon:pell-type': CustomEvent<{ p: number | null }>
  }
}
type Detail<Name extends string> = `quillon:pell-${Name}` extends keyof WindowEventMap
  ? [detail: WindowEventMap[`quillon:pell-${Name}`]['detail']]
  : [detail?: unknown]

/** Tells the persona what happens. Nobody listens while it is not on the screen. */
export const emitPellEvent = <Name extends string>(name: Name, ...[detail]: Detail<Name>) =>
  void window.dispatchEvent(new CustomEvent(`quillon:pell-${name}`, { detail }))

const EDGE = 28

/** Has the persona look at an element: at its middle, or near its left or right edge. */
export function pellLookAt(
  element: Element | null | undefined,
  { ancre = 'centre', dy = 0 }: { ancre?: 'centre' | 'gauche' | 'droite'; dy?: number } = {},
) {
  const box = element?.getBoundingClientRect()
  // What is hidden has no size at all.
  if (!box || (!box.width && !box.height)) return
  const x = { centre: box.left + box.width / 2, gauche: box.left + EDGE, droite: box.right - EDGE }[ancre]
  emitPellEvent('look', { x, y: box.top + box.height / 2 + dy })
}

/** For a form: tells her how much somebody has typed, but nothing of a password. */
export function tellPellOfTyping({ target }: { target: EventTarget }) {
  const isText =
    target instanceof HTMLTextAreaElement ||
    (target instanceof HTMLInputElement && /^(text|email|search)$/.test(target.type))
  if (isText) emitPellEvent('typing', { len: target.value.length, question: target.value.trimEnd().endsWith('?') })
}

/** What a screen lets people try from the persona's menu: a route, or something that it does itself. */
export type PellTry = { cle: TextKey; type: 'action'; faire(): void } | { cle: TextKey; type: 'route'; vers: string }

const tries = new Map<string, { cle: TextKey; faire(): void }>()
const ROUTES: Partial<Record<string, PellTry>> = {
  login: { cle: 'pell.fairy.menu.tryRegister', type: 'route', vers: '/register' },
  register: { cle: 'pell.fairy.menu.tryLogin', type: 'route', vers: '/login' },
  forgot: { cle: 'pell.fairy.menu.tryLogin', type: 'route', vers: '/login' },
}

/** Sets what the screen offers to try; without an action it offers nothing of its own any more. */
export function registerPellTryAction(screenId: string, action?: { cle: TextKey; faire(): void }) {
  if (action) tries.set(screenId, action)
  else tries.delete(screenId)
}

/** The screen that says who it is last in the page, with what it lets people try. */
export function currentPellScreen(): { id: string; essai?: PellTry } | null {
  const id = [...document.querySelectorAll<HTMLElement>('[data-pell-ecran]')].at(-1)?.dataset['pellEcran']
  if (!id) return null
  const own = tries.get(id)
  const essai = own ? { ...own, type: 'action' as const } : ROUTES[id]
  return essai ? { id, essai } : { id }
}
