import { useState } from 'react'

interface Form<Value> {
  write(value: Value): string
  read(text: string): Value
}

/**
 * A text that is stored as something else at each key, such as lines as a list. It stays as it was typed: written anew from
 * what it means, "1." would lose its point and a new line would go before anything stands on it.
 */
export function useAsTyped<Value>(value: Value, onChange: (value: Value) => void, { write, read }: Form<Value>) {
  const [typed, setTyped] = useState<{ text: string; means: Value } | null>(null)
  const isOwn = typed && JSON.stringify(typed.means) === JSON.stringify(value)
  return {
    value: isOwn ? typed.text : write(value),
    onType(text: string) {
      const means = read(text)
      setTyped({ text, means })
      onChange(means)
    },
  }
}
