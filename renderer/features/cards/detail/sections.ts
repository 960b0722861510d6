import type { ComponentType } from 'react'
import { AssigneeRow } from '../sections/AssigneeRow.tsx'
import { ChecklistSection } from '../sections/ChecklistSection.tsx'
import { CustomFieldsSection } from '../sections/CustomFieldsSection.tsx'
import { DatesRow } from '../sections/DatesRow.tsx'
import { CardDocumentsPanel } from '../sections/CardDocumentsPanel.tsx'
import { CardResourcesSection } from '../sections/CardResourcesSection.tsx'
import { LabelsRow } from '../sections/LabelsRow.tsx'
import { PriorityRow } from '../sections/PriorityRow.tsx'
import { CardRelationsEditor } from '../sections/CardRelationsEditor.tsx'
import { CardRoadmapLink } from '../sections/CardRoadmapLink.tsx'
import { SubtaskList } from '../sections/SubtaskList.tsx'
import type { CardItem } from '../data/card-context.ts'

/**
 * What shows and changes each part of a card: in the card's own panel below its description, or alone in a panel. They
 * read the card with `useCardDetail`. A part without an entry is not shown. `roadmap` is never alone.
 */
export const CARD_SECTIONS: Partial<Record<CardItem | 'roadmap', ComponentType>> = {
  assignee: AssigneeRow,
  attachments: CardResourcesSection,
  checklist: ChecklistSection,
  customFields: CustomFieldsSection,
  dates: DatesRow,
  dependencies: CardRelationsEditor,
  documents: CardDocumentsPanel,
  labels: LabelsRow,
  priority: PriorityRow,
  roadmap: CardRoadmapLink,
  subtasks: SubtaskList,
}
