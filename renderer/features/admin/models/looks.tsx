import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import type { Translate } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { AI_MODEL_KIND_FILTERS, STATUS_FILTERS } from './catalog.ts'

// In the look of `HueBadge`, but with classes alone: a fast wheel styles hundreds of them a second, and the browser
// reckons elements with the same classes once.
const EMERALD = 'border-emerald/30 bg-emerald/15 text-emerald'
const AMBER = 'border-amber/30 bg-amber/15 text-amber'
/** What a model makes says itself in a colour; a frame has only what was decided. */
const KIND_LOOKS: Record<string, string> = {
  image: 'text-rose',
  video: 'text-pink',
  audio: 'text-cyan',
  realtime: 'text-cyan',
  speech: 'text-cyan',
  transcription: 'text-cyan',
  embedding: 'text-violet',
  search: 'text-violet',
  research: 'text-violet',
  moderation: 'text-amber',
  computer_use: 'text-emerald',
  code: 'text-emerald',
}
const STATUS_LOOKS: Record<string, string> = {
  approved: EMERALD,
  disabled: 'border-slate/30 bg-slate/15 text-slate',
}
const kindClass = (kind: string) => (Object.hasOwn(KIND_LOOKS, kind) ? KIND_LOOKS[kind]! : 'text-blue')
const statusBadgeClass = (status: string) => (Object.hasOwn(STATUS_LOOKS, status) ? STATUS_LOOKS[status]! : AMBER)

/** The words for each kind and status, translated once for a whole list. */
export const modelWords = (t: Translate) => ({
  kinds: new Map<string, string>(AI_MODEL_KIND_FILTERS.map((kind) => [kind, t(`admin.aiModels.kind.${kind}`)])),
  statuses: new Map<string, string>(
    STATUS_FILTERS.flatMap((status) => (status === 'all' ? [] : [[status, t(`admin.aiModels.is.${status}`)]])),
  ),
})
export type ModelWords = ReturnType<typeof modelWords>

const BADGE = 'ml-2 rounded-sm border px-2 py-0.5 text-2xs font-medium'

/** What a model makes, and whether it is offered. A word that a newer cloud has shows as it is. */
export const ModelBadges = ({ model, words }: { model: AiModelCatalogEntry; words: ModelWords }) => (
  <>
    <span className={`ml-2 text-2xs font-medium ${kindClass(model.kind)}`}>
      {words.kinds.get(model.kind) ?? model.kind}
    </span>
    <span className={`${BADGE} ${statusBadgeClass(model.status)}`}>
      {words.statuses.get(model.status) ?? model.status}
    </span>
  </>
)

const MOMENT = { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const

/** When the catalog or a model was last seen. */
export const formatSeen = (time: string | null, t: Translate) =>
  time ? formatDateTime(time, MOMENT) : t('admin.aiModels.never')
