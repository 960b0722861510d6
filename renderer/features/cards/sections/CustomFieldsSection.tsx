/*
 * Lists the custom fields of the project with the values that this card has for them. Each row
 * pairs the name with an input for those who may edit, or with the formatted value for the others.
 * It also marks a value taken from the parent, or offers to give up an own value for it. The list
 * stands alone when it is the item being shown, and otherwise under a heading that collapses it.
 */
import { SlidersHorizontal } from 'lucide-react'
import { Activity, useState } from 'react'
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { cardItemBadge, formatCustomFieldValue } from '../logic/items.ts'
import { CustomFieldControl } from './CustomFieldControl.tsx'
import { InheritedMark } from './InheritedMark.tsx'

function FieldRow({ field }: { field: CustomField }) {
  const { card, can, save } = useCardDetail()
  const { id, name, required } = field
  // A missing value and null both become an empty string, so one test finds an empty field. A
  // value of 0 isn't empty and is shown.
  const value = card.customFields[id] ?? ''
  const state = card.inheritanceState
  // A value is the card's own if the custom fields are overridden as a whole or this one is by its
  // id. With only field "a" overridden, "a" can be reset and "b" can't. A card without an
  // inheritance state gets no reset at all.
  const isOwn = state?.overrides.customFields === true || state?.customFieldOverrides[id] === true
  // The wrapper makes no box of its own, so name and value become cells of the grid around all
  // rows and line up across them.
  return (
    <div className="contents">
      <dt className="flex max-w-40 min-w-0 items-center gap-1.5 py-2 text-xs leading-4 text-muted">
        <span className="min-w-0 wrap-anywhere">
          {name}
          {required && ' *'}
        </span>
        <InheritedMark
          name={name}
          isInherited={card.inheritedFields?.customFields?.[id] === true}
          onReset={isOwn && can.edit ? () => save({ inheritanceReset: { customFieldIds: [id] } }) : undefined}
        />
      </dt>
      <dd className="flex min-h-8 min-w-0 items-center wrap-anywhere">
        {can.edit ? (
          <div className="min-w-0 flex-1">
            <CustomFieldControl field={field} />
          </div>
        ) : value === '' ? (
          // As an empty field shows it to those who may fill it.
          <span className="text-faint">—</span>
        ) : (
          formatCustomFieldValue(value)
        )}
      </dd>
    </div>
  )
}

/** The fields that a project adds to its cards. */
export function CustomFieldsSection() {
  const t = useText()
  const detail = useCardDetail()
  const [isCollapsed, setCollapsed] = useState(false)
  const rows = (
    <dl className="grid grid-cols-[minmax(6.5rem,auto)_minmax(0,1fr)] gap-x-3 gap-y-2 pt-1">
      {detail.project.customFields.map((field) => (
        <FieldRow key={field.id} field={field} />
      ))}
    </dl>
  )
  if (detail.item === 'customFields') return rows
  // Collapsing hides the rows but keeps their state, which removing them would lose.
  return (
    <>
      <SectionHeading
        hasLine
        level={3}
        icon={<SlidersHorizontal aria-hidden />}
        title={t('taskCard.customFields')}
        count={cardItemBadge('customFields', detail)}
        isCollapsed={isCollapsed}
        onToggle={() => setCollapsed(!isCollapsed)}
      />
      <Activity mode={isCollapsed ? 'hidden' : 'visible'}>{rows}</Activity>
    </>
  )
}
