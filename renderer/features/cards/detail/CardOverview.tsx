/*
 * Lays out the main screen of an open card as one scrolling column: notice, intro, an offer to let
 * AI structure the card, properties, larger sections, rows and the switch for the project brief.
 * Card and project come from the detail context. Three fixed lists name the possible parts,
 * isShown thins them out for this card, and CARD_SECTIONS supplies the component for properties
 * and sections, while rows go to CardItemRow. The offer appears when a structure callback is given
 * and the description is empty or blank.
 */
import { createElement } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { CardIntro } from '../intro/CardIntro.tsx'
import { ArchivedNotice } from './ArchivedNotice.tsx'
import { useCardDetail, type CardItem } from '../data/card-context.ts'
import { CardItemRow } from './CardItemRow.tsx'
import { ProjectBriefSwitch } from './ProjectBriefSwitch.tsx'
import { CARD_SECTIONS } from './sections.ts'

/**
 * The order in these three lists is the order on the screen.
 */
const PROPERTIES = ['assignee', 'dates', 'priority', 'labels', 'roadmap'] as const
const SECTIONS = ['checklist', 'customFields'] as const
const ROWS = ['subtasks', 'attachments', 'documents', 'dependencies'] as const

/** Two in a line, unless they need the room. */
const WIDE = new Set<string>(['labels', 'roadmap'])

interface Props {
  /** Has AI work out what the card takes. */
  structure: (() => void) | undefined
  /** Changes when somebody wants to write the description at once. */
  writes: number
}

/** A card as people write it: what it is, whose, until when, and what it takes. */
export function CardOverview({ structure, writes }: Props) {
  const t = useText()
  const { card, project } = useCardDetail()
  // A part without a component in CARD_SECTIONS is dropped first, which is what makes the `!` in
  // the markup below hold. Labels and custom fields also need the project to define at least one.
  // The roadmap needs parentTaskId to be exactly null, so a subtask doesn't show it.
  const isShown = (part: CardItem | 'roadmap') => {
    if (!CARD_SECTIONS[part]) return false
    if (part === 'labels') return project.labels.length > 0
    if (part === 'customFields') return project.customFields.length > 0
    return part !== 'roadmap' || card.parentTaskId === null
  }
  // Filtered ahead of the markup, so that an empty result leaves out the whole grid or the
  // bordered list and not just its children.
  const properties = PROPERTIES.filter(isShown)
  const rows = ROWS.filter(isShown)
  return (
    <div className="relative h-full overflow-y-auto overscroll-contain">
      <div className="grid gap-5 p-5">
        <ArchivedNotice />
        <CardIntro writes={writes} />
        {structure && !card.description?.trim() && (
          <Callout
            tone="ai"
            action={
              <Button size="sm" variant="secondary" onClick={structure}>
                {t('card.structure.start')}
              </Button>
            }
          >
            <p className="font-medium">{t('cardModal.structureTitle')}</p>
            <p className="text-muted">{t('cardModal.structureCtaDesc')}</p>
          </Callout>
        )}
        {properties.length > 0 && (
          <div className="grid gap-x-3 gap-y-4 sm:grid-cols-2">
            {properties.map((part) => (
              <div key={part} className={`min-w-0 ${WIDE.has(part) ? 'sm:col-span-2' : ''}`}>
                {createElement(CARD_SECTIONS[part]!)}
              </div>
            ))}
          </div>
        )}
        {SECTIONS.filter(isShown).map((part) => (
          <section key={part}>{createElement(CARD_SECTIONS[part]!)}</section>
        ))}
        {rows.length > 0 && (
          <ul className="divide-y divide-line overflow-hidden rounded-lg border border-line">
            {rows.map((item) => (
              <CardItemRow key={item} item={item} />
            ))}
          </ul>
        )}
        <ProjectBriefSwitch />
      </div>
    </div>
  )
}
