/*
 * Sums up the draft in a side panel: a sentence on what is being edited, four counts, the runners
 * and, for a shared profile, the agents it reaches. It reads everything from the editing object
 * and keeps no state. A manager also gets the name fields and a footer to save or delete; saving
 * goes through the editing object, while deleting is handed to the parent.
 */
import { Save, Trash2 } from 'lucide-react'
import { useText, type Translate } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { OpenEditing } from '../data/editing.ts'
import { countEffective } from '../logic/verdicts.ts'
import { ImpactPart } from './ImpactPart.tsx'
import { ToolAccessInfoTip } from './ToolAccessInfoTip.tsx'
import { RunnerPart } from './RunnerPart.tsx'

/**
 * Chooses the sentence under the heading by intent. The reader's case must come before the plain
 * profile-edit case, because both share that intent and a reader would otherwise be told that the
 * profile is being edited. Any intent other than profile-edit, exception and link ends at the
 * custom policy hint.
 */
function toolAccessIntentHint(t: Translate, { work, profile, isReader }: OpenEditing) {
  if (work.intent === 'profile-edit' && isReader) return t('agent.toolAccess.profileReadOnly')
  if (work.intent === 'profile-edit') return t('agent.toolAccess.editingProfile', { name: profile?.name ?? '' })
  if (work.intent === 'exception') return t('agent.toolAccess.editingException')
  return t(work.intent === 'link' ? 'agent.toolAccess.profileLinked' : 'agent.toolAccess.customPolicyHint')
}

/**
 * The tone type of the tiles comes from these keys, so a new tone needs just an entry here. The
 * class names are written out in full because Tailwind finds them by scanning the source text.
 */
const TONES = { success: 'text-success', accent: 'text-accent-text', plain: 'text-muted', warning: 'text-warning' }

interface CountProps {
  label: string
  tooltip: string
  value: number
  tone: keyof typeof TONES
}

/**
 * One term and its value, wrapped in a div; it has to sit directly in a dl, which allows such
 * groups.
 */
const SummaryCountTile = ({ label, tooltip, value, tone }: CountProps) => (
  <div className="rounded-md border border-line px-3 py-2">
    <dt className="flex items-center justify-between gap-1 text-xs leading-6 text-muted">
      <span className="min-w-0">{label}</span>
      <ToolAccessInfoTip text={tooltip} className="-mr-1.5" />
    </dt>
    <dd className={`font-figure text-lg leading-6 font-bold tabular-nums ${TONES[tone]}`}>{value}</dd>
  </div>
)

/**
 * Name and description are both held in the draft: each keystroke sends just the changed key to
 * rename. An empty name can be typed here, but the save button of the panel stays disabled until
 * the name has something besides spaces. The profile id in the element ids keeps each label tied
 * to its own field.
 */
function ProfileFields({ editing }: { editing: OpenEditing }) {
  const t = useText()
  const { work, isEditable, rename } = editing
  return (
    <div className="grid gap-3">
      <Input
        id={`tool-access-profile-name-${work.profileId}`}
        label={t('agent.toolAccess.profileDisplayName')}
        value={work.name}
        maxLength={80}
        disabled={!isEditable}
        onChange={(event) => rename({ name: event.target.value })}
      />
      <Textarea
        id={`tool-access-profile-description-${work.profileId}`}
        label={t('common.description')}
        value={work.description}
        maxLength={500}
        rows={3}
        placeholder={t('agent.toolAccess.profileDescriptionPlaceholder')}
        disabled={!isEditable}
        onChange={(event) => rename({ description: event.target.value })}
      />
    </div>
  )
}

interface Props {
  editing: OpenEditing
  onDelete(): void
}

/** What the draft comes to, on the runners that are there, and for whom. */
export function EffectiveAccessPanel({ editing, onDelete }: Props) {
  const t = useText()
  const { verdicts, profile, openCount, isManager, work, canManage, isSaving } = editing
  // Decides whether the delete button is there at all: the profile must have no systemKey and no
  // linked agents, so a count of 1 already hides it. Whether the button can be pressed is a
  // separate matter, left to canManage.
  const canDelete = profile && !profile.systemKey && profile.linkedAgentCount === 0
  // ImpactPart is keyed by the profile id, so its unfolded list starts folded again when another
  // profile is chosen. The negative margins of the footer cancel the padding of the panel, which
  // lets it stick flush to the lower edge while the rest scrolls under it.
  return (
    <Surface className="relative grid content-start gap-4 p-4 @2xl:sticky @2xl:top-14 @2xl:max-h-[calc(100dvh-12rem)] @2xl:overflow-y-auto">
      <div>
        <div className="flex items-center gap-1">
          <h3 className="leading-6 font-semibold">{t('agent.toolAccess.effective')}</h3>
          <ToolAccessInfoTip text={t('agent.toolAccess.effectiveTooltip')} />
        </div>
        <p className="text-xs leading-4.5 wrap-anywhere text-muted">{toolAccessIntentHint(t, editing)}</p>
      </div>
      <dl className="grid grid-cols-2 gap-2">
        <SummaryCountTile
          label={t('agent.toolAccess.allowed')}
          tooltip={t('agent.toolAccess.summaryHint.allowed')}
          value={countEffective(verdicts, 'allow')}
          tone="success"
        />
        <SummaryCountTile
          label={t('agent.toolAccess.ask')}
          tooltip={t('agent.toolAccess.summaryHint.ask')}
          value={countEffective(verdicts, 'ask')}
          tone="accent"
        />
        <SummaryCountTile
          label={t('agent.toolAccess.denied')}
          tooltip={t('agent.toolAccess.summaryHint.denied')}
          value={countEffective(verdicts, 'deny')}
          tone="plain"
        />
        <SummaryCountTile
          label={t('agent.toolAccess.review')}
          tooltip={t('agent.toolAccess.summaryHint.review')}
          value={openCount}
          tone={openCount > 0 ? 'warning' : 'plain'}
        />
      </dl>
      {isManager && profile && <ProfileFields editing={editing} />}
      <RunnerPart editing={editing} />
      {profile && work.intent === 'profile-edit' && <ImpactPart key={profile.id} editing={editing} />}
      {isManager && (
        <div className="sticky -bottom-4 -mx-4 -mb-4 grid gap-2 border-t border-line bg-surface p-4">
          {editing.isAcceptancePending && (
            <p className="text-xs leading-4.5 text-warning">{t('agent.toolAccess.errorPartialAcceptance')}</p>
          )}
          <Button
            className="w-full"
            disabled={!canManage || !profile || !work.name.trim() || editing.isReviewPending}
            aria-busy={isSaving}
            onClick={() => void editing.save()}
          >
            {isSaving ? <Spinner /> : <Save size={14} aria-hidden />}
            {t('agent.toolAccess.saveProfile')}
          </Button>
          {canDelete && (
            <Button variant="ghost" disabled={!canManage} onClick={onDelete}>
              <Trash2 size={14} aria-hidden />
              {t('agent.toolAccess.deleteProfile')}
            </Button>
          )}
        </div>
      )}
    </Surface>
  )
}
