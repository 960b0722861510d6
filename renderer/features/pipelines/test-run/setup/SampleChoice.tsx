/*
 * Shows the built-in sample cards as a group of choices, with translated tags for priority and
 * status, and reports a pick by the sample's name.
 */
import { useText } from '../../../../core/i18n.ts'
import { ChoiceCard } from '../../../../ui/ChoiceCard.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { SAMPLE_PRIORITY_STYLES, SAMPLE_WORDS, TEST_SAMPLE_CARDS } from './samples.ts'

/**
 * The parent holds the choice. The name is what identifies a sample, and null marks none of the
 * cards as chosen.
 */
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
        <ChoiceCard
          key={name}
          hue="violet"
          title={title}
          description={
            <span className="mt-1 flex gap-1.5">
              <Tag hue={SAMPLE_PRIORITY_STYLES[priority]}>{t(SAMPLE_WORDS[priority])}</Tag>
              <Tag>{t(SAMPLE_WORDS[status])}</Tag>
            </span>
          }
          isChosen={name === chosen}
          onChoose={() => onChoose(name)}
        />
      ))}
    </div>
  )
}
