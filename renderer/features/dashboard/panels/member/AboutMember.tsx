import { useRef, useState } from 'react'
import { updateProfile } from '../../../../api/account.ts'
import type { WorkspaceMember } from '../../../../api/workspaces.ts'
import { useAuth } from '../../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { warnOnFailure } from '../../../../core/warnings.ts'
import { useErrorLine } from '../../../../ui/behaviour/useErrorLine.ts'
import { TextField } from '../../../../ui/fields/TextField.tsx'
import { useFormDraft } from '../../../../ui/forms/useFormDraft.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'

interface Props {
  member: Pick<WorkspaceMember, 'userId' | 'jobTitle' | 'description'>
  currentUserId: string | undefined
  onUpdated(): void
}

/** What somebody does here; one's own words can be changed. */
export function AboutMember({ member, currentUserId, onUpdated }: Props) {
  const t = useText()
  const { refreshUser } = useAuth()
  const stored = { jobTitle: member.jobTitle ?? '', description: member.description ?? '' }
  const kept = useFormDraft<Partial<typeof stored>>(`own-words.${member.userId}`, {})
  const [typed, setTyped] = useState(kept.form)
  /** What the cloud doesn't have yet, also while an answer is awaited. */
  const unsaved = useRef(kept.form)
  /** What the last answer that is awaited will have stored. */
  const onItsWay = useRef<Partial<typeof stored>>({})
  const { message: error, show: tell } = useErrorLine()
  if (member.userId !== currentUserId)
    return (
      <>
        {stored.jobTitle && <p>{stored.jobTitle}</p>}
        {stored.description && <p className="leading-4.5 whitespace-pre-line text-muted">{stored.description}</p>}
      </>
    )

  const keep = (words: Partial<typeof stored>) => {
    unsaved.current = { ...unsaved.current, ...words }
    kept.change(unsaved.current)
  }
  const field = (name: keyof typeof stored, label: string) => ({
    'aria-label': label,
    placeholder: label,
    value: typed[name] ?? stored[name],
    onChange(value: string) {
      setTyped((before) => ({ ...before, [name]: value }))
      keep({ [name]: value })
    },
    async onLeave(value: string) {
      const coming = onItsWay.current[name]
      if (value === coming) return
      // The other one may still wait to be saved.
      if (value === stored[name] && coming === undefined) return keep({ [name]: undefined })
      const sent = unsaved.current
      onItsWay.current = sent
      try {
        // What was typed a moment ago may not have come back yet.
        const jobTitle = sent.jobTitle ?? ((typed.jobTitle ?? stored.jobTitle) || undefined)
        await updateProfile(undefined, jobTitle, undefined, sent.description)
        // What was typed meanwhile is still to be sent.
        const isSaved = (of: keyof typeof stored) => unsaved.current[of] === sent[of]
        keep({
          ...(isSaved('jobTitle') && { jobTitle: undefined }),
          ...(isSaved('description') && { description: undefined }),
        })
        tell(null)
        onUpdated()
        // The settings of the account show it too, and would save the old one.
        void refreshUser().catch(warnOnFailure('account refresh after a changed profile'))
      } catch (failure) {
        tell(safeErrorMessage(failure, t('common.error')))
      }
      if (onItsWay.current === sent) onItsWay.current = {}
    },
  })
  const job = field('jobTitle', t('team.members.jobTitlePlaceholder'))
  const words = field('description', t('team.members.descriptionPlaceholder'))
  return (
    <div className="grid gap-2">
      <TextField {...job} onLeave={(value) => void job.onLeave(value)} />
      <TextField {...words} id="member-description" hasLines onLeave={(value) => void words.onLeave(value)} />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
    </div>
  )
}
