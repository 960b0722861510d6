import { registerSignOutReset } from '../../core/sign-out.ts'

const pieces = new Map<string, { at: number; value: Promise<unknown> }>()
registerSignOutReset(() => pieces.clear())

/** Reads something once for everybody who asks, and again when it is older than `age`. */
export function readPiece<Value>(name: string, age: number, read: () => Promise<Value>): Promise<Value> {
  const known = pieces.get(name)
  if (known && Date.now() - known.at < age) return known.value as Promise<Value>
  const value = read()
  pieces.set(name, { at: Date.now(), value })
  value.catch(() => pieces.delete(name))
  return value
}

export function forgetPieces(start: string) {
  for (const name of pieces.keys()) if (name.startsWith(start)) pieces.delete(name)
}
