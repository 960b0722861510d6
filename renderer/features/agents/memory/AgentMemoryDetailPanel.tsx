/*
 * Shows one memory of an agent with its text and properties, and can have it deleted. It loads
 * nothing itself: the memory comes ready from the host, and so does the function that deletes it.
 * A click runs that function, and after it succeeds `onDeleted` tells the host. After a failure
 * the panel stays as it was.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { AgentMemory } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { HorizonOfMemory, StatusOfMemory } from './MemoryRow.tsx'
import { percent, sourceOfMemory } from './vocabulary.ts'

/** A memory as its agent's list hands it over: what is missing in old ones has been filled in. */
export interface AgentMemoryView {
  id: string
  key: string
  value: string
  /**
   * The `resolved…` fields are what the panel reads for status, horizon, kind and confidence, so
   * whoever builds this view must fill them all.
   */
  resolvedStatus: AgentMemory['status']
  resolvedHorizon: AgentMemory['horizon']
  resolvedKind: AgentMemory['kind']
  /**
   * Null means that the confidence is not known, and is shown in words. Zero is a real value and
   * is shown as a percentage.
   */
  resolvedConfidence: number | null
  source: string
  /**
   * Either count may be missing; the panel then shows 0.
   */
  evidenceCount?: number | undefined
  usageCount?: number | undefined
  /** When it was last used or proven. */
  signalAt: string
}

export interface AgentMemoryDetailProps {
  memory: AgentMemoryView
  /** Says itself what went wrong. */
  onDelete?: ((memoryId: string) => Promise<unknown>) | undefined
  /**
   * Called after the deletion has gone through, not when it fails.
   */
  onDeleted?: (() => void) | undefined
}

/**
 * Sources that give the badge its `ai` look. Any other source gets the default one; the label
 * comes from `sourceOfMemory` in both cases.
 */
const BY_AGENTS = ['agent', 'agent_observation', 'legacy_agent_memory']

/** One memory of an agent, to be read or deleted. */
export function AgentMemoryDetailPanel({ memory, onDelete, onDeleted }: AgentMemoryDetailProps) {
  const t = useText()
  // Feeds the relative time at the bottom, so that it can move on while the panel stays open.
  const now = useNow('minute')
  const [isDeleting, setDeleting] = useState(false)
  const {
    resolvedStatus: status,
    resolvedHorizon: horizon,
    resolvedKind: kind,
    resolvedConfidence: confidence,
  } = memory
  const remove = async () => {
    // The button is disabled in the same two cases. The check here also tells TypeScript that
    // `onDelete` is there.
    if (!onDelete || isDeleting) return
    setDeleting(true)
    try {
      await onDelete(memory.id)
      // Inside the `try`, after the await: a rejected deletion jumps past it, and the panel is not
      // closed over a memory that still exists.
      onDeleted?.()
    } catch {
      // The host has said so: the memory stays, and can be deleted again.
    }
    // Runs on both ways out, so that after a failure the button can be pressed again.
    setDeleting(false)
  }
  return (
    <div className="grid gap-4">
      <PanelHeader title={memory.key}>
        <IconButton
          icon={isDeleting ? <Spinner /> : <Trash2 />}
          label={t('common.delete')}
          disabled={!onDelete || isDeleting}
          onClick={() => void remove()}
        />
      </PanelHeader>
      <div className="flex flex-wrap items-center gap-2">
        <StatusOfMemory status={status} />
        <HorizonOfMemory horizon={horizon} />
        <Badge variant={BY_AGENTS.includes(memory.source) ? 'ai' : 'default'}>{sourceOfMemory(memory.source)}</Badge>
      </div>
      <p className="rounded-lg border border-line bg-elevated p-3 leading-5 wrap-anywhere whitespace-pre-wrap select-text">
        {memory.value}
      </p>
      <PropertyList>
        <Property label={t('team.detail.memoryHorizonLabel')}>{t(`team.detail.memoryHorizon.${horizon}`)}</Property>
        <Property label={t('team.detail.memoryStatusLabel')}>{t(`team.detail.memoryStatus.${status}`)}</Property>
        <Property label={t('team.detail.memoryType')}>{t(`team.detail.memoryKind.${kind}`)}</Property>
        <Property label={t('team.detail.memoryConfidence')}>
          {confidence === null ? t('team.detail.memoryUnknown') : percent(confidence)}
        </Property>
        <Property label={t('team.detail.memoryEvidence')}>{String(memory.evidenceCount ?? 0)}</Property>
        <Property label={t('team.detail.memoryUsage')}>{String(memory.usageCount ?? 0)}</Property>
        <Property label={t('team.detail.memoryUpdated')}>{formatTimeAgo(memory.signalAt, now)}</Property>
      </PropertyList>
    </div>
  )
}
