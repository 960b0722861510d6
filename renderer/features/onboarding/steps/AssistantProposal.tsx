/*
 * Turns a need typed in free text into one suggested assistant, which the person confirms before
 * it is added. The request fills either the error or the proposal; a proposal replaces the propose
 * button with its summary and a confirm button. Confirming passes the blueprint to the parent and
 * resets the form for another need. The parent owns the list of assistants, and this component
 * keeps only the draft text and the pending suggestion.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { type AgentBlueprint, proposeSetupAssistant } from '../../../api/setup-wizard.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Place } from '../data/drafts.ts'
import { normalizeRules, splitRuleSentences } from '../logic/blueprints.ts'

interface Props {
  place: Place
  /**
   * Sent along with the request, so it has to reflect the assistants present at that moment.
   */
  usedTemplateIds: string[]
  onAgentAdd(blueprint: AgentBlueprint): void
}

/** One more assistant, for a need in the person's own words. */
export function AssistantProposal({ place, usedTemplateIds, onAgentAdd }: Props) {
  const t = useText()
  const [need, setNeed] = useState('')
  const [error, setError] = useState('')
  const [isProposing, setProposing] = useState(false)
  // Null means nothing awaits confirmation. Once set, later edits to the text no longer affect it,
  // since the blueprint was built from the text as it was when asked.
  const [proposal, setProposal] = useState<AgentBlueprint | null>(null)

  const propose = async () => {
    const asked = need.trim()
    // Blank text and a second call during a running request are both ignored; the button is
    // disabled under the same two conditions.
    if (!asked || isProposing) return
    setError('')
    setProposing(true)
    try {
      const { templateId, ...found } = await proposeSetupAssistant(place.orgSlug, place.wsSlug, asked, usedTemplateIds)
      // Without a templateId the reply cannot become a blueprint, as cards and changes are keyed
      // by it, so a message is shown instead. Otherwise the values written after the spread win
      // over those returned: the assistant starts enabled, in simple mode, with no memories. If no
      // rules came back, they are split out of the person's own request.
      if (!templateId) setError(t('onboarding.tunnel.createAssistantNoSlot'))
      else
        setProposal({
          ...found,
          templateId,
          rules: found.rules.length ? normalizeRules(found.rules) : splitRuleSentences(asked),
          enabled: true,
          configurationMode: 'simple',
          memories: [],
          dataScope: 'workspace',
        })
    } catch (failure) {
      setError(safeErrorMessage(failure, t('onboarding.tunnel.createAssistantProposeError')))
    }
    // Reached after success, a missing slot and a failure alike, because the catch does not
    // rethrow; otherwise the button would stay busy.
    setProposing(false)
  }
  // Clearing the proposal brings the propose button back, disabled until a new need is typed.
  const confirm = () => {
    if (proposal) onAgentAdd(proposal)
    setNeed('')
    setError('')
    setProposal(null)
  }

  return (
    <section className="mt-4 grid gap-3 rounded-lg border border-ai/24 bg-ai/8 px-3.5 py-3">
      <SectionHeading icon={<Sparkles />} title={t('onboarding.tunnel.createAssistantWithPell')} level={3} />
      <Textarea
        label={t('onboarding.tunnel.createAssistantNeed')}
        id="onboarding-assistant-need"
        rows={3}
        placeholder={t('onboarding.tunnel.createAssistantNeedPlaceholder')}
        value={need}
        onChange={({ target }) => setNeed(target.value)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      {proposal ? (
        <div className="onboarding-soft flex flex-wrap items-start gap-3">
          <div className="min-w-50 flex-1">
            <p className="text-md leading-5 font-semibold">{proposal.name}</p>
            <p className="mt-0.5 mb-2 leading-4.5 text-muted">{proposal.description}</p>
            <Badge variant="ai">{t(`workspaceSetup.agentStudio.autonomy.${proposal.autonomyMode}`)}</Badge>
          </div>
          <Button size="sm" onClick={confirm}>
            {t('onboarding.tunnel.createAssistantConfirm')}
          </Button>
        </div>
      ) : (
        <Button
          variant="secondary"
          size="sm"
          className="justify-self-start"
          disabled={!need.trim() || isProposing}
          aria-busy={isProposing}
          onClick={() => void propose()}
        >
          {isProposing && <Spinner />}
          {t(isProposing ? 'common.loading' : 'onboarding.tunnel.createAssistantPropose')}
        </Button>
      )}
    </section>
  )
}
