import {
  BookMarked,
  FileCheck2,
  FileText,
  LayoutTemplate,
  Scale,
  StickyNote,
  Table2,
  Target,
  UsersRound,
  type LucideIcon,
} from 'lucide-react'
import type { TextKey } from '../../core/texts.ts'
import type { Hue } from '../format/hues.ts'

interface DocTypeLook {
  label: TextKey
  hue: Hue
  Icon: LucideIcon
}

export const DOC_TYPE_DISPLAY = {
  document: { label: 'docType.document', hue: 'blue', Icon: FileText },
  spreadsheet: { label: 'docType.spreadsheet', hue: 'slate', Icon: Table2 },
  spec: { label: 'docType.spec', hue: 'emerald', Icon: FileCheck2 },
  brief: { label: 'docType.brief', hue: 'violet', Icon: Target },
  adr: { label: 'docType.adr', hue: 'amber', Icon: Scale },
  note: { label: 'docType.note', hue: 'cyan', Icon: StickyNote },
  meeting: { label: 'docType.meeting', hue: 'teal', Icon: UsersRound },
  reference: { label: 'docType.reference', hue: 'rose', Icon: BookMarked },
  template: { label: 'docType.template', hue: 'indigo', Icon: LayoutTemplate },
} satisfies Record<string, DocTypeLook>

/** Of an unknown type, it is a document. */
export const docTypeLook = (docType: string): DocTypeLook =>
  (DOC_TYPE_DISPLAY as Partial<Record<string, DocTypeLook>>)[docType] ?? DOC_TYPE_DISPLAY.document

/** What can be begun from a menu, in its order, each with what it is for. */
export const CREATABLE_DOC_TYPES = [
  ['document', 'docType.documentDesc'],
  ['spec', 'docType.specDesc'],
  ['brief', 'docType.briefDesc'],
  ['adr', 'docType.adrDesc'],
  ['note', 'docType.noteDesc'],
  ['reference', 'docType.referenceDesc'],
  ['template', 'docType.templateDesc'],
] as const
export type CreatableDocType = (typeof CREATABLE_DOC_TYPES)[number][0]
