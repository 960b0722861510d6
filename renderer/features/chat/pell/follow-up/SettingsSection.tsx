/*
 * The form for how following works, drawn entirely from `draft`. Each control calls `onEdit` with
 * just the fields it changes, and nothing is saved here. Two side channels go up to the panel:
 * `onProblem` for a choice that is refused, and `onWrong` for number fields that can't be saved
 * yet, collected by `useWrongFields`. The analysis rows, the digest hour and the project rows
 * appear only when the draft or the project list calls for them.
 */
import { useId, useState, type ReactNode } from 'react'
import {
  PELL_FOLLOW_UP_CATEGORIES,
  type PellFollowUpCategory,
  type PellFollowUpSettings,
} from '../../../../api/pell-follow-up.ts'
import type { Project } from '../../../../api/projects.ts'
import { useText } from '../../../../core/i18n.ts'
import { NumberField } from '../../../../ui/fields/NumberField.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Fold } from '../../../../ui/layout/Fold.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { SettingsRow } from '../../../../ui/layout/SettingsRow.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../../ui/Toggle.tsx'

/**
 * The usual choices for messages per day; a saved value outside them is added when the section
 * renders.
 */
const LIMITS = [1, 2, 3, 5, 10, 20]
/**
 * Values are strings because the select works with strings, from "0" to "23". Only the label is
 * padded: hour 7 has the value "7" and the label "07 h".
 */
const HOURS = Array.from({ length: 24 }, (_, hour) => ({
  value: String(hour),
  label: `${String(hour).padStart(2, '0')} h`,
}))
/**
 * Micro-dollars in a dollar. The draft stores whole micro-dollars while the field shows dollars,
 * so 2,500,000 is shown as 2.5.
 */
const MICRO = 1_000_000

interface Props {
  draft: PellFollowUpSettings
  projects: Project[]
  isSaving: boolean
  onEdit(changes: Partial<PellFollowUpSettings>): void
  onProblem(problem: string): void
  /** Whether a field holds a number that can't be saved. */
  onWrong(field: string, isWrong: boolean): void
}

/** `PellFollowUpSettingRow`: a question with a switch at its end. */
function SwitchRow(props: {
  label: string
  hint?: ReactNode
  checked: boolean
  disabled?: boolean
  onChange(next: boolean): void
}) {
  // What is left in `toggle` is `checked`, `disabled` and `onChange`, handed on as they are. The
  // label is used twice, as the row's text and as the switch's spoken name.
  const { label, hint, ...toggle } = props
  return (
    <SettingsRow label={label} hint={hint}>
      <Toggle ariaLabel={label} {...toggle} />
    </SettingsRow>
  )
}

/**
 * Turns the hour into a string for the select and back into a number for the draft, so callers
 * deal only in numbers from 0 to 23.
 */
function HourRow({ label, hour, onChange }: { label: string; hour: number; onChange(hour: number): void }) {
  const id = useId()
  return (
    <SettingsRow label={label} controlId={id}>
      <SelectField
        id={id}
        ariaLabel={label}
        value={String(hour)}
        options={HOURS}
        onChange={(value) => onChange(Number(value))}
      />
    </SettingsRow>
  )
}

function AnalysisRows({ draft, onEdit, onWrong }: Props) {
  const t = useText()
  const [limitId, budgetId] = [useId(), useId()]
  const { dailyAiLimit, dailyBudgetMicroUsd } = draft
  const setLimit = (limit: number) => onEdit({ dailyAiLimit: limit })
  // Rounding keeps the stored budget whole: 0.1234567 dollars is 123,456.7 micro-dollars and
  // becomes 123,457.
  const setBudget = (dollars: number) => onEdit({ dailyBudgetMicroUsd: Math.round(dollars * MICRO) })
  /** Saving waits for what is being typed. */
  const follow = (field: string, set: (number: number) => void) => (number: number | null | undefined) => {
    // An emptied field reports null or undefined. The draft then keeps its last good number, so
    // without this mark Save would quietly store a number the reader no longer sees. Typing a
    // number again clears the mark and updates the draft in the same step.
    const isWrong = typeof number !== 'number'
    onWrong(field, isWrong)
    if (!isWrong) set(number)
  }
  return (
    <>
      <SettingsRow label={t('pellFollowUp.analysisLimit')} controlId={limitId}>
        <NumberField
          id={limitId}
          isWhole
          min={0}
          value={dailyAiLimit}
          onChange={setLimit}
          onType={follow('limit', setLimit)}
        />
      </SettingsRow>
      <SettingsRow label={t('pellFollowUp.analysisBudget')} controlId={budgetId}>
        <NumberField
          id={budgetId}
          min={0}
          step={0.1}
          value={dailyBudgetMicroUsd / MICRO}
          onChange={setBudget}
          onType={follow('budget', setBudget)}
        />
      </SettingsRow>
    </>
  )
}

function ProjectRows({ draft, projects, onEdit, onProblem }: Props) {
  const t = useText()
  const { projectIds } = draft
  const follow = (id: string, isOn: boolean) => {
    // An empty `projectIds` stands for all projects, so it is spelled out before one is taken
    // away. With projects a, b and c and an empty list, switching b off gives a and c. The Set
    // keeps an id from being listed twice.
    const followed = projectIds.length ? projectIds : projects.map((project) => project.id)
    const next = isOn ? [...new Set([...followed, id])] : followed.filter((other) => other !== id)
    // Removing the last project would leave an empty list, which reads as all projects, the
    // opposite of what was asked. The draft is left alone and the reader is told instead.
    if (next.length) onEdit({ projectIds: next })
    else onProblem(t('pellFollowUp.chooseOneProject'))
  }
  return (
    <div className="mt-3">
      <SectionHeading level={4} title={t('pellFollowUp.projects')} />
      <p className="text-xs leading-4 text-muted">{t('pellFollowUp.allProjects')}</p>
      {projects.map(({ id, name }) => (
        <SwitchRow
          key={id}
          label={name}
          checked={!projectIds.length || projectIds.includes(id)}
          onChange={(isOn) => follow(id, isOn)}
        />
      ))}
    </div>
  )
}

/** How Pell follows: what, how often, when not, and at what cost. */
export function SettingsSection(props: Props) {
  const { draft, projects, isSaving, onEdit } = props
  const t = useText()
  const [limitId, zoneId] = [useId(), useId()]
  // Adds the current limit so the select can show it. With 7 the choices are 1, 2, 3, 5, 7, 10,
  // 20; with 5 the Set drops the duplicate. The comparison function is needed because the default
  // sort compares as text and would put 10 before 2.
  const limits = [...new Set([...LIMITS, draft.dailyLimit])].toSorted((one, other) => one - other)
  const setCategory = (category: PellFollowUpCategory, isOn: boolean) => {
    // Taking the category out first means switching it on can't list it twice; it moves to the end
    // instead.
    const others = draft.categories.filter((other) => other !== category)
    onEdit({ categories: isOn ? [...others, category] : others })
  }
  return (
    <Fold title={t('pellFollowUp.settings')} level={3}>
      {PELL_FOLLOW_UP_CATEGORIES.map((category) => (
        <SwitchRow
          key={category}
          label={t(`pellFollowUp.categories.${category}`)}
          checked={draft.categories.includes(category)}
          disabled={isSaving}
          onChange={(isOn) => setCategory(category, isOn)}
        />
      ))}
      <SettingsRow label={t('pellFollowUp.dailyLimit')} controlId={limitId}>
        <SelectField
          id={limitId}
          ariaLabel={t('pellFollowUp.dailyLimit')}
          value={String(draft.dailyLimit)}
          options={limits.map((count) => ({
            value: String(count),
            label: t('pellFollowUp.messagesPerDay', { count }),
          }))}
          onChange={(value) => onEdit({ dailyLimit: Number(value) })}
        />
      </SettingsRow>
      <HourRow
        label={t('pellFollowUp.quietFrom')}
        hour={draft.quietStart}
        onChange={(quietStart) => onEdit({ quietStart })}
      />
      <HourRow
        label={t('pellFollowUp.quietUntil')}
        hour={draft.quietEnd}
        onChange={(quietEnd) => onEdit({ quietEnd })}
      />
      <SettingsRow label={t('pellFollowUp.timezone')} controlId={zoneId}>
        <Input
          id={zoneId}
          autoComplete="off"
          spellCheck={false}
          value={draft.timezone}
          onChange={(event) => onEdit({ timezone: event.target.value })}
        />
      </SettingsRow>
      <SwitchRow
        label={t('pellFollowUp.urgentException')}
        checked={draft.urgentDuringQuiet}
        onChange={(urgentDuringQuiet) => onEdit({ urgentDuringQuiet })}
      />
      <SwitchRow
        label={t('pellFollowUp.dailyDigest')}
        checked={draft.digestEnabled}
        onChange={(digestEnabled) => onEdit({ digestEnabled })}
      />
      {draft.digestEnabled && (
        <HourRow
          label={t('pellFollowUp.digestTime')}
          hour={draft.digestHour}
          onChange={(digestHour) => onEdit({ digestHour })}
        />
      )}
      <SwitchRow
        label={t('pellFollowUp.email')}
        hint={t('pellFollowUp.emailDescription')}
        checked={draft.email}
        onChange={(email) => onEdit({ email })}
      />
      <SwitchRow
        label={t('pellFollowUp.desktop')}
        checked={draft.desktop}
        onChange={(desktop) => onEdit({ desktop })}
      />
      <SwitchRow
        label={t('pellFollowUp.contextualAnalysis')}
        hint={t('pellFollowUp.analysisDescription')}
        checked={draft.aiEnabled}
        onChange={(aiEnabled) => onEdit({ aiEnabled })}
      />
      {draft.aiEnabled && <AnalysisRows {...props} />}
      {projects.length > 0 && <ProjectRows {...props} />}
    </Fold>
  )
}

/** Which fields hold what can't be saved. */
export function useWrongFields() {
  // Holds field names, not a single flag, so correcting the budget doesn't hide a wrong limit. The
  // setter returns the same array when nothing changes, letting React skip needless updates while
  // someone types: marking `limit` twice keeps one entry, and clearing it gives an empty list.
  // Working from the previous array keeps two marks set in a row from overwriting each other.
  const [wrong, setWrong] = useState<readonly string[]>([])
  return [
    wrong.length > 0,
    (field: string, isWrong: boolean) =>
      setWrong((all) =>
        all.includes(field) === isWrong ? all : isWrong ? [...all, field] : all.filter((one) => one !== field),
      ),
  ] as const
}
