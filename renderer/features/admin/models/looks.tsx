import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'

const KIND_HUES: Record<string, Hue> = {
  image: 'rose',
  video: 'pink',
  audio: 'cyan',
  realtime: 'cyan',
  speech: 'cyan',
  transcription: 'cyan',
  embedding: 'violet',
  search: 'violet',
  research: 'violet',
  moderation: 'amber',
  computer_use: 'emerald',
  code: 'emerald',
}
const STATUS_HUES: Record<string, Hue> = { approved: 'emerald', disabled: 'slate' }

/** What a model makes. A kind that a newer cloud has shows as it is. */
export const KindBadge = ({ kind }: { kind: string }) => (
  <HueBadge hue={Object.hasOwn(KIND_HUES, kind) ? KIND_HUES[kind]! : 'blue'}>
    {textFor(`admin.aiModels.kind.${kind}`, kind)}
  </HueBadge>
)

export const ModelStatusBadge = ({ status }: Pick<AiModelCatalogEntry, 'status'>) => (
  <HueBadge hue={Object.hasOwn(STATUS_HUES, status) ? STATUS_HUES[status]! : 'amber'}>
    {textFor(`admin.aiModels.is.${status}`, status)}
  </HueBadge>
)

const MOMENT = { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const

/** When the catalog or a model was last seen. */
export const formatSeen = (time: string | null, t: Translate) =>
  time ? formatDateTime(time, MOMENT) : t('admin.aiModels.never')
