import type { ComponentType } from 'react'
import { AssigneeSection } from '../sections/AssigneeSection.tsx'
import { ChecklistSection } from '../sections/ChecklistSection.tsx'
import { CustomFieldsSection } from '../sections/CustomFieldsSection.tsx'
import { DatesSection } from '../sections/DatesSection.tsx'
import { DocumentsSection } from '../sections/DocumentsSection.tsx'
import { FilesSection } from '../sections/FilesSection.tsx'
import { LabelsSection } from '../sections/LabelsSection.tsx'
import { PrioritySection } from '../sections/PrioritySection.tsx'
import { RelationsSection } from '../sections/RelationsSection.tsx'
import { RoadmapSection } from '../sections/RoadmapSection.tsx'
import { SubtasksSection } from '../sections/SubtasksSection.tsx'
import type { CardItem } from './card-context.ts'

/**
 * What shows and changes each part of a card: in the card's own panel below its description, or alone in a panel. They
 * read the card with `useCardDetail`. A part without an entry is not shown. `roadmap` is never alone.
 */
export const CARD_SECTIONS: Partial<Record<CardItem | 'roadmap', ComponentType>> = {
  assignee: AssigneeSection,
  attachments: FilesSection,
  checklist: ChecklistSection,
  customFields: CustomFieldsSection,
  dates: DatesSection,
  dependencies: RelationsSection,
  documents: DocumentsSection,
  labels: LabelsSection,
  priority: PrioritySection,
  roadmap: RoadmapSection,
  subtasks: SubtasksSection,
}
