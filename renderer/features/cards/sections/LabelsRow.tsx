/*
 * Draws the project's labels as chips that can be switched on and off by somebody who may edit the
 * card, and otherwise just the card's own labels as plain tags. A press on a chip works out the
 * complete new list of label ids and hands it to save from the card context.
 */
import { useText } from '../../../core/i18n.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { PropertyCell } from './PropertyCell.tsx'

/** Every label of the project, to be put on the card or taken off. */
export function LabelsRow() {
  const t = useText()
  const { card, project, can, save } = useCardDetail()
  const { labelIds } = card
  // Saves the whole list, not a difference: with ['a', 'b'], toggling 'b' saves ['a'] and toggling
  // 'c' saves ['a', 'b', 'c'].
  const toggle = (id: string) =>
    save({ labelIds: labelIds.includes(id) ? labelIds.filter((other) => other !== id) : [...labelIds, id] })
  // Keeps the project's order of labels, and leaves out an id for which the project has no label.
  const own = project.labels.filter(({ id }) => labelIds.includes(id))
  return (
    <PropertyCell label={t('taskCard.labels')} fields={['labels']}>
      <div className="flex flex-wrap gap-1.5">
        {can.edit
          ? project.labels.map(({ id, name, color }) => (
              <FilterChip
                key={id}
                hue={color as HueOrColour}
                isOn={labelIds.includes(id)}
                onChange={() => void toggle(id).catch(() => {})}
              >
                {name || t('common.untitled')}
              </FilterChip>
            ))
          : own.map(({ id, name, color }) => (
              <Tag key={id} hue={color as HueOrColour}>
                {name || t('common.untitled')}
              </Tag>
            ))}
        {!can.edit && own.length === 0 && <span className="text-faint">{t('common.none')}</span>}
      </div>
    </PropertyCell>
  )
}
