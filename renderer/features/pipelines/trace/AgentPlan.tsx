/*
 * Lists the steps that an agent has planned, each with the tools and the information it needs, and
 * below them what it wants to read first. The plan arrives as untyped fields, which the payload
 * helpers turn into lists of records and strings.
 */
import { Info } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import type { Fields } from '../test-run/events.ts'
import { nonBlankStrings, recordsOf, textOf } from '../test-run/payload.ts'
import { Chip, Chips } from './TraceBlock.tsx'

/** What an agent means to do, step by step. */
export function AgentPlan({ plan }: { plan: Fields }) {
  const t = useText()
  const readFirst = nonBlankStrings(plan['readFirstTargets'])
  // A fragment, so the list and the paragraph become direct children of whatever the caller wraps
  // around them, which then sets the space between them.
  return (
    <>
      <ol className="grid gap-1.5">
        {recordsOf(plan['steps']).map((step, at) => {
          // Both lists are read ahead of the markup because their length decides whether a row is
          // drawn at all. An empty wrapper would still take up a gap in the grid.
          const tools = nonBlankStrings(step['toolsNeeded'])
          const infos = nonBlankStrings(step['infoNeeded'])
          return (
            // oxlint-disable-next-line react/no-array-index-key -- a plan never changes
            <li key={at} className="grid grid-cols-[1.25rem_minmax(0,1fr)] gap-x-1">
              <span className="text-faint tabular-nums">{at + 1}</span>
              <div className="grid min-w-0 gap-1">
                {textOf(step['description'])}
                {tools.length > 0 && (
                  <Chips>
                    {tools.map((tool) => (
                      <Chip key={tool}>{getToolDisplayName(tool)}</Chip>
                    ))}
                  </Chips>
                )}
                {infos.length > 0 && (
                  <p className="flex items-start gap-1 text-muted">
                    <Info size={12} aria-hidden className="mt-0.75 shrink-0" />
                    {infos.join(', ')}
                  </p>
                )}
              </div>
            </li>
          )
        })}
      </ol>
      {readFirst.length > 0 && (
        <p className="text-muted">
          {t('pipelines.testRun.labelled', {
            label: t('pipelines.testRun.planReadFirst'),
            value: readFirst.join(', '),
          })}
        </p>
      )}
    </>
  )
}
