import type { ToolCatalogTool } from '../../../api/tool-access.ts'
import type { Translate } from '../../../core/i18n.ts'
import { ORCHESTRATION_TOOL_IDS } from '../../../../shared/tool-access/decisions.ts'

/** The tools with which agents lead others have no words of their own from the cloud. */
export function localizeOrchestrationTool<Tool extends Pick<ToolCatalogTool, 'id' | 'name' | 'description'>>(
  tool: Tool,
  t: Translate,
): Tool {
  const id = ORCHESTRATION_TOOL_IDS.find((known) => known === tool.id)
  if (!id) return tool
  return { ...tool, name: t(`orchestration.tool.${id}.name`), description: t(`orchestration.tool.${id}.description`) }
}
