/*
 * Shows what a draft would set up before it is applied. previewOf condenses the draft and the
 * audit into figures, names and lists, which feed the counters, the boxes and the callouts on
 * permissions. The single actions of the draft appear only in the details list. The step holds no
 * state of its own: selection and open details come from state, and each change goes back through
 * the handlers.
 */
import { Bot, Columns3, Plug, ScanEye, ShieldCheck, Sparkles, Workflow, Wrench } from 'lucide-react'
import type { ReactNode } from 'react'
import type { SetupWizardDraft } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { OnboardingInfoTip } from '../frame/OnboardingInfoTip.tsx'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { actionAllowed } from '../logic/draft.ts'
import { previewOf } from '../logic/preview.ts'
import { OnboardingActionRow } from './OnboardingActionRow.tsx'
import type { StepProps } from './props.ts'

/**
 * The title carries the meaning, as the icon is hidden from screen readers. Children land in a
 * plain div, so a box can hold text, a list or both.
 */
function Box({ icon, title, tip, children }: { icon: ReactNode; title: string; tip?: string; children: ReactNode }) {
  return (
    <section className="rounded-lg border border-line px-3.5 py-3">
      <h3 className="flex min-h-6 items-center gap-2 leading-5 font-semibold">
        <span aria-hidden className="text-faint [&_svg]:size-3.5">
          {icon}
        </span>
        {title}
        {tip && <OnboardingInfoTip text={tip} />}
      </h3>
      <div className="mt-1 leading-5 text-muted">{children}</div>
    </section>
  )
}

/**
 * Each text is its own React key, so the texts of one list have to differ.
 */
const Chips = ({ texts }: { texts: readonly string[] }) => (
  <ul className="mt-2 flex flex-wrap gap-1.5">
    {texts.map((text) => (
      <li key={text}>
        <Badge className="whitespace-normal">{text}</Badge>
      </li>
    ))}
  </ul>
)

/** It opens below what fits: whoever asked for it sees it. */
const bringIntoSight = (list: HTMLElement | null) => void list?.scrollIntoView({ block: 'nearest' })

/**
 * The details list takes bringIntoSight as its ref. That function lives outside the component and
 * so keeps its identity: React calls it when the list appears, and with null when it goes, which
 * the "?." covers. An inline function would run again at every render and scroll the list back
 * into sight after each toggle.
 */
export function OnboardingPreviewStep({
  state,
  view,
  handlers,
  impact,
  draft,
}: StepProps & { draft: SetupWizardDraft }) {
  const t = useText()
  // The audit can be missing. The details rows then count as not allowed, because without
  // permissions there is nothing to check an action against. Selection goes by block: actions that
  // share a blockId are selected and toggled together.
  const { audit, selectedBlocks, showDetails } = state
  const preview = previewOf(draft, audit)
  // The callouts on permissions exclude each other. If applying is not allowed although something
  // is applicable, the alert stands alone; otherwise a non-empty refused list is named by its
  // titles, joined with commas. With neither, nothing is shown.
  const { assistants, capabilities, refused } = preview
  // The board is a yes or no, so it shows a sign where the others show a number. The labels serve
  // as React keys and have to differ. The tiles come in 40 ms apart, at 0, 40, 80 and 120 ms.
  const counters = [
    { icon: <Bot />, value: assistants, label: t('onboarding.tunnel.previewStatAssistants') },
    { icon: <Wrench />, value: capabilities, label: t('onboarding.tunnel.previewStatCapabilities') },
    { icon: <Workflow />, value: preview.workflows, label: t('onboarding.tunnel.previewStatWorkflows') },
    { icon: <Columns3 />, value: preview.hasBoard ? '✓' : '—', label: t('onboarding.tunnel.previewStatBoard') },
  ]
  // The summary takes the plural only above one, so 0 and 1 both get the singular text and 2 the
  // plural. An empty workflow name falls back to a general text. The examples are tested with ">
  // 0" because a bare length of 0 would be printed as a figure. In the counters the label comes
  // first in the markup, as a definition list wants it, and flex-col-reverse puts the figure on
  // top.
  return (
    <OnboardingStepCard
      icon={<ScanEye />}
      eyebrow={t('onboarding.setup.previewEyebrow')}
      heading={t('onboarding.tunnel.previewHeading')}
      impact={impact}
      density="compact"
      isWide
    >
      <div className="grid gap-3">
        <dl className="grid grid-cols-2 gap-2 sm:grid-cols-4">
          {counters.map(({ icon, value, label }, position) => (
            <div
              key={label}
              style={{ animationDelay: `${position * 40}ms` }}
              className="onboarding-tile flex flex-col-reverse rounded-lg border border-line px-3 py-2.5"
            >
              <dt className="text-xs text-muted">{label}</dt>
              <dd className="flex items-center gap-2 font-figure text-xl leading-7 font-semibold tabular-nums">
                <span aria-hidden className="text-accent [&_svg]:size-4">
                  {icon}
                </span>
                {value}
              </dd>
            </div>
          ))}
        </dl>
        <Box icon={<Sparkles />} title={t('onboarding.tunnel.previewReadyTitle')}>
          {t('onboarding.tunnel.previewSummary', {
            agents: assistants,
            assistants: t(
              assistants > 1
                ? 'onboarding.tunnel.previewAssistantsPlural'
                : 'onboarding.tunnel.previewAssistantsSingular',
            ),
            workflow: preview.workflowName || t('onboarding.tunnel.previewWorkflowFallback'),
            skills: capabilities,
            capabilities: t(
              capabilities > 1
                ? 'onboarding.tunnel.previewCapabilitiesPlural'
                : 'onboarding.tunnel.previewCapabilitiesSingular',
            ),
          })}
          {preview.examples.length > 0 && <Chips texts={preview.examples} />}
        </Box>
        <Box
          icon={<Plug />}
          title={t('onboarding.tunnel.previewConnectionsTitle')}
          tip={t('onboarding.tunnel.tooltip.sourcesConnect')}
        >
          {preview.connections.length ? (
            <Chips texts={preview.connections.map(({ title }) => title)} />
          ) : (
            t('onboarding.tunnel.previewNoConnections')
          )}
        </Box>
        <Box icon={<ShieldCheck />} title={t('onboarding.tunnel.previewControlTitle')}>
          {t('onboarding.tunnel.previewControlCopy')}
        </Box>
        {!view.applyAllowed && preview.applicable.length > 0 ? (
          <Callout tone="warning" role="alert">
            {t('onboarding.setup.permissionHint')}
          </Callout>
        ) : (
          refused.length > 0 && (
            <Callout>
              {t('onboarding.setup.partialPermissionHint', { blocks: refused.map(({ title }) => title).join(', ') })}
            </Callout>
          )
        )}
        <div className="flex items-center gap-1">
          <Button
            variant="secondary"
            size="sm"
            aria-expanded={showDetails}
            onClick={() => handlers.onShowDetailsChange(!showDetails)}
          >
            {t(showDetails ? 'onboarding.tunnel.hideDetails' : 'onboarding.tunnel.showDetails')}
          </Button>
          <OnboardingInfoTip text={t('onboarding.tunnel.tooltip.details')} />
        </div>
        {showDetails && (
          <ul
            ref={bringIntoSight}
            className="onboarding-soft relative max-h-[clamp(200px,40dvh,400px)] overflow-y-auto rounded-lg border border-line"
          >
            {draft.actions.map((action) => (
              <OnboardingActionRow
                key={action.id}
                action={action}
                selected={selectedBlocks.has(action.blockId)}
                allowed={audit ? actionAllowed(action, audit.permissions) : false}
                onToggle={() => handlers.onToggleBlock(action.blockId)}
              />
            ))}
          </ul>
        )}
      </div>
    </OnboardingStepCard>
  )
}
