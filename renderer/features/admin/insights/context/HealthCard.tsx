/*
 * Shows the health score as a ring with a badge, beside the list of signals that explain it. The
 * score alone picks the tone, and the tone picks both the hue and the badge text, so the three
 * can't disagree. A click on a signal hands its action to onAction; the card itself opens nothing.
 * The two buttons at the end are there whatever the signals say.
 */
import { useText } from '../../../../core/i18n.ts'
import { WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import type { Hue } from '../../../../ui/format/hues.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Surface } from '../../../../ui/Surface.tsx'
import { HueBadge } from '../../kit/AdminStatusBadge.tsx'
import { contextHealthTone, type ContextAction, type HealthSignal } from './signals.ts'

interface Props {
  score: number
  /**
   * Shown in the order given; each id serves as the list key and so must be unique.
   */
  signals: readonly HealthSignal[]
  onAction(action: ContextAction): void
}

/**
 * Typed by what contextHealthTone returns, so a new tone won't compile until it has a hue here.
 */
const HUES: Record<ReturnType<typeof contextHealthTone>, Hue> = { good: 'emerald', watch: 'amber', risk: 'rose' }

/** How well it goes, and what would make it better. */
export function HealthCard({ score, signals, onAction }: Props) {
  const t = useText()
  // A score of 82 gives 'watch', hence an amber ring and badge. A signal whose action is 'none'
  // becomes plain text below, without metric or button.
  const tone = contextHealthTone(score)
  return (
    <Surface className="flex flex-wrap items-center gap-6 p-4">
      <div className="grid justify-items-center gap-2">
        <WidgetPercentRing pct={score} hue={HUES[tone]} center={score} />
        <HueBadge hue={HUES[tone]}>{t(`admin.contextIntelligence.health.${tone}`)}</HueBadge>
      </div>
      <ul className="grid min-w-64 flex-1 gap-1">
        {signals.map(({ id, titleKey, actionKey, metric, action }) => (
          <li key={id}>
            {action === 'none' ? (
              <p className="px-2 py-1.5">{t(titleKey)}</p>
            ) : (
              <button
                type="button"
                className="flex min-h-9 w-full items-center gap-3 rounded-sm px-2 py-1.5 text-left leading-4.5 transition hover:bg-hover"
                onClick={() => onAction(action)}
              >
                <span className="min-w-0 flex-1">{t(titleKey)}</span>
                <span className="font-semibold tabular-nums">{metric}</span>
                {actionKey && <span className="text-xs text-accent-text">{t(actionKey)}</span>}
              </button>
            )}
          </li>
        ))}
      </ul>
      <div className="flex gap-2">
        <Button variant="secondary" size="sm" onClick={() => onAction('memory-review')}>
          {t('admin.contextIntelligence.action.openMemoryInbox')}
        </Button>
        <Button variant="secondary" size="sm" onClick={() => onAction('audit-panel')}>
          {t('admin.contextIntelligence.action.openAuditLog')}
        </Button>
      </div>
    </Surface>
  )
}
