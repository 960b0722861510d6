import type { ToolCatalogTool } from '../../../api/tool-access.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { ORCHESTRATION_TOOL_IDS } from '../../../../shared/tool-access/decisions.ts'

/** The cloud names its tools in English; those with which agents lead others it doesn't describe either. */
export function localizeOrchestrationTool<Tool extends Pick<ToolCatalogTool, 'id' | 'name' | 'description'>>(
  tool: Tool,
  t: Translate,
): Tool {
  const id = ORCHESTRATION_TOOL_IDS.find((known) => known === tool.id)
  if (!id) return { ...tool, name: textFor(`team.create.toolLabels.${tool.id.replaceAll('.', '_')}`, tool.name) }
  return { ...tool, name: t(`orchestration.tool.${id}.name`), description: t(`orchestration.tool.${id}.description`) }
}
