/*
 * Shows document types: as a coloured tag for one document, and as a menu for choosing what to
 * begin. Both take the label, hue and icon from `docTypeLook`, so a type looks the same in either
 * place. The menu is lined up with its button's right end by handing `placeBelow` a rectangle as
 * wide as the menu: with a right edge at 500 and a menu 288 wide, it starts at 212.
 */
import type { RefObject } from 'react'
import { useText } from '../../core/i18n.ts'
import { hueStyle } from '../format/hues.ts'
import { Tag } from '../layout/Tag.tsx'
import { AnchoredMenu } from '../menu/AnchoredMenu.tsx'
import { placeBelow } from '../menu/placement.ts'
import { CREATABLE_DOC_TYPES, docTypeLook, type CreatableDocType } from './types.ts'

export function DocTypeBadge({ docType }: { docType: string }) {
  const t = useText()
  // `label` is a text key, not words, and has to go through `t`.
  const { label, hue, Icon } = docTypeLook(docType)
  return (
    <Tag hue={hue} icon={<Icon aria-hidden className="size-3 shrink-0" />}>
      {t(label)}
    </Tag>
  )
}

/** Its right edge stands below that of its button. */
const placeAtEnd = (button: DOMRect, menu: HTMLElement) =>
  placeBelow(new DOMRect(button.right - menu.offsetWidth, button.top, menu.offsetWidth, button.height), menu)

interface Props {
  anchorRef: RefObject<HTMLElement | null>
  /**
   * Told of the choice and nothing more; this component does not call `onClose` itself after it.
   */
  onSelect(type: CreatableDocType): void
  onClose(): void
}

/**
 * Shared by the rows that can be chosen and the one that cannot, so that their icons and texts
 * line up.
 */
const ITEM = 'flex w-full items-start gap-2.5 rounded-sm px-2 py-1.5 text-left'

/** Chooses what kind of document to begin. */
export function DocTypeMenu({ anchorRef, onSelect, onClose }: Props) {
  const t = useText()
  // Looked up apart from the list, because its row is drawn by hand at the end: a `div` without a
  // click handler, marked as disabled, which can be read but not chosen.
  const spreadsheet = docTypeLook('spreadsheet')
  return (
    <AnchoredMenu
      label={t('docType.selectorTitle')}
      anchorRef={anchorRef}
      place={placeAtEnd}
      className="w-72"
      onClose={onClose}
    >
      <p className="px-2 py-1.5 text-xs font-semibold text-muted">{t('docType.selectorTitle')}</p>
      {CREATABLE_DOC_TYPES.map(([type, description]) => {
        // The list pairs each type with the text key of its description; the rest of the row comes
        // from its look.
        const { label, hue, Icon } = docTypeLook(type)
        return (
          <button
            key={type}
            type="button"
            role="menuitem"
            tabIndex={-1}
            className={`${ITEM} transition hover:bg-hover focus:bg-press`}
            onClick={() => onSelect(type)}
          >
            <Icon size={16} aria-hidden style={hueStyle(hue)} className="mt-0.5 shrink-0 text-(--hue)" />
            <span className="min-w-0">
              <span className="block leading-5">{t(label)}</span>
              <span className="block text-xs leading-4 text-muted">{t(description)}</span>
            </span>
          </button>
        )
      })}
      <hr className="quillon-menu-line" />
      <div
        role="menuitem"
        tabIndex={-1}
        aria-disabled
        aria-label={`${t(spreadsheet.label)} ${t('docType.spreadsheetComingSoon')}`}
        title={t('docType.spreadsheetHint')}
        className={`${ITEM} text-faint`}
      >
        <spreadsheet.Icon size={16} aria-hidden className="mt-0.5 shrink-0" />
        <span className="min-w-0">
          <span className="block leading-5">{t(spreadsheet.label)}</span>{' '}
          <span className="block text-xs leading-4">{t('docType.spreadsheetComingSoon')}</span>
        </span>
      </div>
    </AnchoredMenu>
  )
}
