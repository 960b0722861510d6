import { useId, useRef, useState, type ReactNode } from 'react'
import type { SelectOption } from '../../../../ui/select/options.ts'
import { SelectDropdown } from '../../../../ui/select/SelectDropdown.tsx'
import { CELL_BUTTON } from './cell-button.ts'

interface Props {
  /** What is chosen here, and its present value in words. */
  name: string
  text: string
  value: string
  /** Worked out only for the open list. */
  optionsOf(): SelectOption[]
  onChoose(value: string): void
  children: ReactNode
}

const MANY = 8

/** A cell of the table in which a click offers the other values. */
export function ChoiceCell({ name, text, value, optionsOf, onChoose, children }: Props) {
  const listId = useId()
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const options = isOpen ? optionsOf() : []
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-label={`${name}: ${text}`}
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        className={CELL_BUTTON}
        onClick={() => setOpen(!isOpen)}
      >
        {children}
      </button>
      {isOpen && (
        <SelectDropdown
          trigger={trigger}
          listId={listId}
          name={name}
          value={value}
          options={options}
          closing={false}
          searchable={options.length > MANY}
          dropdownMinWidth={200}
          onClose={() => setOpen(false)}
          onChoose={(next) => {
            setOpen(false)
            onChoose(next)
          }}
        />
      )}
    </>
  )
}
