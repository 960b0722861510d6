const texts = {
  'api.tokens.createTokenFailed': 'The token could not be created.',
  'api.tokens.loadTokensFailed': 'The tokens could not be loaded.',
  'api.tokens.revokeTokenFailed': 'The token could not be revoked.',
  'mcpConnections.error.load': 'The connected programs could not be loaded.',
  'mcpConnections.error.revoke': 'The program’s access could not be revoked.',
  'mcpOAuth.error.approve': 'The access could not be granted.',
  'mcpOAuth.error.deny': 'The request could not be denied.',
  'mcpOAuth.error.load': 'The request could not be loaded.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
