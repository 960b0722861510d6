import { ChevronDown } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { DocTypeBadge } from '../../../ui/document-parts/DocTypes.tsx'
import { CREATABLE_DOC_TYPES, docTypeLook } from '../../../ui/document-parts/types.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { isTypeFixed } from './types.ts'

interface Props {
  docType: string
  canEdit: boolean
  onChange(docType: string): void
}

/** What kind of document it is, and the menu that changes it. */
export function TypeButton({ docType, canEdit, onChange }: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  if (!canEdit || isTypeFixed(docType)) return <DocTypeBadge docType={docType} />
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        aria-label={t('docView.changeTypeMenuAria', { type: t(docTypeLook(docType).label) })}
        className="-ml-1 flex shrink-0 items-center gap-1 rounded-md p-1 text-muted transition hover:bg-hover hover:text-ink"
        onClick={() => setOpen(!isOpen)}
      >
        <DocTypeBadge docType={docType} />
        <ChevronDown size={14} aria-hidden />
      </button>
      {isOpen && (
        <AnchoredMenu label={t('docView.typeMenu')} anchorRef={button} className="w-52" onClose={() => setOpen(false)}>
          {CREATABLE_DOC_TYPES.map(([type]) => {
            const { label, hue, Icon } = docTypeLook(type)
            return (
              <AnchoredMenuItem
                key={type}
                label={t(label)}
                icon={<Icon size={14} aria-hidden style={hueStyle(hue)} className="text-(--hue)" />}
                chosen={type === docType}
                onPick={() => {
                  setOpen(false)
                  if (type !== docType) onChange(type)
                }}
              />
            )
          })}
        </AnchoredMenu>
      )}
    </>
  )
}
