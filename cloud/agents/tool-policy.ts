import { isToolAccessPolicy } from '../../shared/tool-access/parse.ts'
import type { ToolAccessPolicy } from '../../shared/tool-access/records.ts'
import { Refusal } from '../server/api.ts'
import { CATALOG_REVISION } from './tool-catalog.ts'

/** Refuses a policy that can't be read, or that was made from an older list of tools. */
export function assertPolicy(policy: unknown): ToolAccessPolicy {
  if (!isToolAccessPolicy(policy)) throw new Refusal(400, 'TOOL_ACCESS_POLICY_INVALID', 'This policy cannot be read.')
  if (policy.catalogRevision !== CATALOG_REVISION)
    throw new Refusal(409, 'TOOL_ACCESS_CATALOG_REVISION_CONFLICT', 'The tools have changed meanwhile.')
  return policy
}
