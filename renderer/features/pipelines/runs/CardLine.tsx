import { PRIORITY_DOT_CLASSES } from '../../../ui/cards/priority.ts'

interface Props {
  card: { priority?: string | null; number?: number | null; title: string }
}

/** A card in a line. A priority that only a newer cloud knows has no colour. */
export const CardLine = ({ card: { priority, number, title } }: Props) => (
  <span className="flex min-w-0 items-center gap-2">
    <span
      aria-hidden
      className={`size-2 shrink-0 rounded-full ${(PRIORITY_DOT_CLASSES as Partial<Record<string, string>>)[priority ?? ''] ?? 'bg-press'}`}
    />
    <span className="shrink-0 text-muted tabular-nums">#{number ?? '?'}</span>
    <span className="truncate">{title}</span>
  </span>
)
