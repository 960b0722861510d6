/*
 * Draws one column as a row with its colour, name, status, progress and card count, and passes
 * every action on to its parent. The name is an input while renaming, a button when the settings
 * can be opened, and plain text otherwise. That button is stretched over the whole row, so the
 * grip and the tools are raised above it to get their own presses. The row holds no state:
 * renaming and busy marks come in through the tools.
 */
import { Pencil, SlidersHorizontal, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { InlineRenameInput } from '../../../shell/tree/InlineRenameInput.tsx'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import type { ColumnFacts } from './column.ts'

interface Props {
  facts: ColumnFacts
  grip: ReactNode
  /**
   * Undefined leaves the name as plain text, and then the row has no area to press.
   */
  onOpen: (() => void) | undefined
  /** For whoever may change the board. */
  tools:
    | {
        /**
         * Blocks renaming and deleting while a change to this column is under way; the settings
         * can still be opened.
         */
        isBusy: boolean
        /**
         * Swaps the name for the input, which also removes the stretched button, so a press
         * elsewhere in the row does not open the settings in the middle of typing.
         */
        isRenaming: boolean
        startRename(): void
        /** Never rejects. */
        rename(name: string): Promise<boolean>
        endRename(): void
        askToDelete(): void
      }
    | undefined
}

/** The tools of a row take the place of its count where somebody points at it, and stand beside it on a touch screen. */
const GIVES_WAY = 'group-focus-within:opacity-0 group-hover:opacity-0 [@media(hover:none)]:opacity-100!'
/**
 * The negative margin is the width of 24 plus the row gap of 2.5, which lays the tools exactly
 * over the count, itself 24 wide. Change these three together. Without hover the margin is dropped
 * and the tools take up room of their own.
 */
const TOOLS =
  'relative z-1 -ml-26.5 flex w-24 shrink-0 justify-end gap-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:ml-0 [@media(hover:none)]:w-auto [@media(hover:none)]:opacity-100'

/** One column. A press anywhere opens its settings. */
export function ColumnRow({ facts: { column, status, color, count }, grip, onOpen, tools }: Props) {
  // The stretched area comes from the after element of the name button, which is placed against
  // the row because the row is the nearest positioned ancestor. Making the wrapper around the name
  // relative would shrink the area to that wrapper.
  const t = useText()
  const { name, wipLimit } = column
  // Full starts at the limit itself: 5 cards of 5 are full, 4 of 5 are not. A limit of null or 0
  // counts as none, as it does for the text of the count below.
  const isFull = Boolean(wipLimit && count >= wipLimit)
  return (
    <div className="group relative flex min-h-11 items-center gap-2.5 px-2.5 transition hover:bg-hover">
      <span className="relative z-1 flex empty:hidden">{grip}</span>
      <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: color }} />
      <div className="min-w-20 flex-1">
        {tools?.isRenaming ? (
          <InlineRenameInput name={name} onCommit={tools.rename} onEnd={tools.endRename} />
        ) : onOpen ? (
          <button
            type="button"
            aria-label={t('overview.openColumnProperties', { name })}
            className="block max-w-full truncate font-medium after:absolute after:inset-0"
            onClick={onOpen}
          >
            {name}
          </button>
        ) : (
          <p className="truncate font-medium">{name}</p>
        )}
      </div>
      <Tag hue={status.color as HueOrColour} className="max-w-30 shrink max-sm:hidden">
        {status.name}
      </Tag>
      <span className="w-12 shrink-0 text-right tabular-nums">{formatPercent(status.progress)}</span>
      <span
        className={`w-24 shrink-0 truncate text-right tabular-nums ${isFull ? 'text-warning' : 'text-muted'} ${tools ? GIVES_WAY : ''}`}
      >
        {wipLimit ? t('column.cardsOfLimit', { count, limit: wipLimit }) : t('column.cards', { count })}
      </span>
      {tools && (
        <>
          <span className={TOOLS}>
            <IconButton
              size="sm"
              icon={<Pencil />}
              label={t('common.rename')}
              about={name}
              disabled={tools.isBusy || tools.isRenaming}
              onClick={tools.startRename}
            />
            <IconButton
              size="sm"
              icon={<Trash2 />}
              label={t('common.delete')}
              about={name}
              disabled={tools.isBusy}
              onClick={tools.askToDelete}
            />
          </span>
          <IconButton
            size="sm"
            className="relative z-1"
            icon={<SlidersHorizontal />}
            label={t('column.settingsOf', { name })}
            tooltip={t('column.settings')}
            disabled={tools.isRenaming}
            onClick={onOpen}
          />
        </>
      )}
    </div>
  )
}
