const texts = {
  'contextMenu.copyLink': 'Copy link',
  'reference.contextCopied': 'Context copied',
  'reference.conversation': 'Conversation',
  'reference.copyContext': 'Copy context',
  'reference.id': 'Id',
  'reference.kind.agent': 'Agent',
  'reference.kind.card': 'Card',
  'reference.kind.column': 'Column',
  'reference.kind.conversation': 'Conversation',
  'reference.kind.document': 'Document',
  'reference.kind.file': 'File',
  'reference.kind.member': 'Member',
  'reference.kind.message': 'Message',
  'reference.kind.pipeline': 'Workflow',
  'reference.kind.project': 'Project',
  'reference.kind.scope': 'Board',
  'reference.kind.screen': 'Screen',
  'reference.kind.skill': 'Skill',
  'reference.kind.view': 'View',
  'reference.link': 'Link',
  'reference.linkCopied': 'Link copied',
  'reference.menu': 'Share this',
  'reference.organization': 'Organization',
  'reference.project': 'Project',
  'reference.route': 'Route',
  'reference.scope': 'Board',
  'reference.screen.activity': 'AI activity',
  'reference.screen.admin': 'Administration',
  'reference.screen.delegation': 'Delegation',
  'reference.screen.settings': 'Settings',
  'reference.summary': 'Summary',
  'reference.target': 'What',
  'reference.view': 'View',
  'reference.workspace': 'Workspace',
  'toolbar.moreActions': 'More actions',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
