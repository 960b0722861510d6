const texts = {
  'team.teams.addMember': 'Add',
  'team.teams.addMemory': 'Add',
  'team.teams.allMembersAdded': 'Everybody of the workspace is in this team.',
  'team.teams.color': 'Colour',
  'team.teams.colors.amber': 'Amber',
  'team.teams.colors.blue': 'Blue',
  'team.teams.colors.cyan': 'Cyan',
  'team.teams.colors.green': 'Green',
  'team.teams.colors.indigo': 'Indigo',
  'team.teams.colors.pink': 'Pink',
  'team.teams.colors.red': 'Red',
  'team.teams.colors.violet': 'Violet',
  'team.teams.create': 'New team',
  'team.teams.delete': 'Delete the team',
  'team.teams.deleteConfirm': '“{{name}}” and its memory are deleted. Its members stay in the workspace.',
  'team.teams.deleteMemory': 'Forget {{key}}',
  'team.teams.description': 'Description',
  'team.teams.descriptionPlaceholder': 'What this team looks after',
  'team.teams.edit': 'Open the team',
  'team.teams.members': 'Members',
  'team.teams.memoryKeyPlaceholder': 'Subject, such as release-day',
  'team.teams.memoryValuePlaceholder': 'What the team should remember',
  'team.teams.name': 'Name',
  'team.teams.namePlaceholder': 'Design',
  'team.teams.noMembers': 'Nobody in this team yet',
  'team.teams.noMemory': 'Nothing remembered yet',
  'team.teams.open': 'Open the team {{name}}',
  'team.teams.removeMember': 'Take {{name}} out of the team',
  'team.teams.replaceMemory': 'Replace it',
  'team.teams.replaceMemoryMessage': '“{{key}}” says: {{value}}',
  'team.teams.replaceMemoryTitle': 'The team already remembers something here',
  'team.teams.selectMember': 'Choose who joins',
  'team.teams.sharedMemory': 'Shared memory',
  'team.teams.submit': 'Create the team',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
