const texts = {
  'agent.toolAccess.adaptForAgent': 'Adapt for this agent',
  'agent.toolAccess.agentsLinked_one': '{{count}} agent',
  'agent.toolAccess.agentsLinked_other': '{{count}} agents',
  'agent.toolAccess.backToAgents': 'Back to the agents',
  'agent.toolAccess.createException': 'Make an exception for this agent',
  'agent.toolAccess.createProfileTooltip': 'Make a shared profile from these rules',
  'agent.toolAccess.customPolicy': 'Its own rules',
  'agent.toolAccess.customPolicyHint': 'They hold for this agent alone.',
  'agent.toolAccess.deleteProfile': 'Delete profile',
  'agent.toolAccess.deleteProfileMessage': '“{{name}}” will be gone for everybody. No agent follows it.',
  'agent.toolAccess.deleteProfileTitle': 'Delete this profile?',
  'agent.toolAccess.easyProfileHint': 'Whoever changes the profile changes this agent too.',
  'agent.toolAccess.editProfile': 'Change the shared profile',
  'agent.toolAccess.editingException': 'An exception for this agent.',
  'agent.toolAccess.editingProfile': 'You are changing “{{name}}” for every agent that follows it.',
  'agent.toolAccess.exceptionSimpleHint':
    'Decide about single tools, or turn everything off. Levels stay the profile’s; later changes to its single tools don’t reach this agent.',
  'agent.toolAccess.managerRuleHint': 'Choose the one to change, or make a new one from the rules below.',
  'agent.toolAccess.managerRuleTitle': 'Profile',
  'agent.toolAccess.noProfiles': 'There is no shared profile yet.',
  'agent.toolAccess.profileAgentCountHint_one': '{{count}} agent follows this profile',
  'agent.toolAccess.profileAgentCountHint_other': '{{count}} agents follow this profile',
  'agent.toolAccess.profileDescriptionPlaceholder': 'Which agents is it for?',
  'agent.toolAccess.profileDisplayName': 'Name',
  'agent.toolAccess.profileLinked': 'Follows a shared profile.',
  'agent.toolAccess.profileName': 'Name of a new profile',
  'agent.toolAccess.profileNone': 'Choose a profile',
  'agent.toolAccess.profileReadOnly': 'Only people who manage the members can change it.',
  'agent.toolAccess.profileSharedShort': 'Follows a shared profile.',
  'agent.toolAccess.profileSimpleHint': 'Adapt it here to give this agent a copy of the rules.',
  'agent.toolAccess.profiles': 'Shared profiles',
  'agent.toolAccess.profilesPageHint': 'Rules that several agents share',
  'agent.toolAccess.sharedProfileApplied': 'Follows “{{name}}”.',
  'agent.toolAccess.sharedTargets': 'All agents that follow the profile',
  'agent.toolAccess.simpleRuleHint': 'Follow a shared profile, or keep rules of its own.',
  'agent.toolAccess.simpleRuleTitle': 'Whose rules',
  'agent.toolAccess.simpleRuleTooltip': 'A change of a shared profile reaches every agent that follows it.',
  'agent.toolAccess.target': 'For',
  'agent.toolAccess.useProfileBase': 'Drop the exception',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
