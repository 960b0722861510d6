/*
 * Shows the steps of a card with how many are done, and a way to add one for those who may edit.
 * The same block of steps goes into one of two frames: with a progress bar when the checklist is
 * the item being shown, otherwise under a heading that collapses it.
 */
import { ListChecks } from 'lucide-react'
import { Activity, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { ChecklistRow } from './ChecklistRow.tsx'
import { NewStep } from './NewStep.tsx'

/** The steps inside a card: short enough to need no card of their own. */
export function ChecklistSection() {
  const t = useText()
  const { checklist, can, item } = useCardDetail()
  const [isCollapsed, setCollapsed] = useState(false)
  const { items } = checklist
  // Counted from the items on each render, so it follows every change of a step. With 2 of 5 done,
  // the heading reads "2/5".
  const done = items.filter((step) => step.done).length
  const steps = (
    <>
      {items.length > 0 && (
        <ul className="grid">
          {items.map((step) => (
            <ChecklistRow key={step.id} step={step} />
          ))}
        </ul>
      )}
      {can.edit && <NewStep />}
      {!can.edit && items.length === 0 && <p className="text-faint">{t('common.noItems')}</p>}
    </>
  )
  // The panel around it says what it is.
  if (item === 'checklist')
    return (
      <div className="grid gap-2">
        {items.length > 0 && <ProgressBar done={done} total={items.length} />}
        {steps}
      </div>
    )
  // Activity hides the steps instead of removing them, so the rows keep their state while
  // collapsed.
  return (
    <>
      <SectionHeading
        hasLine
        level={3}
        icon={<ListChecks aria-hidden />}
        title={t('taskCard.checklist')}
        {...(items.length > 0 && { count: `${done}/${items.length}` })}
        isCollapsed={isCollapsed}
        onToggle={() => setCollapsed(!isCollapsed)}
      />
      <Activity mode={isCollapsed ? 'hidden' : 'visible'}>{steps}</Activity>
    </>
  )
}
