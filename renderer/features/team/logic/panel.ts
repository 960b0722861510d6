/** What is open over the team page. Agents are named by their id or by that of their member. */
export type TeamPagePanel =
  | { kind: 'agent' | 'member' | 'team'; id: string }
  | { kind: 'memory' | 'create-agent' | 'create-team' | 'invite-member'; id?: undefined }

const RECORDS = ['agent', 'member', 'team'] as const
const OTHERS = ['memory', 'create-agent', 'create-team', 'invite-member'] as const

/** The panel that an address names; null for one that there isn't. */
export function parseTeamPanel(query: URLSearchParams): TeamPagePanel | null {
  const [named, id] = [query.get('panel'), query.get('id')]
  const record = RECORDS.find((kind) => kind === named)
  if (record) return id ? { kind: record, id } : null
  const kind = OTHERS.find((other) => other === named)
  return kind ? { kind } : null
}

/** Only for those who manage members. */
export const isManagementPanel = ({ kind }: TeamPagePanel) =>
  kind === 'create-agent' || kind === 'create-team' || kind === 'invite-member'
