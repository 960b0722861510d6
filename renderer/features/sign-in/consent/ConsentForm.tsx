/*
 * Asks somebody to approve or refuse the access that an outside program wants, and sends the
 * answer. The ticked identities, the answer under way and the last problem live here; the consent
 * itself comes from the parent. Both buttons take one path: lock the form, send, then leave for
 * the address that came back, or show a problem and unlock. A new workspace is only reported
 * upwards, and the parent supplies the consent that goes with it.
 */
import { Check, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { approveMcpConsent, denyMcpConsent, type McpConsentRequest } from '../../../api/mcp-access.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { CardTitle } from '../components/Card.tsx'
import { FormError } from '../components/FormError.tsx'
import { approvalProblem, denialProblem, hasArrived, leadsBack, rightsIn } from '../logic/consent.ts'
import { Identities } from './Identities.tsx'

interface Props {
  requestId: string
  consent: McpConsentRequest
  onWorkspaceChange(workspaceId: string): void
}

const HEADING = 'text-xs font-semibold text-muted'

export function ConsentForm({ requestId, consent, onWorkspaceChange }: Props) {
  const t = useText()
  const { client, workspaces, selectedWorkspaceId, self } = consent
  // Read at mount only. The page takes this form away while it loads another workspace, so the
  // ticks then start again with the person themselves, or with nothing where self is missing.
  const [chosen, setChosen] = useState<string[]>(self ? [self.id] : [])
  // Names the answer under way, not just that there is one, so that only the pressed button shows
  // progress while both are locked.
  const [pending, setPending] = useState<'approve' | 'deny' | null>(null)
  const [problem, setProblem] = useState<TextKey | null>(null)

  // The two answers differ in the call and in how its failure is put into words, so both are
  // passed in.
  const answer = async (
    action: 'approve' | 'deny',
    send: () => Promise<{ redirectUrl: string }>,
    problemOf: (error: unknown) => TextKey,
  ) => {
    setPending(action)
    setProblem(null)
    try {
      const { redirectUrl } = await send()
      // Still busy: the browser is leaving.
      if (leadsBack(redirectUrl)) return window.location.assign(redirectUrl)
      // Reached when leadsBack turns the address down: the browser stays here and the form is
      // unlocked below.
      setProblem('mcpOAuth.error.unsafeRedirect')
    } catch (error) {
      // A call can fail although the answer got through, so hasArrived is asked first; only when
      // it says no does problemOf pick the message.
      setProblem((await hasArrived(requestId, error)) ? 'mcpOAuth.error.answered' : problemOf(error))
    }
    setPending(null)
  }
  const approve = () => {
    if (!selectedWorkspaceId) return setProblem('mcpOAuth.error.noWorkspace')
    // The person can untick themselves, and self may be missing from the start, so an empty choice
    // can get as far as this.
    if (!chosen.length) return setProblem('mcpOAuth.error.identityRequired')
    void answer('approve', () => approveMcpConsent(requestId, selectedWorkspaceId, chosen), approvalProblem)
  }
  // Refusing needs neither workspace nor identity, so it stays possible when there are no
  // workspaces.
  const deny = () => void answer('deny', () => denyMcpConsent(requestId), denialProblem)

  return (
    <div className="divide-y divide-line *:px-6 *:py-5 sm:*:px-8">
      <header className="grid gap-3">
        <p className="text-2xs font-semibold tracking-wide text-accent-text uppercase">{t('mcpOAuth.eyebrow')}</p>
        <CardTitle title={t('mcpOAuth.title', { client: client.name })}>{t('mcpOAuth.description')}</CardTitle>
        <p className="flex min-w-0 flex-wrap gap-2 text-xs *:max-w-full *:truncate *:rounded-sm *:bg-elevated *:px-2 *:py-1">
          <span>{client.name}</span>
          <span className="font-mono text-muted">{client.redirectDomain}</span>
        </p>
      </header>

      {workspaces.length ? (
        <div>
          <SelectField
            label={t('mcpOAuth.workspace.label')}
            value={selectedWorkspaceId}
            options={workspaces.map(({ id, name, organizationName }) => ({
              value: id,
              label: name,
              description: organizationName,
            }))}
            disabled={pending !== null}
            onChange={onWorkspaceChange}
          />
        </div>
      ) : (
        <div role="alert" className="flex gap-3 text-warning">
          <TriangleAlert size={18} className="mt-px shrink-0" aria-hidden />
          <div>
            <p className="font-semibold">{t('mcpOAuth.noWorkspace.title')}</p>
            <p className="text-muted">{t('mcpOAuth.noWorkspace.description')}</p>
          </div>
        </div>
      )}

      <Identities
        consent={consent}
        chosen={chosen}
        disabled={pending !== null || !selectedWorkspaceId}
        onToggle={(id) => {
          // Builds a new array, as React skips an update that gets the same one. With ['a', 'b']
          // chosen, 'a' leaves ['b'] and 'c' gives ['a', 'b', 'c'].
          setChosen(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id])
          setProblem(null)
        }}
      />

      <section className="grid gap-3">
        <h2 className={HEADING}>{t('mcpOAuth.rights.title')}</h2>
        <ul className="grid gap-2">
          {rightsIn(t, consent.scopes).map((right) => (
            <li key={right} className="flex gap-2.5 wrap-anywhere">
              <Check size={16} className="mt-0.5 shrink-0 text-success" aria-hidden />
              {right}
            </li>
          ))}
        </ul>
        <p className="text-xs text-muted">{t('mcpOAuth.rights.priority')}</p>
      </section>

      <footer className="grid gap-4">
        <FormError error={problem ? t(problem) : ''} />
        <div className="flex flex-col-reverse gap-2 sm:flex-row sm:justify-end">
          <Button variant="ghost" size="lg" disabled={pending !== null} onClick={deny}>
            {t(pending === 'deny' ? 'mcpOAuth.action.denying' : 'mcpOAuth.action.deny')}
          </Button>
          <Button size="lg" disabled={pending !== null || !selectedWorkspaceId} onClick={approve}>
            {pending === 'approve' && <Spinner />}
            {t(pending === 'approve' ? 'mcpOAuth.action.approving' : 'mcpOAuth.action.approve')}
          </Button>
        </div>
      </footer>
    </div>
  )
}
