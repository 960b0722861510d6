/*
 * Shows one working SortableList of three rows. The component state holds ids in their present
 * order; the list reports a new order through setOrder, and the next render turns those ids back
 * into items, so the state is the single source of the order.
 */
import { useState } from 'react'
import { SortableList } from '../../../ui/sortable/SortableList.tsx'
import { useSay } from '../say.ts'
import { Specimen } from '../Specimen.tsx'

export const order = 0.6
export const title = ['Lists that people sort', 'Listes que l’on trie'] as const

export default function Sorted() {
  const say = useSay()
  // Inside the component this name hides the exported number.
  const [order, setOrder] = useState(['brief', 'questions', 'roadmap'])
  // Looked up by id at render, so an id added to the state needs an entry here.
  const names: Record<string, string> = {
    brief: say('Brief', 'Besoin'),
    questions: say('Questions', 'Questions'),
    roadmap: say('Roadmap', 'Feuille de route'),
  }
  return (
    <Specimen
      name="SortableList"
      from="sortable/SortableList.tsx"
      keys={say(
        'Space takes a row, arrows move it, Escape puts it back.',
        'Espace saisit une ligne, les flèches la déplacent, Échap la remet.',
      )}
    >
      <SortableList
        className="divide-y divide-line rounded-lg border border-line"
        items={order.map((id) => ({ id }))}
        getLabel={({ id }) => names[id]!}
        onReorder={setOrder}
        renderRow={({ id }, { grip }) => (
          <div className="flex h-10 items-center gap-2 px-2">
            {grip}
            {names[id]}
          </div>
        )}
      />
    </Specimen>
  )
}
