const texts = {
  'createOrg.namePlaceholder': 'Acme',
  'createOrg.slugHint': 'Part of every address of the organization.',
  'createOrg.slugPlaceholder': 'acme',
  'createOrg.title': 'New organization',
  'createOrg.verifyEmailFirst': 'Confirm {{email}} first: we sent you an e-mail with a link.',
  'createWorkspace.assistedDescription': 'A few questions, then a workspace that fits your answers.',
  'createWorkspace.assistedTitle': 'Guided set-up',
  'createWorkspace.blankDescription': 'No projects and no agents yet.',
  'createWorkspace.blankTitle': 'Empty workspace',
  'createWorkspace.importDescription': 'Like “{{name}}”, without its projects.',
  'createWorkspace.importTitle': 'Same set-up as here',
  'createWorkspace.namePlaceholder': 'Design studio',
  'createWorkspace.setupLegend': 'How do you want to start?',
  'createWorkspace.slugHint': 'Part of every address of the workspace.',
  'createWorkspace.slugPlaceholder': 'design-studio',
  'createWorkspace.title': 'New workspace',
  'docDelete.archiveDocs': 'Delete, but keep the documents in the archive',
  'docDelete.deletePermanently': 'Delete everything for good',
  'docDelete.items.both': '{{documents}} and {{folders}}',
  'docDelete.items.documents_one': '1 document',
  'docDelete.items.documents_other': '{{count}} documents',
  'docDelete.items.folders_one': '1 folder',
  'docDelete.items.folders_other': '{{count}} folders',
  'docDelete.message': '<strong>{{context}}</strong> still contains {{items}}.',
  'docDelete.title': 'What should happen to the documents?',
  'settings.resendVerification': 'Resend the e-mail',
  'settings.resending': 'Sending…',
  'settings.verificationSent': 'E-mail sent',
  'switcher.createOrg': 'New organization',
  'switcher.createWorkspace': 'New workspace',
  'switcher.noWorkspace': 'No workspace here yet',
  'switcher.orgFallback': 'Organization',
  'switcher.organizations': 'Organizations',
  'switcher.tooltip': 'Change workspace or organization',
  'switcher.workspaces': 'Workspaces',
  'switcher.wsFallback': 'Workspace',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
