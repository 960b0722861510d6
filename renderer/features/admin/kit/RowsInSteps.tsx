import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'

interface Props<Row> {
  rows: readonly Row[]
  /** How many show at first; each press shows four times as many more. */
  first: number
  /** Draws one, with its key. */
  children(row: Row): ReactNode
}

/** What belongs to a record in its panel: there may be thousands. */
export function RowsInSteps<Row>({ rows, first, children }: Props<Row>) {
  const t = useText()
  const [shown, setShown] = useState(first)
  return (
    <>
      {rows.slice(0, shown).map(children)}
      {rows.length > shown && (
        <Button variant="ghost" size="sm" className="justify-self-start" onClick={() => setShown(shown + 4 * first)}>
          {t('admin.common.showMore', { count: rows.length - shown })}
        </Button>
      )}
    </>
  )
}
