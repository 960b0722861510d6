import { useText } from '../../../core/i18n.ts'

const LABELS = {
  text: 'pipelines.variables.typeText',
  number: 'pipelines.variables.typeNumber',
  boolean: 'pipelines.variables.typeBoolean',
  date: 'pipelines.variables.typeDate',
  json: 'pipelines.variables.typeJson',
} as const

/** The text key of a type; one that only a newer cloud knows is written as text. */
export const variableTypeLabel = (type: string = 'text') =>
  Object.hasOwn(LABELS, type) ? LABELS[type as keyof typeof LABELS] : LABELS.text

export function VariableTypeChip({ type }: { type?: string }) {
  const t = useText()
  return (
    <span className="shrink-0 rounded-xs bg-accent/15 px-1.5 text-2xs leading-4 font-medium text-accent-text uppercase">
      {t(variableTypeLabel(type))}
    </span>
  )
}
