/*
 * Offers up to two ways to begin a project that has no columns: a plan made by AI, or a board set
 * up by hand. Which ways appear depends on the operations that the project hooks provide; with
 * neither, a plain empty pane stands there. The AI way calls its operation directly, whereas the
 * manual way swaps this view for `ManualBoardSetup`, whose back button returns here and whose
 * completion calls `refresh`.
 */
import { Columns3, Sparkles, Trash2, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { useColumnOperations, useProjectOperations, useProjectPlace } from '../../projects/public.ts'
import { ManualBoardSetup } from './ManualBoardSetup.tsx'

interface WayProps {
  icon: LucideIcon
  /**
   * Changes the colours only; what the card does lies in `onClick`.
   */
  isAi?: boolean
  title: string
  description: string
  /**
   * The texts serve as React keys too, so they have to differ within one card.
   */
  steps: string[]
  action: string
  /**
   * Ready-made text that is shown as it is, such as "~3 min"; nothing is measured.
   */
  duration: string
  onClick(): void
}

/**
 * The whole card is one button. Its content is built from `span` elements because HTML allows no
 * block elements such as `div` or `p` inside a button.
 */
function Way({ icon: Icon, isAi = false, title, description, steps, action, duration, onClick }: WayProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className={`group flex flex-col gap-3 rounded-xl border p-5 text-left transition ${isAi ? 'border-ai/30 bg-ai/6 hover:border-ai/60' : 'border-line bg-surface hover:border-line-strong'}`}
    >
      <span className="flex items-center gap-2.5">
        <Icon size={18} aria-hidden className={isAi ? 'text-ai' : 'text-muted'} />
        <span className="text-md leading-5 font-semibold">{title}</span>
      </span>
      <span className="text-muted">{description}</span>
      <span className="grid gap-1.5">
        {steps.map((step, at) => (
          <span key={step} className="flex gap-2 leading-5">
            <span className="w-3 shrink-0 text-faint tabular-nums">{at + 1}</span>
            {step}
          </span>
        ))}
      </span>
      <span className="mt-auto flex items-center justify-between gap-3 border-t border-line pt-3">
        <span className={`font-medium ${isAi ? 'text-ai-text' : 'text-accent-text'}`}>{action}</span>
        <span className="text-xs text-faint">{duration}</span>
      </span>
    </button>
  )
}

/** How a project without any column begins: with a plan that the AI makes, or with a board. */
export default function ProjectOnboardingChooser({ orgSlug, wsSlug, projectId }: Slots['projectStart']) {
  const t = useText()
  // `planWithAi` and `deleteProject` may be missing, and each missing one takes its control off
  // the page.
  const { refresh, planWithAi, deleteProject } = useProjectOperations()
  const { openPanel } = useProjectPlace()
  // Serves purely as a sign that columns may be added here. It is never called: the columns are
  // written by `ManualBoardSetup`.
  const { addColumn } = useColumnOperations()
  // Lives in this component alone, so the chooser comes back after a remount. Names typed in the
  // form are kept separately, in its session draft.
  const [isManual, setManual] = useState(false)
  // Stands before the check for available ways, so a form that is already open stays open even if
  // `addColumn` disappears in the meantime. It has to follow the hooks, which must run on each
  // render.
  if (isManual)
    return (
      <div className="min-h-0 flex-1 overflow-y-auto">
        <ManualBoardSetup
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          projectId={projectId}
          onDone={refresh}
          onBack={() => setManual(false)}
        />
      </div>
    )
  // Without either operation there would be no card to show, so the pane just states that the
  // project has no columns.
  if (!planWithAi && !addColumn)
    return (
      <PaneEmpty
        icon={<Columns3 aria-hidden />}
        title={t('project.noStatus')}
        description={t('project.noStatusDescription')}
      />
    )
  // The delete button doesn't delete anything itself; it opens the `delete` panel. The cards sit
  // in a column flow from the `sm` width on, so a single card takes the full width and two share
  // it. The reassuring line below them appears only when there really are two ways to choose
  // between.
  return (
    <div className="relative min-h-0 flex-1 overflow-y-auto">
      {deleteProject && (
        <IconButton
          icon={<Trash2 />}
          label={t('common.delete')}
          tooltip={t('toolbar.deleteProject')}
          tooltipPosition="bottom"
          className="absolute! top-3 right-4"
          onClick={() => openPanel('delete')}
        />
      )}
      <div className="mx-auto grid max-w-200 gap-6 px-4 py-12">
        <div className="text-center">
          <h2 className="text-xl leading-7 font-semibold">{t('projectOnboarding.title')}</h2>
          <p className="text-muted">{t('projectOnboarding.subtitle')}</p>
        </div>
        <div className="grid gap-3 sm:grid-flow-col">
          {planWithAi && (
            <Way
              isAi
              icon={Sparkles}
              title={t('projectOnboarding.ai.title')}
              description={t('projectOnboarding.ai.description')}
              steps={[
                t('projectOnboarding.ai.step1'),
                t('projectOnboarding.ai.step2'),
                t('projectOnboarding.ai.step3'),
              ]}
              action={t('projectOnboarding.ai.launch')}
              duration="~3 min"
              onClick={planWithAi}
            />
          )}
          {addColumn && (
            <Way
              icon={Columns3}
              title={t('projectOnboarding.manual.title')}
              description={t('projectOnboarding.manual.description')}
              steps={[t('projectOnboarding.manual.step1'), t('projectOnboarding.manual.step2')]}
              action={t('projectOnboarding.manual.start')}
              duration="~30 sec"
              onClick={() => setManual(true)}
            />
          )}
        </div>
        {planWithAi && addColumn && (
          <p className="text-center text-xs text-faint">{t('projectOnboarding.reassurance')}</p>
        )}
      </div>
    </div>
  )
}
