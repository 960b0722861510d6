/*
 * Edits the name, job title and language of an account without a save button. The inputs keep the
 * text as typed, while a trimmed copy is compared with the stored profile and sent. The autosave
 * hook receives both as keys, along with the function that saves and the one that takes over a
 * profile changed on the server. Choosing a language also switches the interface and tells the
 * desktop session, if there is one, without waiting for the save.
 */
import { useRef, useState } from 'react'
import { updateProfile } from '../../../api/account.ts'
import type { SessionUser } from '../../../api/session-user.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { changeLanguage, currentLanguage, SUPPORTED_LANGUAGES, useText, type Language } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Input } from '../../../ui/Input.tsx'
import { Fact } from '../frame/Fact.tsx'

interface Profile {
  name: string
  jobTitle: string
  language: Language
}

/**
 * Looked up with the entries of `SUPPORTED_LANGUAGES`, so a language added there needs its text
 * key here.
 */
const LANGUAGES = { fr: 'settings.languageFr', en: 'settings.languageEn' } as const

/**
 * Makes spaces at the ends count as no change: `Ada ` and `Ada` give the same profile.
 */
const trimmed = (profile: Profile) => ({
  ...profile,
  name: profile.name.trim(),
  jobTitle: profile.jobTitle.trim(),
})
/**
 * Turns missing values into ones the form can hold: no name becomes an empty text, no language
 * becomes `fr`. Trimming the stored side too lets it be compared with the typed one.
 */
const profileOf = ({ name, jobTitle, language }: SessionUser) =>
  trimmed({ name: name ?? '', jobTitle: jobTitle ?? '', language: language ?? 'fr' })

/** What others see of somebody, and the language in which they read everything. */
export function ProfileSection({ user }: { user: SessionUser }) {
  const t = useText()
  const { refreshUser } = useAuth()
  const desktop = usePlatform()?.desktop
  const stored = profileOf(user)
  // The stored profile is only the starting value; later changes of it come in through
  // `onServerChange`.
  const [typed, setTyped] = useState(stored)
  // Kept apart from `typed`: if the inputs showed the trimmed text, a space typed before the next
  // word would vanish at once.
  const profile = trimmed(typed)
  // A ref and not a state, because a save that is still waiting for its answer has to see the
  // language chosen in the meantime.
  const newestLanguage = useRef(stored.language)
  // Builds on the newest state, so two changes in quick succession both last.
  const change = (changes: Partial<Profile>) => setTyped((now) => ({ ...now, ...changes }))

  // The keys are compared as JSON text, so both profiles need their fields in the same order;
  // copying with a spread keeps it. An empty name holds the save back, an empty job title doesn't.
  const { state, error, retry } = useFormAutosave({
    draftKey: JSON.stringify(profile),
    serverKey: JSON.stringify(stored),
    canSave: profile.name !== '',
    // The ref has to follow the form here, or `save` would go on comparing with a language that
    // has been replaced.
    onServerChange() {
      newestLanguage.current = stored.language
      setTyped(stored)
    },
    keep: { name: `account.${user.id}`, draft: typed, restore: setTyped },
    async save(_isSure, own) {
      // Only what was changed here: the rest may have been changed elsewhere.
      const { name, jobTitle, language } = profile
      // The drafts are held untrimmed, so they are trimmed before the comparison. A field goes out
      // if at least one entry of `own` differs from it, otherwise as `undefined`. With one entry
      // named `Ann` and the form now saying `Anna`, only the name is sent; with no entries at all,
      // `every` is true and nothing is.
      const before = own.map(trimmed)
      await updateProfile(
        before.every((one) => one.name === name) ? undefined : name,
        before.every((one) => one.jobTitle === jobTitle) ? undefined : jobTitle,
        before.every((one) => one.language === language) ? undefined : language,
      )
      // The account speaks the language that was sent: another one chosen since would be taken back.
      if (newestLanguage.current === language) await refreshUser()
    },
  })
  const speak = (language: Language) => {
    // Set right away, so that a save under way notices: if `en` is being sent and `fr` is chosen,
    // the two differ when the answer comes and the user isn't refreshed.
    newestLanguage.current = language
    change({ language })
    if (language !== currentLanguage()) void changeLanguage(language)
    // Otherwise the next start speaks the old one.
    desktop?.session.setLanguage({ language }).catch(() => {})
  }
  return (
    <form
      className="grid gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        // Enter triggers the save only while a change is waiting; in any other state it does
        // nothing.
        if (state === 'pending') retry()
      }}
    >
      <div className="flex items-start justify-between gap-3">
        <Fact label={t('settings.email')}>{user.email}</Fact>
        <AutosaveStatus
          state={state}
          errorMessage={safeErrorMessage(error, t('api.auth.updateProfileFailed'))}
          onRetry={retry}
        />
      </div>
      <div className="grid items-start gap-x-6 gap-y-4 sm:grid-cols-2">
        <Input
          label={t('settings.name')}
          placeholder={t('settings.namePlaceholder')}
          maxLength={100}
          autoComplete="name"
          value={typed.name}
          {...(!profile.name && { error: t('api.auth.profileNameRequired') })}
          onChange={(event) => change({ name: event.target.value })}
        />
        <Input
          label={t('settings.jobTitle')}
          placeholder={t('settings.jobTitlePlaceholder')}
          maxLength={100}
          autoComplete="organization-title"
          value={typed.jobTitle}
          onChange={(event) => change({ jobTitle: event.target.value })}
        />
      </div>
      <div role="group" aria-label={t('settings.language')} className="grid gap-1.5">
        <span className="text-xs leading-4 font-semibold text-muted">{t('settings.language')}</span>
        <div className="flex gap-2">
          {SUPPORTED_LANGUAGES.map((language) => (
            <button
              key={language}
              type="button"
              lang={language}
              aria-pressed={typed.language === language}
              onClick={() => speak(language)}
              className="h-8 rounded-md border border-line px-4 font-medium text-muted transition hover:bg-hover hover:text-ink aria-pressed:border-accent aria-pressed:bg-accent/8 aria-pressed:text-ink"
            >
              {t(LANGUAGES[language])}
            </button>
          ))}
        </div>
      </div>
    </form>
  )
}
