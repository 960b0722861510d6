/*
 * Sets how far the AI may work on a workspace's mail and shows what it has spent. One cached
 * policy feeds the whole section: the mode form saves itself, while pausing and the project
 * exceptions go through `write`, which lets one run at a time and handles notice, error and retry.
 * Each of these puts its result back into the cache, and the parts below render from that. Pausing
 * or queuing a history run also remounts the journal, so that it looks for new jobs.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import {
  getMailAiPolicy,
  saveMailAiPolicy,
  saveProjectMailAiPolicy,
  setMailAiPaused,
  type MailAiPolicy,
  type MailAiProjectPolicy,
} from '../../../api/mail-analysis.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { MailSettingsSection } from './MailSettingsSection.tsx'
import { saveOver } from '../data/save-over.ts'
import { useMailPlace } from '../place.ts'
import { HistoryAnalysis } from './HistoryAnalysis.tsx'
import { Journal } from './Journal.tsx'

/**
 * The upper bound for the workspace limit, and for a project's limit when the workspace has none.
 */
const MOST_CREDITS = 10_000_000
const MODES = ['off', 'onDemand', 'automatic'] as const

/**
 * Picks the two fields that the mode form edits. The pause, the usage and the projects in the same
 * policy are left out, so saving the form can't carry old values of them.
 */
const formOf = ({ mode, monthlyAutomaticCreditLimit }: MailAiPolicy) => ({ mode, monthlyAutomaticCreditLimit })

/**
 * Keeps a draft of mode and limit beside the cached policy. The limit stays in the draft when the
 * mode moves away from automatic, so it is there again on the way back.
 */
function MailAiModeForm({ policy, put }: { policy: MailAiPolicy; put(policy: MailAiPolicy): void }) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  const [form, setForm] = useState(() => formOf(policy))
  const { mode, monthlyAutomaticCreditLimit: limit } = form
  // Automatic work needs a limit, and both null and 0 count as missing. In the other modes the
  // field isn't shown and its absence holds nothing up.
  const isLimitMissing = mode === 'automatic' && !limit
  // The keys join mode and limit, as in "automatic 500". Choosing automatic without a limit
  // changes the draft key, but `canSave` is false until a number is entered, so the half-made
  // choice isn't sent.
  const { state, error, retry } = useFormAutosave({
    draftKey: `${mode} ${limit}`,
    serverKey: `${policy.mode} ${policy.monthlyAutomaticCreditLimit}`,
    canSave: !isLimitMissing,
    // `saveOver` gets the draft and the means to read, compare, store and send. `isSure` and `own`
    // pass from the hook unchanged.
    save: (isSure, own) =>
      saveOver(form, own, isSure, {
        // Reads the policy from the server again and not from the cache, since somebody else may
        // have changed it after it was loaded.
        read: () => getMailAiPolicy(orgSlug, wsSlug),
        formOf,
        put,
        // Carries the changes that `saveOver` found, not the full form.
        send: (changes) => saveMailAiPolicy(orgSlug, wsSlug, changes),
      }),
    // Brings both fields of the draft to what the cached policy now says. Changes to the projects
    // alone leave the server key as it was.
    onServerChange: () => setForm(formOf(policy)),
    keep: { name: `mail-ai:${orgSlug}/${wsSlug}`, draft: form, isMerged: true, restore: setForm },
  })
  return (
    <div className="grid gap-3">
      <div role="radiogroup" aria-label={t('mail.ai.modeLabel')} className="grid gap-2 sm:grid-cols-3">
        {MODES.map((value) => (
          <ChoiceCard
            key={value}
            group="mail-ai-mode"
            title={t(`mail.ai.mode.${value}`)}
            description={t(`mail.ai.modeHint.${value}`)}
            isChosen={mode === value}
            onChoose={() => setForm({ ...form, mode: value })}
          />
        ))}
      </div>
      {mode === 'automatic' && (
        <div className="max-w-64">
          <NumberField
            mayBeEmpty
            isWhole
            min={1}
            max={MOST_CREDITS}
            label={t('mail.ai.monthlyLimit')}
            value={limit}
            onChange={(next) => setForm({ ...form, monthlyAutomaticCreditLimit: next })}
          />
          {isLimitMissing && (
            <p role="status" className="mt-1 text-xs text-warning">
              {t('mail.ai.limitRequired')}
            </p>
          )}
        </div>
      )}
      <div>
        <AutosaveStatus state={state} errorMessage={safeErrorMessage(error, t('mail.ai.saveError'))} onRetry={retry} />
      </div>
    </div>
  )
}

/**
 * Draws the month's use as a bar. It reads the cached policy, not the draft, so a limit being
 * typed doesn't move the bar until it is saved.
 */
function Meter({ policy }: { policy: MailAiPolicy }) {
  const t = useText()
  const { mode, monthlyAutomaticCreditLimit: limit, usage } = policy
  // Without a limit there is nothing to measure against. This also keeps a limit of 0 out of the
  // division below.
  if (mode === 'off' || !limit) return null
  // Use can exceed the limit, for instance after the limit was lowered. With 750 used of 500 the
  // share is 150, and the bar is held at 100 percent while the text above it still says 750 / 500.
  const { totalCommittedCredits: used, status } = usage
  // The color follows the status from the server and isn't worked out from the share of the limit.
  const tone = status === 'suspended' ? 'bg-error' : status === 'nearLimit' ? 'bg-warning' : 'bg-accent'
  return (
    <div aria-live="polite" className="grid gap-1.5 text-xs">
      <p className="flex justify-between gap-2">
        <span className="text-muted">{t('mail.ai.monthUsage')}</span>
        <span className="tabular-nums">
          {formatNumber(used)} / {formatNumber(limit)}
        </span>
      </p>
      <div className="h-1 overflow-hidden rounded-full bg-press">
        <div className={`h-full rounded-full ${tone}`} style={{ width: `${Math.min(100, (used / limit) * 100)}%` }} />
      </div>
    </div>
  )
}

/**
 * The two fields of a project that can be saved. The others, such as its name, are kept away from
 * what is sent.
 */
const termsOf = ({ enabled, monthlyAutomaticCreditLimit }: MailAiProjectPolicy) => ({
  enabled,
  monthlyAutomaticCreditLimit,
})
/**
 * One control changes one field, so a save names just that field and leaves the other open.
 */
type ExceptionChanges = Partial<ReturnType<typeof termsOf>>
interface ExceptionProps {
  project: MailAiProjectPolicy
  /**
   * The workspace limit if there is one, so the field's range for a project doesn't go beyond that
   * of the workspace.
   */
  most: number
  isDisabled: boolean
  onSave(changes: ExceptionChanges): void
}

/**
 * Holds no draft: it shows the project from the cache and reports each change straight to
 * `onSave`. An empty limit means that the project takes over the workspace's, as the placeholder
 * says. The number can be edited only while the project is enabled.
 */
function Exception({ project, most, isDisabled, onSave }: ExceptionProps) {
  const t = useText()
  const { projectName, enabled, monthlyAutomaticCreditLimit } = project
  return (
    <div className="flex flex-wrap items-center gap-3 border-b border-line py-2 last:border-0">
      <label className="flex min-h-8 min-w-0 flex-1 basis-40 items-center gap-2">
        <Checkbox
          checked={enabled}
          ariaLabel={projectName}
          disabled={isDisabled}
          onChange={(next) => onSave({ enabled: next })}
        />
        <span className="truncate">{projectName}</span>
      </label>
      <div className="w-44">
        <NumberField
          mayBeEmpty
          isWhole
          min={1}
          max={most}
          className="quillon-input-compact"
          aria-label={t('mail.ai.projectLimitLabel', { name: projectName })}
          placeholder={t('mail.ai.inheritLimit')}
          disabled={isDisabled || !enabled}
          value={monthlyAutomaticCreditLimit}
          onChange={(limit) => onSave({ monthlyAutomaticCreditLimit: limit })}
        />
      </div>
    </div>
  )
}

/**
 * `paused` has no entry and gets the error look through the fallback where the badge is drawn.
 */
const TONES = { suspended: 'error', nearLimit: 'warning' } as const

/** How far the AI may go with the mail of the whole workspace, and what it may spend. */
export function Triage() {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug } = useMailPlace()
  // The query, `put` and `putProject` share this key, which makes the cached policy the one source
  // for the whole section.
  const queryKey = ['mail', orgSlug, wsSlug, 'ai-policy']
  const {
    data: policy,
    error,
    refetch,
    isFetching,
  } = useQuery({
    queryKey,
    queryFn: () => getMailAiPolicy(orgSlug, wsSlug),
  })
  // Takes a complete policy and replaces the cached one, projects included.
  const put = (next: MailAiPolicy) => queries.setQueryData(queryKey, next)
  // Changes one project inside the cached policy and leaves the rest as it is. It makes no
  // request, and with no policy in the cache it does nothing.
  const putProject = (projectId: string, changes: Partial<MailAiProjectPolicy>) =>
    queries.setQueryData<MailAiPolicy>(
      queryKey,
      (now) =>
        now && {
          ...now,
          projects: now.projects.map((one) => (one.projectId === projectId ? { ...one, ...changes } : one)),
        },
    )
  // Covers pausing and the project exceptions. The mode form and the history analysis keep track
  // of their own requests.
  const [isWriting, setWriting] = useState(false)
  const [notice, setNotice] = useState('')
  const problem = useErrorLine(t('mail.ai.title.settings'))
  // The action behind the retry button in the error callout, or null when the error offers none.
  const [again, setAgain] = useState<(() => unknown) | null>(null)
  // Used as the journal's `key`. Going from 0 to 1 makes React drop the old journal and mount a
  // new one.
  const [journal, setJournal] = useState(0)
  // Shows a problem, or with empty text takes it away. It also forgets the retry, because an error
  // reported by the journal or the history analysis must not offer to repeat an earlier write.
  const tell = (text: string) => {
    setAgain(null)
    problem.show(text || null)
  }

  // The common path for changes outside the autosave. `work` returns the text of the success
  // notice, or throws, and a failure ends here as an error with a retry.
  const write = async (work: () => Promise<string>) => {
    // A call made from a render with a write under way is dropped, not queued.
    if (isWriting) return
    setWriting(true)
    setNotice('')
    tell('')
    try {
      setNotice(await work())
    } catch (failure) {
      // Must come before `setAgain`: `tell` resets the retry to null and would wipe out the one
      // set below.
      tell(safeErrorMessage(failure, t('mail.ai.saveError')))
      // The double arrow is needed because React calls a function given to a state setter and
      // stores what it returns. With a single arrow the write would start again at once instead of
      // waiting for the button.
      setAgain(() => () => write(work))
    }
    setWriting(false)
  }
  // Flips the pause for the whole workspace. The policy is there, since the button is rendered
  // only once it has loaded.
  const pause = () =>
    write(async () => {
      // The target comes from the render in which the button was pressed. If pausing fails, the
      // retry asks to pause again and doesn't flip to the opposite.
      const next = await setMailAiPaused(orgSlug, wsSlug, !policy!.isPaused)
      // The server's answer goes into the cache, and the notice below is chosen from that answer,
      // not from what was asked for.
      put(next)
      // The journal is mounted anew, as a pause or resume may have changed the jobs.
      setJournal((count) => count + 1)
      return t(next.isPaused ? 'mail.ai.paused' : 'mail.ai.resumed')
    })
  /** It shows at once. Refused, the project is as it was, but for the number that somebody typed. */
  const saveException = (project: MailAiProjectPolicy, changes: ExceptionChanges) =>
    write(async () => {
      // `enabled` is kept from before the change, for the way back in the catch below.
      const { projectId, enabled } = project
      // The cache changes before the request goes out. That is why the checkbox answers at once
      // although it has no state of its own.
      putProject(projectId, changes)
      try {
        // Somebody else may have changed the rest since it was read.
        const { projects } = await getMailAiPolicy(orgSlug, wsSlug)
        // If the project is missing from the fresh policy, the one known here serves as the base.
        const newest = projects.find((one) => one.projectId === projectId) ?? project
        // The change is laid over the newest terms, not over those on screen. Say the limit was
        // set to 50 here while somebody else turned the project off: the terms become off with 50,
        // compared with off and the former limit, so the project isn't turned on again by
        // accident.
        const terms = changedRecord({ ...termsOf(newest), ...changes }, termsOf(newest), newest)
        // The answer is a whole policy and replaces the cached one, which also brings in what
        // others changed in the meantime.
        put(await saveProjectMailAiPolicy(orgSlug, wsSlug, projectId, terms))
      } catch (failure) {
        // Puts back the checkbox alone. After a refused change from on to off the project shows as
        // on again, while a refused limit of 50 stays in its field, ready for the retry.
        putProject(projectId, { enabled })
        // Passed on so that `write` shows the error and offers the retry. Swallowed here, the code
        // would go on to report the project as saved.
        throw failure
      }
      return t('mail.ai.projectSaved')
    })

  // A pause outranks the state of the budget: a paused workspace near its limit shows as paused.
  const status = policy?.isPaused ? 'paused' : policy?.usage.status
  // The badge appears only for states that hold the AI back or soon may, and not at all when the
  // mode is off. The check for `policy` comes first, so `status` is set by the time the list is
  // searched.
  const showsStatus = policy && policy.mode !== 'off' && ['paused', 'nearLimit', 'suspended'].includes(status!)
  return (
    <MailSettingsSection
      title={t('mail.ai.title.settings')}
      hint={t('mail.ai.hint')}
      end={
        showsStatus && (
          <Badge variant={TONES[status as keyof typeof TONES] ?? 'error'}>
            {t(`mail.ai.status.${status as 'paused' | 'nearLimit' | 'suspended'}`)}
          </Badge>
        )
      }
    >
      {!policy ? (
        error ? (
          <RetryCallout onRetry={refetch} isRetrying={isFetching}>
            {safeErrorMessage(error, t('mail.ai.loadError'))}
          </RetryCallout>
        ) : (
          <PaneLoading rows={2} />
        )
      ) : (
        <div className="grid gap-4">
          <MailAiModeForm policy={policy} put={put} />
          <Meter policy={policy} />
          {problem.message && (
            <Callout
              tone="error"
              role="alert"
              onClose={() => tell('')}
              action={
                again && (
                  <Button variant="secondary" size="sm" onClick={again}>
                    {t('common.retry')}
                  </Button>
                )
              }
            >
              {problem.message}
            </Callout>
          )}
          <Fold title={t('mail.settings.advancedAi')}>
            <div className="grid gap-6 py-2">
              <div className="flex flex-wrap items-center gap-3">
                <div className="min-w-0 flex-1 basis-56">
                  <p className="font-medium">
                    {t(policy.isPaused ? 'mail.ai.killSwitchPaused' : 'mail.ai.killSwitchActive')}
                  </p>
                  <p className="text-xs text-muted">
                    {t(policy.isPaused ? 'mail.ai.killSwitchPausedHint' : 'mail.ai.killSwitchActiveHint')}
                  </p>
                </div>
                <Button variant="secondary" size="sm" disabled={isWriting} onClick={() => void pause()}>
                  {t(policy.isPaused ? 'mail.ai.resumeAll' : 'mail.ai.pauseAll')}
                </Button>
              </div>
              {policy.projects.length > 0 && (
                <>
                  <div>
                    <h4 className="mb-1 font-semibold">{t('mail.ai.projectExceptions')}</h4>
                    {policy.projects.map((project) => (
                      <Exception
                        key={project.projectId}
                        project={project}
                        most={policy.monthlyAutomaticCreditLimit ?? MOST_CREDITS}
                        isDisabled={isWriting}
                        onSave={(changes) => void saveException(project, changes)}
                      />
                    ))}
                  </div>
                  <HistoryAnalysis
                    projects={policy.projects}
                    onNotice={setNotice}
                    onProblem={tell}
                    onQueued={() => setJournal((count) => count + 1)}
                  />
                </>
              )}
              <Journal key={journal} onProblem={tell} />
            </div>
          </Fold>
          <p role="status" className="text-xs text-success empty:hidden">
            {notice}
          </p>
        </div>
      )}
    </MailSettingsSection>
  )
}
