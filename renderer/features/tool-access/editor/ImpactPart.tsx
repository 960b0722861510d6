/*
 * Lists the linked agents that a profile change would touch, from the impact in the preview. Until
 * there is an impact, a pending text stands in its place. An impact already there stays visible
 * during loading, with a spinner beside the heading.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { OpenEditing } from '../data/editing.ts'
import { ToolAccessInfoTip } from './ToolAccessInfoTip.tsx'

/**
 * Agents listed before the rest is folded away. With 8 agents, 5 are shown and the button offers 3
 * more; with exactly 5 there is no button.
 */
const SHOWN = 5

/** Whom a change of the profile reaches. */
export function ImpactPart({ editing: { preview } }: { editing: OpenEditing }) {
  const t = useText()
  // Lives as long as the component is mounted, so a refreshed preview does not fold the list up
  // again.
  const [isWhole, setWhole] = useState(false)
  const { impact } = preview
  // The empty list lets the code below slice and count without asking whether an impact has
  // arrived. Behind each name stand the allow and ask figures, with 0 for a missing one: 4 allowed
  // and no ask entry reads "4/0".
  const agents = impact?.agents ?? []
  return (
    <div className="grid gap-2 border-t border-line pt-4">
      <div className="flex items-center gap-1">
        <h4 className="leading-6 font-semibold">{t('agent.toolAccess.profileImpact')}</h4>
        <ToolAccessInfoTip text={t('agent.toolAccess.profileImpactTooltip')} />
        {preview.isLoading && (
          <span aria-hidden className="ml-auto text-muted">
            <Spinner />
          </span>
        )}
      </div>
      {impact ? (
        <>
          <p className="text-xs leading-4.5">{t('agent.toolAccess.impact', { count: impact.linkedAgentCount })}</p>
          <p className="text-xs leading-4.5 text-muted">{t('agent.toolAccess.impactSummary', { ...impact.summary })}</p>
          <ul className="grid gap-1.5">
            {(isWhole ? agents : agents.slice(0, SHOWN)).map(({ id, name, application }) => (
              <li key={id} className="flex items-center gap-2 text-xs leading-4.5">
                <span
                  aria-hidden
                  className="grid size-6 shrink-0 place-items-center rounded-full bg-ai/15 text-2xs font-semibold text-ai-text"
                >
                  {name?.charAt(0).toUpperCase()}
                </span>
                <span className="min-w-0 flex-1 truncate">{name}</span>
                <span className="text-muted tabular-nums">{`${application.allow ?? 0}/${application.ask ?? 0}`}</span>
              </li>
            ))}
          </ul>
          {agents.length > SHOWN && (
            <Button variant="ghost" size="sm" aria-expanded={isWhole} onClick={() => setWhole(!isWhole)}>
              {isWhole
                ? t('agent.toolAccess.showLessImpact')
                : t('agent.toolAccess.showMoreImpact', { count: agents.length - SHOWN })}
            </Button>
          )}
        </>
      ) : (
        <p className="text-xs leading-4.5 text-muted">{t('agent.toolAccess.impactPending')}</p>
      )}
    </div>
  )
}
