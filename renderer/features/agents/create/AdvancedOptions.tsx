/*
 * Draws the foldable part of the create form, with the fields that a person can leave alone. It
 * holds no state of its own: values come from the draft in `creation`, edits go back as partial
 * changes, and whether it is open is kept there too, so that code outside can open it. Choosing an
 * autonomy mode or typing a slug also sets a flag beside the value, which records in the draft
 * that it was set here by hand. Folding takes the fields off the page, but their values stay in
 * the draft.
 */
import { useId } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { AgentChatScopeControl } from '../form/AgentChatScopeControl.tsx'
import { AgentMemoryPolicyControl } from '../form/AgentMemoryPolicyControl.tsx'
import { EntryList } from '../form/EntryList.tsx'
import { cleanEntries } from '../form/form-state.ts'
import { AutonomyField } from '../form/ModeFields.tsx'
import { RoleField } from '../form/SourceFields.tsx'
import type { Creation } from './creation.ts'
import { hasWrongSlug } from './draft.ts'

/** What most people leave as it is. A refusal that is mended here opens it. */
export function AdvancedOptions({ creation }: { creation: Creation }) {
  const t = useText()
  // Ties the button to the content that it opens. The button names this id only while the part is
  // open, because the content is not rendered otherwise and the reference would point at nothing.
  const contentId = useId()
  // `isSubmitting` goes to each field as `disabled`, so the draft can't be edited here while it is
  // being sent. The fold button does not get it and can still be used.
  const { draft, roles, isSubmitting: disabled, isAdvanced, setAdvanced, change } = creation
  // Counts the entries that `cleanEntries` leaves, not the raw lists that the editors below work
  // on. The button shows the counts, folded or open, once their sum is above zero: 2 rules and 0
  // skills show the text, 0 and 0 show nothing.
  const counts = { rules: cleanEntries(draft.rules).length, skills: cleanEntries(draft.skills).length }
  return (
    <section className="rounded-lg border border-line">
      <button
        type="button"
        aria-expanded={isAdvanced}
        aria-controls={isAdvanced ? contentId : undefined}
        onClick={() => setAdvanced(!isAdvanced)}
        className="flex w-full items-center gap-3 rounded-lg px-3 py-2.5 text-left transition hover:bg-hover"
      >
        <FoldMark isOpen={isAdvanced} />
        <span className="min-w-0 flex-1">
          <span className="block leading-5 font-semibold">{t('team.create.advancedOptions')}</span>
          <span className="block text-xs leading-4.5 text-muted">{t('team.create.advancedOptionsHint')}</span>
        </span>
        {counts.rules + counts.skills > 0 && (
          <span className="text-xs text-muted">{t('team.create.advancedCounts', counts)}</span>
        )}
      </button>
      {isAdvanced && (
        <div id={contentId} className="@container grid gap-5 border-t border-line p-3">
          <div className="grid gap-5 @lg:grid-cols-2">
            <div className="grid content-start gap-3">
              <SectionHeading title={t('agent.section.roleAutonomy')} level={3} />
              <RoleField
                roles={roles}
                roleId={draft.roleId}
                disabled={disabled}
                onChange={(roleId) => change({ roleId })}
              />
              <AutonomyField
                value={draft.autonomyMode}
                disabled={disabled}
                onChange={(autonomyMode) => change({ autonomyMode, isAutonomyChosen: true })}
              />
              <Input
                label={t('common.slug')}
                placeholder={t('team.create.slugPlaceholder')}
                data-voice-dictation-exclude="true"
                spellCheck={false}
                disabled={disabled}
                value={draft.slug}
                {...(hasWrongSlug(draft) && { error: t('team.create.slugInvalid') })}
                onChange={({ target }) => change({ slug: target.value, isSlugTyped: true })}
              />
            </div>
            <div className="grid content-start gap-4 @lg:pt-11">
              <AgentChatScopeControl
                value={draft.chatReadScope}
                disabled={disabled}
                onChange={(chatReadScope) => change({ chatReadScope })}
              />
              <AgentMemoryPolicyControl
                checked={draft.autoPublishMemories}
                disabled={disabled}
                onChange={(autoPublishMemories) => change({ autoPublishMemories })}
              />
            </div>
          </div>
          <EntryList
            kind="rules"
            level={3}
            entries={draft.rules}
            canEdit
            disabled={disabled}
            onChange={(next) => change({ rules: next })}
          />
          <EntryList
            kind="skills"
            level={3}
            entries={draft.skills}
            canEdit
            disabled={disabled}
            onChange={(next) => change({ skills: next })}
          />
        </div>
      )}
    </section>
  )
}
