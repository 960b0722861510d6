/*
 * Builds the four entries of the menu from the screen that is current at the moment of the call,
 * so a list that was kept goes stale when the screen changes. An entry that has nothing to offer
 * stays in the list with another label and lacks onChoose, which is how a caller tells the two
 * apart.
 */
import { text, textFor } from '../../../core/i18n.ts'
import { currentPellScreen, emitPellEvent } from '../../../core/persona.ts'
import { silencePell } from '../stage/switches.ts'

export interface MenuItem {
  id: 'silence' | 'expliquer' | 'essayer' | 'discuter'
  label: string
  /** For a petal, which has room for one word. */
  short: string
  /** Without it there is nothing to do here. */
  onChoose?: () => void
}

/** What she offers on the screen that is open. */
export function readMenu(go: (route: string) => void): readonly MenuItem[] {
  const screen = currentPellScreen()
  const explanation = screen ? textFor(`pell.fairy.explain.${screen.id}`, '') : ''
  // A 'route' attempt is handed to the caller's go; one of another type runs its own faire.
  const attempt = screen?.essai
  return [
    {
      id: 'silence',
      label: text('pell.fairy.menu.silence'),
      short: text('pell.fairy.menu.silenceShort'),
      onChoose: silencePell,
    },
    {
      id: 'expliquer',
      label: text(explanation ? 'pell.fairy.menu.explain' : 'pell.fairy.menu.explainEmpty'),
      short: text('pell.fairy.menu.explainShort'),
      ...(explanation && { onChoose: () => emitPellEvent('dire', { message: explanation }) }),
    },
    {
      id: 'essayer',
      label: text(attempt?.cle ?? 'pell.fairy.menu.tryEmpty'),
      short: text('pell.fairy.menu.tryShort'),
      ...(attempt && { onChoose: () => (attempt.type === 'route' ? go(attempt.vers) : attempt.faire()) }),
    },
    { id: 'discuter', label: text('pell.fairy.menu.chatLater'), short: text('pell.fairy.menu.chatShort') },
  ]
}
