import { AiRoutingEditor } from '../routing/AiRoutingEditor.tsx'
import { useRouting } from '../routing/use-routing.ts'
import { AiAccounts } from './AiAccounts.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
}

/** Which AI serves the workspace. */
export function AiConfigSection({ orgSlug, wsSlug }: Props) {
  const routing = useRouting(orgSlug, wsSlug)
  return (
    <div className="grid gap-5">
      <AiRoutingEditor routing={routing} />
      {/* What an account offers shows in the routes. */}
      <AiAccounts orgSlug={orgSlug} wsSlug={wsSlug} onChanged={routing.reread} />
    </div>
  )
}
