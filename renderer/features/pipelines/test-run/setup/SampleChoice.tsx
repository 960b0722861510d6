import { useText } from '../../../../core/i18n.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { SAMPLE_PRIORITY_STYLES, TEST_SAMPLE_CARDS } from './samples.ts'

interface Props {
  chosen: string | null
  onChoose(name: string): void
}

/** The cards that are always there. Their descriptions would only say the titles again. */
export function SampleChoice({ chosen, onChoose }: Props) {
  const t = useText()
  return (
    <div role="group" aria-label={t('pipelines.testRun.sampleTab')} className="grid gap-2">
      {TEST_SAMPLE_CARDS.map(({ name, title, priority, status }) => (
        <button
          key={name}
          type="button"
          aria-pressed={name === chosen}
          className="grid gap-1.5 rounded-lg border border-line bg-surface px-3 py-2.5 text-left transition hover:border-line-strong hover:bg-hover aria-pressed:border-ai/50 aria-pressed:bg-ai/8"
          onClick={() => onChoose(name)}
        >
          <span className="font-semibold">{title}</span>
          <span className="flex gap-1.5">
            <Tag hue={SAMPLE_PRIORITY_STYLES[priority]}>{priority}</Tag>
            <Tag>{status}</Tag>
          </span>
        </button>
      ))}
    </div>
  )
}
