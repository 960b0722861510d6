import { useState } from 'react'
import type { Skill } from '../../../api/skills.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { CategoryChips } from './CategoryChips.tsx'
import { draftOf, skillDraftKey, trimmedDraft } from './draft.ts'
import type { SkillLibrary } from './library.ts'

interface Props {
  skill: Skill
  mayEdit: boolean
  save: SkillLibrary['save']
}

/** The prompt of a skill and, for those who may, its fields. They save themselves. */
export function SkillEditForm({ skill, mayEdit, save }: Props) {
  const t = useText()
  const [draft, setDraft] = useState(draftOf(skill))
  const change = (fields: Partial<typeof draft>) => setDraft((before) => ({ ...before, ...fields }))
  const sent = trimmedDraft(draft)
  const { state, error, retry } = useFormAutosave({
    draftKey: skillDraftKey(draft),
    serverKey: skillDraftKey(draftOf(skill)),
    canSave: mayEdit && sent.name !== '' && sent.prompt !== '',
    save: (isSure, own) =>
      save(skill.id, async (newest, store) => {
        const untouched = trimmedDraft(draftOf(newest))
        const merged = mergeRecord(sent, own.map(trimmedDraft), untouched, isSure)
        await store(changedRecord(merged, untouched, newest))
      }),
    onServerChange: () => setDraft(draftOf(skill)),
    keep: { name: `skill:${skill.id}`, draft, isMerged: true, restore: setDraft },
  })
  return (
    <>
      <section>
        <SectionHeading title={t('skills.panel.prompt')} level={3} />
        <pre
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
          tabIndex={0}
          aria-label={t('skills.panel.prompt')}
          role="region"
          className="max-h-60 overflow-y-auto rounded-lg border border-line bg-base p-3 font-mono text-xs leading-4.5 wrap-anywhere whitespace-pre-wrap select-text"
        >
          {draft.prompt}
        </pre>
      </section>
      {mayEdit && (
        <section className="grid gap-3">
          <SectionHeading title={t('skills.panel.editSection')} level={3}>
            <AutosaveStatus
              state={state}
              errorMessage={safeErrorMessage(error, t('skills.error.updateFailed'))}
              onRetry={retry}
            />
          </SectionHeading>
          <Input
            label={t('skills.form.name')}
            value={draft.name}
            {...(!sent.name && { error: t('skills.form.nameRequired') })}
            onChange={({ target }) => change({ name: target.value })}
          />
          <Input
            label={t('skills.form.description')}
            value={draft.description}
            onChange={({ target }) => change({ description: target.value })}
          />
          <Textarea
            id="skill-prompt"
            label={t('skills.form.prompt')}
            rows={8}
            className="font-mono"
            value={draft.prompt}
            {...(!sent.prompt && { error: t('skills.form.promptRequired') })}
            onChange={({ target }) => change({ prompt: target.value })}
          />
          <CategoryChips category={draft.category} onChange={(category) => change({ category })} />
        </section>
      )}
    </>
  )
}
