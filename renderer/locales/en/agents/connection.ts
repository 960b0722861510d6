const texts = {
  'agent.action.regenToken': 'New token',
  'agent.confirm.regenTokenLabel': 'Issue a new token',
  'agent.confirm.regenTokenMessage':
    'The current token stops working at once: the outside tool has to get the new one.',
  'agent.confirm.regenTokenTitle': 'New token for {{name}}?',
  'agent.error.tokenRegenerateFailed': 'A new token could not be issued.',
  'agent.hint.mcpPaste': 'Paste both into your tool, with the agent’s token in its place.',
  'agent.hint.tokenWarning': 'Copy it now: it is shown only once.',
  'agent.label.activationPrompt': 'First message to the tool',
  'agent.label.mcpConfig': 'MCP connection',
  'agent.mcp.copyConfig': 'Copy the connection',
  'agent.mcp.copyToken': 'Copy the token',
  'agent.mcp.needsActive': 'Reactivate the agent to give it a new token.',
  'agent.mcp.tokenNotShown': 'A token is shown only when it is issued. If you no longer have it, issue a new one.',
  'agent.modal.tokenTitle': 'Token of {{name}}',
  'agent.notification.copied': 'Copied',
  'agent.notification.copyFailed': 'It could not be copied.',
  'agent.notification.tokenRegenerated': 'New token issued',
  'agent.tooltip.copy': 'Copy',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
