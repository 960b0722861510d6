/*
 * Draws a row of chips for choosing an SMTP preset, with the hint of the chosen one below. The
 * choice itself belongs to the caller: a press only calls onChange, and the chips follow once a
 * new value comes in. Only whether the further providers are unfolded is held here.
 */
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { FilterChip } from '../../../../ui/layout/FilterChip.tsx'
import {
  COMMS_SMTP_PRESETS,
  COMMS_SMTP_QUICK_PRESETS,
  MORE_SMTP_PRESETS,
  type SmtpChoice,
} from '../logic/mail-account.ts'

interface Props {
  value: SmtpChoice
  onChange(choice: SmtpChoice): void
}

/** Fills in the servers of a well-known provider. */
export function PresetPicker({ value, onChange }: Props) {
  const t = useText()
  // Starts folded whatever value is, so a choice from MORE_SMTP_PRESETS may at first show by its
  // hint alone.
  const [isOpen, setOpen] = useState(false)
  // 'custom' is asked about before the presets are indexed: its label comes from the texts, and it
  // gets no hint.
  const chips = (choices: readonly SmtpChoice[]) =>
    choices.map((choice) => (
      <FilterChip key={choice} isOn={choice === value} onChange={() => onChange(choice)}>
        {choice === 'custom' ? t('admin.communications.connections.presetCustom') : COMMS_SMTP_PRESETS[choice].label}
      </FilterChip>
    ))
  return (
    <div className="grid gap-2">
      <p className="text-xs leading-4 font-semibold text-muted">{t('admin.communications.connections.preset')}</p>
      <div className="flex flex-wrap gap-1.5">
        {chips([...COMMS_SMTP_QUICK_PRESETS, 'custom'])}
        <FilterChip isOn={isOpen} onChange={setOpen}>
          {t('admin.communications.connections.moreProviders')}
        </FilterChip>
        {isOpen && chips(MORE_SMTP_PRESETS)}
      </div>
      {value !== 'custom' && <p className="text-xs leading-4.5 text-muted">{t(COMMS_SMTP_PRESETS[value].hintKey)}</p>}
    </div>
  )
}
