import { Undo2 } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import {
  getAdminPellConfig,
  testAdminPellConfig,
  updateAdminPellConfig,
  type PellAssistantConfig,
} from '../../../api/admin-pell.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { Button } from '../../../ui/Button.tsx'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useEdits } from '../edits/use-edits.ts'
import { usePellCache } from './data.ts'
import type { PellFrame } from './frame.ts'
import { PellModelSelect } from './PellModelSelect.tsx'
import {
  BUDGET_FIELDS,
  cleanOrigin,
  isOrigin,
  LIMIT_FIELDS,
  SETTING_LABELS,
  settingsOf,
  type PellSettings,
} from './settings.ts'

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <Surface className="grid gap-4 p-4">
    <SectionHeading title={title} level={3} />
    {children}
  </Surface>
)

interface Props {
  config: PellAssistantConfig
  frame: PellFrame
}

/** How the assistant speaks, what it may cost, and whether it is there at all. */
export function PellAdminSettings({ config, frame }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  useToastsAbove(bar, true)
  const t = useText()
  const { put } = usePellCache()
  const { fields, changed, discard, save, ...edits } = useEdits('pell config', settingsOf(config))
  const [last, setLast] = useState<'save' | 'test'>()
  const doing = frame.isBusy && last
  const labelOf = (name: keyof PellSettings) => t(`admin.pell.${SETTING_LABELS[name]}`)

  const set: typeof edits.set = (name, value) => {
    frame.forget()
    edits.set(name, value)
  }
  const show = async (latest: PellAssistantConfig) => {
    await put('config', () => latest)
    return settingsOf(latest)
  }
  const store = () => {
    setLast('save')
    frame.run(
      () =>
        save({
          // A colleague may have stopped the assistant meanwhile: it stays stopped.
          read: async () => show(await getAdminPellConfig()),
          write: async (changes) => show(await updateAdminPellConfig(changes)),
          labelOf,
        }),
      () => t('admin.pell.saved'),
    )
  }
  const test = () => {
    setLast('test')
    frame.run(testAdminPellConfig, ({ ok, latencyMs }) =>
      t('admin.pell.testResult', { latency: formatNumber(latencyMs), result: ok ? 'OK' : 'KO' }),
    )
  }

  const numbers = (list: typeof BUDGET_FIELDS | typeof LIMIT_FIELDS) => (
    <div className="grid gap-4 @sm:grid-cols-2 @2xl:grid-cols-3">
      {list.map(([name, , unit, rules]) => (
        <NumberField
          key={name}
          label={labelOf(name)}
          value={fields[name] / unit}
          {...rules}
          onChange={(value) => set(name, Math.round(value * unit))}
        />
      ))}
    </div>
  )
  const texts = (rows: number, ...names: ('systemPrompt' | `${'welcome' | 'fallback'}${'Fr' | 'En'}`)[]) => (
    <div className={`grid gap-4 ${names.length > 1 ? '@sm:grid-cols-2' : ''}`}>
      {names.map((name) => (
        <Textarea
          key={name}
          id={`pell-${name}`}
          label={labelOf(name)}
          rows={rows}
          value={fields[name]}
          onChange={({ target }) => set(name, target.value)}
        />
      ))}
    </div>
  )
  const toggle = (name: 'enabled' | 'heroCoreEnabled' | 'fairyIntroEnabled') => (
    <Toggle
      ariaLabel={labelOf(name)}
      label={t(fields[name] ? 'admin.pell.enabled' : 'admin.pell.disabled')}
      checked={fields[name]}
      onChange={(isOn) => set(name, isOn)}
    />
  )
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        store()
      }}
    >
      <Surface className="px-4">
        <SettingsRow label={t('admin.pell.availability')} hint={phrase('v', config.version, ' · ', config.model)}>
          {toggle('enabled')}
        </SettingsRow>
      </Surface>
      <Section title={t('admin.pell.dailyBudget')}>{numbers(BUDGET_FIELDS)}</Section>
      <Section title={t('admin.pell.personality')}>
        <PellModelSelect value={fields.model} onChange={(model) => set('model', model)} isDisabled={frame.isBusy} />
        {texts(7, 'systemPrompt')}
        {texts(3, 'welcomeFr', 'welcomeEn')}
        {texts(4, 'fallbackFr', 'fallbackEn')}
      </Section>
      <Section title={t('admin.pell.discovery')}>
        <div>
          <SettingsRow label={labelOf('heroCoreEnabled')}>{toggle('heroCoreEnabled')}</SettingsRow>
          <div className="grid gap-4 pb-4 @sm:grid-cols-2">
            {(['heroCoreTooltipFr', 'heroCoreTooltipEn'] as const).map((name) => (
              <Input
                key={name}
                label={labelOf(name)}
                value={fields[name]}
                onChange={({ target }) => set(name, target.value)}
              />
            ))}
          </div>
          <div className="border-t border-line">
            <SettingsRow label={labelOf('fairyIntroEnabled')} hint={t('admin.pell.fairyIntroTexteFige')}>
              {toggle('fairyIntroEnabled')}
            </SettingsRow>
          </div>
        </div>
      </Section>
      <Section title={t('admin.pell.technicalLimits')}>
        {numbers(LIMIT_FIELDS)}
        <ListField
          label={labelOf('allowedOrigins')}
          values={fields.allowedOrigins}
          clean={cleanOrigin}
          problemOf={(origin) => (isOrigin(origin) ? undefined : t('admin.pell.originWrong'))}
          placeholder="https://example.com"
          onChange={(origins) => set('allowedOrigins', origins)}
        />
      </Section>
      <div
        ref={bar}
        className="sticky bottom-0 -mx-4 -mb-4 flex flex-wrap items-center justify-end gap-2 border-t border-line bg-surface px-4 py-3"
      >
        {changed.length > 0 && (
          <p className="mr-auto text-xs text-muted">
            {t('admin.edits.unsaved')}
            {config.keyConfigured && ` · ${t('admin.pell.testStored')}`}
          </p>
        )}
        {changed.length > 0 && (
          <Button variant="ghost" onClick={() => discard()}>
            <Undo2 size={14} aria-hidden />
            {t('admin.edits.discard')}
          </Button>
        )}
        <Button variant="secondary" disabled={frame.isBusy || !config.keyConfigured} onClick={test}>
          {t(doing === 'test' ? 'admin.pell.testing' : 'admin.pell.test')}
        </Button>
        <Button type="submit" disabled={frame.isBusy} aria-busy={doing === 'save'}>
          {t(doing === 'save' ? 'admin.pell.saving' : 'admin.pell.save')}
        </Button>
      </div>
    </form>
  )
}
