import type { Account } from './accounts.ts'

const without = (_name: string, value: unknown): unknown => {
  if (typeof value !== 'object' || value === null || !('cost' in value)) return value
  const { cost: _, ...rest } = value
  return rest
}

/** What calls of a model cost is for those alone who run the platform. */
export const withCostsFor = <Data>({ isSuperAdmin }: Account, data: Data): Data =>
  isSuperAdmin ? data : (JSON.parse(JSON.stringify(data, without)) as Data)
