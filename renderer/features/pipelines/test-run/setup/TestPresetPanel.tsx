/*
 * Collects all that a test run needs and hands it to onStart as one preset. The card comes from
 * one of three sources, a sample, a card of the workspace or one in the user's own words, and a
 * single source value keeps them exclusive. The answers to the workflow's questions are worked out
 * anew on each render from the current inputs and what the user has given so far. Starting stays
 * disabled until a source is ready and no required question is open.
 */
import { useQuery } from '@tanstack/react-query'
import { FlaskConical } from 'lucide-react'
import { useState } from 'react'
import { listAgents } from '../../../../api/agents.ts'
import type { Card } from '../../../../api/cards.ts'
import type { PipelineTestPreset } from '../../../../api/pipeline-runs.ts'
import type { PipelineStartConfig, WorkflowInputValue } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Fold } from '../../../../ui/layout/Fold.tsx'
import { Segments } from '../../../../ui/layout/Segments.tsx'
import { SlidePanel } from '../../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import { WorkflowInputRow } from '../../../missions/public.ts'
import { CardChoice } from './CardChoice.tsx'
import { CustomCard, type CustomFields } from './CustomCard.tsx'
import { SampleChoice } from './SampleChoice.tsx'
import { agentChoice, answersFor, isAnswered } from './values.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  startConfig: PipelineStartConfig
  isStarting: boolean
  onStart(preset: PipelineTestPreset): void
  onClose(): void
}

/**
 * The custom source carries no text of its own: title and description live in the session drafts,
 * status and priority in choices.
 */
type Source = { type: 'sample'; name: string } | { type: 'card'; card: Card } | { type: 'custom' }
const OWN_CARD: Source = { type: 'custom' }

/** Asks what a test is to work on, and what the workflow asks before it starts. */
export default function TestPresetPanel({ orgSlug, wsSlug, startConfig, isStarting, onStart, onClose }: Props) {
  const t = useText()
  // Null means that nothing has been picked since the panel opened. Read source below instead,
  // which also takes the kept draft into account.
  const [chosen, setSource] = useState<Source | null>(null)
  const [title, setTitle] = useSessionDraft(`pipeline-test-card:${orgSlug}/${wsSlug}:title`)
  const [description, setDescription] = useSessionDraft(`pipeline-test-card:${orgSlug}/${wsSlug}:description`)
  const [choices, setChoices] = useState<Pick<CustomFields, 'status' | 'priority'>>({
    status: 'todo',
    priority: 'medium',
  })
  // A test starts dry unless the user switches it to live, and start passes the opposite of this
  // as dryRun.
  const [isLive, setLive] = useState(false)
  // Holds only what the user answered, by input id. An answer whose question has changed its type
  // stays in here but is passed over by answersFor.
  const [given, setGiven] = useState<ReadonlyMap<string, WorkflowInputValue>>(new Map())
  const agents = useQuery({ queryKey: ['agents', orgSlug, wsSlug], queryFn: () => listAgents(orgSlug, wsSlug) })

  // A card in one's own words is there again, and goes on to be tested until another is chosen.
  const [hasOwnCard] = useState(title.trim() !== '')
  // hasOwnCard is fixed on the first render, so typing or emptying the title later does not change
  // this fallback. With a draft title kept from before, clearing a picked card leads back to the
  // own card, and without one to no source at all.
  const source = chosen ?? (hasOwnCard ? OWN_CARD : null)
  const { inputs } = startConfig
  // Has the same length and order as inputs, which is why an answer can be looked up by its
  // input's position here and in the rows below.
  const answers = answersFor(inputs, given)
  // Stays null for samples and own cards, so only a picked workspace card brings its assignees
  // into agentChoice.
  const card = source?.type === 'card' ? source.card : null
  // An own card needs a title that is more than blanks, while the other two sources are ready as
  // soon as they are picked.
  const isReady = source !== null && (source.type !== 'custom' || title.trim() !== '')
  const unanswered = inputs.filter((input, at) => !isAnswered(input, answers[at]!))
  const canStart = isReady && !unanswered.length
  // Built from an empty list until the agents have loaded, so there is nobody to offer or suggest
  // before that.
  const choice = agentChoice(inputs, agents.data ?? [], card)

  // At most one of the three branches runs, since source has one type. With no source nothing is
  // sent, and the button is disabled then as well.
  const start = () => {
    const common = { startConfig, inputValues: answers, dryRun: !isLive }
    if (source?.type === 'sample') onStart({ type: 'sample', sampleName: source.name, ...common })
    if (source?.type === 'card')
      onStart({ type: 'card', cardId: source.card.id, projectId: source.card.projectId, ...common })
    if (source?.type === 'custom') {
      // A description of blanks alone is left out of the preset altogether. The drafts keep the
      // text as typed, and only what is sent is trimmed.
      const said = description.trim()
      onStart({
        type: 'custom',
        customData: { title: title.trim(), ...(said && { description: said }), ...choices },
        ...common,
      })
    }
  }
  return (
    <SlidePanel
      open
      width={480}
      title={t('pipelines.testRun.presetTitle')}
      onClose={onClose}
      footer={
        <div className="grid gap-3">
          {isLive && <Callout tone="warning">{t('pipelines.testRun.modeWetTooltip')}</Callout>}
          <div className="flex flex-wrap items-center gap-2">
            <Segments
              size="sm"
              label={t('pipelines.testRun.mode')}
              tabs={[
                { id: 'dry', label: t('pipelines.testRun.modeDry') },
                { id: 'live', label: t('pipelines.testRun.modeWet') },
              ]}
              current={isLive ? 'live' : 'dry'}
              onChange={(id) => setLive(id === 'live')}
            />
            <div className="ml-auto flex gap-2">
              <Button variant="ghost" onClick={onClose}>
                {t('common.cancel')}
              </Button>
              <Button disabled={!canStart || isStarting} aria-busy={isStarting} onClick={start}>
                {isStarting ? <Spinner size={14} /> : <FlaskConical size={14} aria-hidden />}
                {t('pipelines.testRun.startTest')}
              </Button>
            </div>
          </div>
          {!canStart && (
            <p className="text-xs text-warning">
              {isReady
                ? t('pipelines.testRun.stillToAnswer', { inputs: unanswered.map(({ name }) => name).join(', ') })
                : t('pipelines.testRun.chooseCardFirst')}
            </p>
          )}
          <p className="text-xs text-muted">
            {!isLive && `${t('pipelines.testRun.modeDryTooltip')} `}
            {t('pipelines.testRun.editorGraphHint')}
          </p>
        </div>
      }
    >
      <div className="grid content-start">
        <Fold startsOpen title={t('pipelines.testRun.sampleTab')}>
          <SampleChoice
            chosen={source?.type === 'sample' ? source.name : null}
            onChoose={(name) => setSource({ type: 'sample', name })}
          />
        </Fold>
        <Fold title={t('pipelines.testRun.cardTab')}>
          <CardChoice
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            chosen={card}
            onChoose={(next) => {
              // CardChoice reports null on each change of project, even if no card was chosen.
              // Without the test for card, looking through the projects would drop a sample that
              // the user had picked before.
              if (next) setSource({ type: 'card', card: next })
              else if (card) setSource(null)
            }}
          />
        </Fold>
        <Fold startsOpen={hasOwnCard} title={t('pipelines.testRun.customTab')}>
          <CustomCard
            fields={{ title, description, ...choices }}
            onChange={(change) => {
              // Any edit, even of status or priority alone, makes the own card the source in place
              // of a sample or a picked card.
              setSource(OWN_CARD)
              // Compared with undefined so that an empty string gets through. A truth test would
              // make it impossible to clear the field.
              if (change.title !== undefined) setTitle(change.title)
              if (change.description !== undefined) setDescription(change.description)
              setChoices(({ status, priority }) => ({
                status: change.status ?? status,
                priority: change.priority ?? priority,
              }))
            }}
          />
        </Fold>
        {inputs.length > 0 && (
          <section className="border-t border-line pt-3">
            <h3 className="font-semibold">{t('pipelines.testRun.rolesTitle')}</h3>
            <p className="mb-4 text-xs text-muted">{t('pipelines.testRun.rolesHelp')}</p>
            <div className="grid gap-5">
              {inputs.map((input, at) => (
                <WorkflowInputRow
                  key={`${input.id} ${input.type}`}
                  countsAtOnce
                  input={input}
                  value={answers[at]}
                  preview={choice}
                  issue={undefined}
                  isReadOnly={false}
                  onChange={(value) => setGiven((old) => new Map(old).set(input.id, value))}
                />
              ))}
            </div>
          </section>
        )}
      </div>
    </SlidePanel>
  )
}
