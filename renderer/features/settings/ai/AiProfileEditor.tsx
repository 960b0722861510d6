/*
 * Edits a new account, a stored one or the server's choice of models, in one form. The entries
 * live in a draft named after the workspace and target, while the key is held apart from it.
 * Saving an existing target reads its newest state, merges the form into it and only then writes;
 * a new account is created through makeOnce. A test works on the stored account, so it is offered
 * only while nothing here is changed. Saving and testing keep each other out.
 */
import { CircleCheck, CircleX, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import {
  createAiProfile,
  getAiServerProfile,
  listAiProfiles,
  saveAiServerProfile,
  testAiProfile,
  updateAiProfile,
  type AiProviderProfile,
  type AiServerProfile,
} from '../../../api/ai-config.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextDifferences } from '../../../ui/compare/TextDifferences.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { Fact } from '../frame/Fact.tsx'
import { AccountFields } from './AccountFields.tsx'
import { ModelFields } from './ModelFields.tsx'
import {
  formOf,
  isStored,
  mergeProfile,
  needsNewKey,
  toChangedProfile,
  toNewProfile,
  toServerModels,
} from './profile-form.ts'

/**
 * Only the kinds with something stored carry a profile, so code must check `kind` before reading
 * it.
 */
export type ProfileTarget =
  | { kind: 'new' }
  | { kind: 'server'; profile: AiServerProfile }
  | { kind: 'profile'; profile: AiProviderProfile }

/**
 * Gives 'new', 'server' or the account's id. It serves as React key and as part of the draft's
 * name, so switching to another target mounts a fresh editor instead of carrying over the key or a
 * test result.
 */
export const nameOfTarget = (target: ProfileTarget) => (target.kind === 'profile' ? target.profile.id : target.kind)

interface Props {
  orgSlug: string
  wsSlug: string
  target: ProfileTarget
  onClose(): void
  /** The editor may have been left by then. */
  onSaved(): void
}

interface AiProfileTestResult {
  ok: boolean
  message: string
  latencyMs: number
}

const TITLES = {
  new: 'aiConfig.createTitle',
  server: 'aiConfig.editServerTitle',
  profile: 'aiConfig.editTitle',
} as const

function TestBanner({ ok, message, latencyMs }: AiProfileTestResult) {
  const t = useText()
  const Icon = ok ? CircleCheck : CircleX
  return (
    <p
      role="status"
      className={`flex items-center gap-2 rounded-lg border px-3 py-2 ${ok ? 'border-success/24 bg-success/8' : 'border-error/24 bg-error/8'}`}
    >
      <Icon size={16} aria-hidden className={`shrink-0 ${ok ? 'text-success' : 'text-error'}`} />
      <span className="min-w-0 flex-1 wrap-anywhere">{message}</span>
      {latencyMs > 0 && (
        <span className="text-xs text-muted tabular-nums">{t('aiConfig.latency', { count: latencyMs })}</span>
      )}
    </p>
  )
}

/** The access to an AI provider, or which models of the platform the workspace uses. Drawn anew for each. */
export function AiProfileEditor({ orgSlug, wsSlug, target, onClose, onSaved }: Props) {
  const t = useText()
  const stored = target.kind === 'profile' ? target.profile : null
  // A new account starts from the values that formOf gives for an empty object. This is the state
  // that changes are measured against.
  const original = formOf(target.kind === 'new' ? {} : target.profile)
  const draft = useFormDraft(`ai-profile.${orgSlug}/${wsSlug}/${nameOfTarget(target)}`, original)
  const { form } = draft
  // Held in this component alone and not handed to the draft, so closing the editor drops it.
  // Empty means that no new key was entered.
  const [apiKey, setApiKey] = useState('')
  /** Another key is another attempt; the key itself names none. */
  const [keyVersion, setKeyVersion] = useState(0)
  const [isTesting, setTesting] = useState(false)
  const { isBusy: isSaving, error, contested, submit } = useSubmission(true, 'common.error', t(TITLES[target.kind]))
  const [result, setResult] = useState<AiProfileTestResult | null>(null)
  const isServer = target.kind === 'server'
  // The forms are compared as JSON text, which also depends on the order of their fields, so both
  // have to be built in the same order. A typed key counts as a change by itself.
  const isChanged = apiKey !== '' || JSON.stringify(form) !== JSON.stringify(original)
  // Applies only to a stored account whose form no longer fits its key. Entering a key ends it;
  // until then the old key's hint is hidden and the field shows an error.
  const losesKey = stored !== null && !apiKey && needsNewKey(form, stored)
  // What a test said was about what is stored, and not about what stands here now.
  if (isChanged && result) setResult(null)

  /** Somebody else may have changed another part of it since it was opened. */
  const mergedWith = (newest: Partial<AiProviderProfile>) =>
    mergeProfile(form, draft.begun, formOf(newest), { hasKey: apiKey !== '', isSure: contested.length > 0 })
  // Makes the one request that fits the target. Errors are left to pass through to submit, so a
  // failed save doesn't look like a finished one.
  const send = async () => {
    if (target.kind === 'server') {
      const read = () => getAiServerProfile(orgSlug, wsSlug)
      // Read right before writing, because target.profile is only as new as the moment when the
      // editor was opened.
      const newest = await read()
      const merged = mergedWith(newest)
      await changeOnce(() => saveAiServerProfile(orgSlug, wsSlug, toServerModels(merged, newest)), {
        read,
        // Both sides go through the shape of the form, so fields that the form doesn't hold can't
        // make a finished save look undone.
        isDone: (now) => JSON.stringify(formOf(now)) === JSON.stringify(merged),
      })
    } else if (stored) {
      // The account is looked up in the list by id; undefined means that it has been deleted.
      const read = async () => (await listAiProfiles(orgSlug, wsSlug)).find(({ id }) => id === stored.id)
      const newest = await read()
      // There is nothing to merge into, so this stops before the update is sent.
      if (!newest) throw new UserFacingError(t('aiConfig.goneMeanwhile'))
      const merged = mergedWith(newest)
      await changeOnce(() => updateAiProfile(orgSlug, wsSlug, stored.id, toChangedProfile(merged, apiKey, newest)), {
        read,
        isDone: (now) => now !== undefined && isStored(merged, apiKey, now),
        // The account can also vanish between the first read and the update, which the check above
        // can't notice.
        overtakenBy: (now) => (now ? undefined : t('aiConfig.goneMeanwhile')),
      })
    } else
      await makeOnce(
        ['ai-profile', orgSlug, wsSlug, toNewProfile(form, ''), keyVersion],
        () => createAiProfile(orgSlug, wsSlug, toNewProfile(form, apiKey)),
        {
          list: () => listAiProfiles(orgSlug, wsSlug),
          // A new account has no id to look for yet, so it is recognised by name and provider. The
          // name is trimmed first: ' Work ' matches a listed 'Work'.
          isIt: ({ name, provider }) => name === form.name.trim() && provider === form.provider,
        },
      )
  }
  const save = () => {
    // The save button is only marked busy and not disabled during a test, so the test has to be
    // checked here. The server's models have no name to ask for.
    if (isTesting || (!isServer && !form.name.trim())) return
    void submit(async () => {
      // Whatever came back, the list shows what is stored.
      await send().finally(onSaved)
      // Reached only if send succeeded, since `finally` passes a failure on. After a failed save
      // the draft is not marked as taken.
      draft.taken()
    }, onClose)
  }
  const test = async (profileId: string) => {
    // aria-busy doesn't stop presses, so a second test, or one during a save, is turned away here.
    if (isTesting || isSaving) return
    setTesting(true)
    setResult(null)
    try {
      setResult(await testAiProfile(orgSlug, wsSlug, profileId))
    } catch (failure) {
      // A request that fails becomes a result like any other, shown in the same banner. Its
      // latency of 0 keeps the time from being drawn, while 230 would be shown.
      setResult({ ok: false, message: safeErrorMessage(failure, t('common.error')), latencyMs: 0 })
    }
    setTesting(false)
  }
  const editor = useRef<HTMLFormElement>(null)
  const isNew = target.kind === 'new'
  useEffect(() => {
    // Has to be noted before the focus moves, or the editor itself would be remembered as the
    // opener.
    const opener = document.activeElement
    // A new account starts in its first field, the name, which this focus also makes editable. For
    // an existing one the form itself takes the focus, which its tabIndex of -1 allows.
    const first = isNew ? editor.current?.querySelector('input') : editor.current
    // It opens below the list, perhaps out of sight.
    first?.focus({ preventScroll: true })
    editor.current?.scrollIntoView({ block: 'nearest' })
    return () => {
      // Focus falls to the body when the focused element is removed. Only then does it go back; if
      // somebody has already moved on to another control, it stays there.
      if (document.activeElement === document.body && opener instanceof HTMLElement) opener.focus()
    }
  }, [isNew])
  const leave = () => {
    draft.giveUp(isSaving)
    onClose()
  }
  return (
    <form
      ref={editor}
      tabIndex={-1}
      aria-label={t(TITLES[target.kind])}
      className="grid gap-4 rounded-lg border border-line-strong bg-elevated p-4 outline-none"
      autoComplete="off"
      onSubmit={(event) => {
        event.preventDefault()
        save()
      }}
    >
      <header className="flex items-center gap-2">
        <h3 className="min-w-0 flex-1 font-semibold wrap-anywhere">{t(TITLES[target.kind])}</h3>
        <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={leave} />
      </header>
      {target.kind === 'server' ? (
        <div className="grid gap-4 sm:grid-cols-3">
          <Fact label={t('aiConfig.provider')}>OpenAI</Fact>
          <Fact label={t('aiConfig.apiKey')}>{target.profile.apiKeyHint ?? t('aiConfig.serverKeyMissing')}</Fact>
          <Fact label={t('aiConfig.modelSource')}>{t('aiConfig.modelSourceOpenAI')}</Fact>
        </div>
      ) : (
        <AccountFields
          form={form}
          onChange={draft.change}
          apiKey={apiKey}
          onKeyChange={(key) => {
            setApiKey(key)
            setKeyVersion(keyVersion + 1)
          }}
          keyHint={losesKey ? undefined : stored?.apiKeyHint}
          losesKey={losesKey}
        />
      )}
      <ModelFields orgSlug={orgSlug} wsSlug={wsSlug} target={target} form={form} onChange={draft.change} />
      {!isServer && (
        <SettingsRow
          label={t('aiConfig.profileActive')}
          hint={t(form.isActive ? 'aiConfig.profileActiveHint' : 'aiConfig.profileDisabledHint')}
        >
          <Toggle
            checked={form.isActive}
            ariaLabel={t('aiConfig.profileActive')}
            onChange={(isActive) => draft.change({ isActive })}
          />
        </SettingsRow>
      )}
      {error && (
        <Callout tone="error" role="alert">
          {error}
          {contested.length > 0 && <TextDifferences texts={contested} />}
        </Callout>
      )}
      {result && <TestBanner {...result} />}
      <div className="flex flex-wrap items-center justify-end gap-2">
        {stored && (
          <>
            {isChanged && <span className="text-xs text-muted">{t('aiConfig.testAfterSaving')}</span>}
            <Button
              variant="secondary"
              className="mr-auto"
              disabled={!stored.apiKeyHint || isChanged}
              aria-busy={isTesting}
              onClick={() => void test(stored.id)}
            >
              {isTesting && <Spinner />}
              {t('aiConfig.test')}
            </Button>
          </>
        )}
        <Button variant="ghost" onClick={leave}>
          {t(isSaving ? 'common.close' : 'common.cancel')}
        </Button>
        <Button type="submit" disabled={!isServer && !form.name.trim()} aria-busy={isSaving}>
          {isSaving && <Spinner />}
          {t(target.kind === 'new' ? 'aiConfig.createProfile' : 'common.save')}
        </Button>
      </div>
    </form>
  )
}
