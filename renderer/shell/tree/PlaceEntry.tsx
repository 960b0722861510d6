/*
 * Draws what stands inside one row of the tree, chosen by the `kind` of its place. It holds no
 * state and handles no presses; the rename field and the menu button come in ready-made from the
 * caller. Names go through `Name`, which cuts them off and shows the whole text beside the row
 * when it does not fit.
 */
import { History, LoaderCircle, Plus, Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Entry } from '../../ui/rows/Entry.tsx'
import { Skeleton } from '../../ui/Skeleton.tsx'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { ScopeIcon, ViewIcon } from '../views/icons.tsx'
import { SECTIONS, type Place } from './places.ts'

/** A name that may be too long for the column, which then shows beside it. */
const Name = ({ isBright = false, children }: { isBright?: boolean; children: string }) => (
  <Tooltip text={children} onlyWhenTruncated position="right" beside=".quillon-row" className="flex">
    <span className={`truncate ${isBright ? 'text-ink' : ''}`}>{children}</span>
  </Tooltip>
)

/**
 * Only a project uses `isGenerating`, `isFavourite`, `nameField` and `menuButton`. `isCurrent`
 * also counts for a link, whose name it brightens. The other kinds ignore all of these.
 */
interface Props {
  place: Place
  isCurrent: boolean
  isGenerating: boolean
  isFavourite: boolean
  /** Stands in place of the name. */
  nameField: ReactNode
  /** Where nothing can be pointed at without pressing it, the menu's button is always there. */
  menuButton: ReactNode
}

export function PlaceEntry({ place, isCurrent, isGenerating, isFavourite, nameField, menuButton }: Props) {
  const t = useText()
  switch (place.kind) {
    // A spinner stands in for the coloured dot while something is generated. With a `nameField`
    // the whole right side goes too, star and menu button included, so the field has the room. The
    // side is also left out when there is neither a star nor a button, which saves an empty
    // wrapper. An empty name falls through `||` to the text for untitled ones.
    case 'project':
      return (
        <Entry
          icon={
            isGenerating ? (
              <LoaderCircle size={12} aria-hidden className="-mx-0.5 animate-spin text-ai" />
            ) : (
              <span className={`size-2 rounded-xs ${place.dot} ${isCurrent ? '' : 'opacity-70'}`} />
            )
          }
          title={nameField || <Name>{place.project.name || t('common.untitled')}</Name>}
          time={
            !nameField &&
            (isFavourite || menuButton) && (
              <span className="flex items-center">
                {menuButton}
                {isFavourite && <Star size={14} aria-hidden className="mx-0.5 fill-amber text-amber" />}
              </span>
            )
          }
        />
      )
    case 'board':
      return (
        <Entry
          icon={<ScopeIcon type={place.scope.type} size={14} aria-hidden />}
          title={<Name>{place.scope.name || t('common.untitled')}</Name>}
        />
      )
    // Favourites get a plain dot. Links of other sections get the icon of their view, with
    // `History` handed over as the `other` one.
    case 'link':
      return (
        <Entry
          icon={
            place.section === 'favourite' ? (
              <span className="size-2 rounded-full bg-amber" />
            ) : (
              <ViewIcon type={place.viewType} other={History} size={14} aria-hidden className="-mx-0.75" />
            )
          }
          title={<Name isBright={isCurrent}>{place.label || t('common.untitled')}</Name>}
        />
      )
    // The text comes from the section, so a section with a place of this kind needs a `create` key
    // in `SECTIONS`.
    case 'create':
      return <Entry icon={<Plus size={16} aria-hidden className="-mx-1" />} title={t(SECTIONS[place.section].create)} />
    // The bar says nothing to a screen reader, so the word is there for it alone.
    case 'loading':
      return (
        <>
          <span className="sr-only">{t('common.loading')}</span>
          <Skeleton className="h-3 w-3/5" />
        </>
      )
    // With `retry` the note is announced as an alert and offers another try beside its text.
    // Without it there is neither, and the note is plain text.
    case 'note':
      return (
        <div role={place.retry && 'alert'}>
          <Entry
            title={<Name>{place.text}</Name>}
            detail={place.retry && <span className="text-accent-text">{t('common.retry')}</span>}
          />
        </div>
      )
  }
}
