/*
 * Draws the modes as a radio group made of buttons. Buttons get no arrow-key handling from the
 * browser, so `move` supplies it: it looks the key up in `STEPS`, picks the next enabled mode,
 * reports it and takes the focus there. The chosen mode belongs to the caller.
 */
import type { KeyboardEvent } from 'react'
import type { ToolAccessMode } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'

const MODES: ToolAccessMode[] = ['all', 'managed', 'custom', 'none']
/**
 * Each step works on positions among the enabled modes and wraps at the ends. Adding `count` keeps
 * the way back from turning negative, as `%` keeps the sign in JavaScript: from 0 of 4, (0 - 1 +
 * 4) % 4 gives 3.
 */
const STEPS: Record<string, (at: number, count: number) => number> = {
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowLeft: (at, count) => (at - 1 + count) % count,
  ArrowUp: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_at, count) => count - 1,
}

interface Props {
  mode: ToolAccessMode
  disabled: boolean
  allowedModes?: readonly ToolAccessMode[] | undefined
  onChange(mode: ToolAccessMode): void
}

/** What holds for everything that nobody decided singly. */
export function ToolAccessModeChoice({ mode, disabled, allowedModes = MODES, onChange }: Props) {
  const t = useText()
  // Filtering `MODES`, not `allowedModes`, keeps the keys in the order seen on screen.
  const enabled = MODES.filter((option) => allowedModes.includes(option))
  // Only one radio is reached with Tab. If the current mode isn't allowed, its button is disabled
  // and can't take the focus, so the first enabled one stands in.
  const stop = enabled.includes(mode) ? mode : enabled[0]
  const move = (event: KeyboardEvent<HTMLElement>, from: ToolAccessMode) => {
    // A key without a step gives -1, and `enabled[-1]` is undefined, so such keys stay with the
    // browser.
    const next = enabled[STEPS[event.key]?.(enabled.indexOf(from), enabled.length) ?? -1]
    if (!next) return
    // Otherwise the arrows, Home and End would scroll as well.
    event.preventDefault()
    onChange(next)
    const group = event.currentTarget.parentElement
    // The buttons have to remain direct children of the group, since the search starts at the
    // parent of the one pressed.
    group?.querySelector<HTMLElement>(`[data-mode="${next}"]`)?.focus()
  }
  return (
    <section>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.modeLabel')}
        description={t('agent.toolAccess.modeHint')}
        tooltip={t('agent.toolAccess.modeTooltip')}
      />
      <div className="@container">
        <div role="radiogroup" aria-label={t('agent.toolAccess.modeLabel')} className="grid gap-2 @md:grid-cols-2">
          {MODES.map((option) => (
            <button
              key={option}
              type="button"
              role="radio"
              data-mode={option}
              aria-checked={option === mode}
              tabIndex={option === stop ? 0 : -1}
              disabled={disabled || !enabled.includes(option)}
              onClick={() => onChange(option)}
              onKeyDown={(event) => move(event, option)}
              className="rounded-lg border border-line bg-surface px-3 py-2.5 text-left transition hover:border-line-strong hover:bg-hover disabled:pointer-events-none disabled:not-aria-checked:opacity-50 aria-checked:border-accent/60 aria-checked:bg-accent/8"
            >
              <span className="block leading-5 font-medium">{t(`agent.toolAccess.mode.${option}`)}</span>
              <span className="block text-xs leading-4.5 text-muted">{t(`agent.toolAccess.modeHint.${option}`)}</span>
            </button>
          ))}
        </div>
      </div>
    </section>
  )
}
