/** Agents are accounts too, under addresses that no mail reaches. */
export const AGENT_EMAIL_DOMAIN = 'agents.quillon.local'
