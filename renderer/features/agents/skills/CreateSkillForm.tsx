/*
 * Collects the fields of a new skill, sends them once name and prompt are filled in, and reports
 * the result to the parent. The values live in `useNewSkill`, and the slug follows the name until
 * somebody edits it. There are two ways out: a successful creation calls `taken` and leaves
 * closing to the submission, while the cross and the foot go through `close`, which calls `giveUp`
 * first.
 */
import { X } from 'lucide-react'
import { useId } from 'react'
import type { Skill } from '../../../api/skills.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { slugifyCapped } from '../../../core/slug.ts'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { CategoryChips } from './CategoryChips.tsx'
import { useNewSkill } from './new-skill.ts'
import { createSkillOnce } from './skill-once.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  /**
   * Handed to `submit` as well as called by `close`, so it does not tell the parent whether a
   * skill was created. `onCreated` does.
   */
  onClose(): void
  /** The form may have been left by then. */
  onCreated(skill: Skill): void
}

export function CreateSkillForm({ orgSlug, wsSlug, onClose, onCreated }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const hintId = useId()
  const { form, change, taken, giveUp } = useNewSkill(orgSlug, wsSlug)
  const { name, typedSlug, description, prompt, category } = form
  const { isBusy, submit } = useSubmission(true, 'skills.error.createFailed', t('skills.createSkill'), {
    announces: true,
    onError: (message) => addNotification({ type: 'error', message }),
  })
  // Trimmed first, so a name or prompt of spaces alone does not count.
  const isReady = Boolean(name.trim() && prompt.trim())
  // `??` lets an emptied field stay empty: with `typedSlug` '' the input shows '' rather than
  // filling up again from the name. Only when sending does `||` replace that '' with the slug made
  // from the name.
  const slug = typedSlug ?? slugifyCapped(name)

  const create = () => {
    // Runs for any submit event of the form, so readiness is checked here too and not left to the
    // button.
    if (!isReady) return
    void submit(async () => {
      // If this throws, the lines after it are skipped: the values are not marked as taken and the
      // parent hears of no skill. A category of null spreads to nothing, so the request then has
      // no `category` key at all.
      const skill = await createSkillOnce(orgSlug, wsSlug, {
        name: name.trim(),
        slug: slug || slugifyCapped(name),
        description: description.trim(),
        prompt: prompt.trim(),
        ...(category && { category }),
      })
      taken()
      onCreated(skill)
      addNotification({ type: 'success', message: t('skills.created') })
    }, onClose)
  }
  // Only for leaving without a finished creation. The success path passes `onClose` itself, as its
  // values have been dealt with by `taken`.
  const close = () => {
    // A submission may still be under way when the form is left, so `giveUp` is told. It comes
    // before `onClose`, after which the parent may have removed the form.
    giveUp(isBusy)
    onClose()
  }
  return (
    <form
      aria-label={t('skills.createSkill')}
      className="max-h-4/5 shrink-0 overflow-y-auto border-b border-line bg-surface px-4 py-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        create()
      }}
    >
      <div className="relative max-w-3xl">
        <SectionHeading title={t('skills.createSkill')}>
          <IconButton icon={<X />} label={t('common.close')} size="sm" onClick={close} />
        </SectionHeading>
        <div className="mt-2 grid min-w-0 gap-3">
          <div className="grid gap-3 sm:grid-cols-2">
            <Input
              label={t('skills.form.name')}
              placeholder={t('skills.form.namePlaceholder')}
              value={name}
              // The form opens because somebody asked for it, to write in it.
              autoFocus
              onChange={({ target }) => change({ name: target.value })}
            />
            <Input
              label={t('common.slug')}
              placeholder="clean-code"
              data-voice-dictation-exclude="true"
              spellCheck={false}
              value={slug}
              onChange={({ target }) => change({ typedSlug: target.value })}
            />
          </div>
          <Input
            label={t('skills.form.description')}
            placeholder={t('skills.form.descriptionPlaceholder')}
            value={description}
            onChange={({ target }) => change({ description: target.value })}
          />
          <div className="grid gap-1.5">
            <Textarea
              label={t('skills.form.prompt')}
              placeholder={t('skills.form.promptPlaceholder')}
              rows={5}
              className="font-mono"
              aria-describedby={hintId}
              value={prompt}
              onChange={({ target }) => change({ prompt: target.value })}
            />
            <p id={hintId} className="text-xs text-muted">
              {t('skills.form.promptHint')}
            </p>
          </div>
          <CategoryChips category={category} onChange={(next) => change({ category: next })} />
          <FormFoot
            isBusy={isBusy}
            canSubmit={isReady}
            submitLabel={t('skills.create')}
            busyLabel={t('common.saving')}
            onLeave={close}
          />
        </div>
      </div>
    </form>
  )
}
