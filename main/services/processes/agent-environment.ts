const CREDENTIAL =
  /TOKEN|SECRET|PASSWORD|PASSWD|PASSPHRASE|API_?KEY|ACCESS_?KEY|PRIVATE_?KEY|CREDENTIAL|SESSION|COOKIE|DSN/
const CREDENTIAL_WORD = /(?:^|_)(?:AUTH|PASS|PWD|PAT|KEY)(?:_|$)/
const DATABASE_ADDRESS = /(?:DATABASE|REDIS|MONGO|MONGODB|AMQP|POSTGRES|POSTGRESQL|MYSQL)_UR[LI]/
const OWN_PREFIX = /^(?:AWS_|AZURE_|GOOGLE_APPLICATION_CREDENTIALS|QUILLON_|ELECTRON_)/

/** Git needs the SSH agent's address, and the shell its working folder. */
const KEPT = new Set(['SSH_AUTH_SOCK', 'PWD'])

const isSecret = (name: string) =>
  !KEPT.has(name) && [CREDENTIAL, CREDENTIAL_WORD, DATABASE_ADDRESS, OWN_PREFIX].some((rule) => rule.test(name))

/** What an agent's command gets to see of this program's environment: no variable that is named like a secret. */
export const agentCommandEnvironment = (source: NodeJS.ProcessEnv = process.env): NodeJS.ProcessEnv =>
  Object.fromEntries(Object.entries(source).filter(([name]) => !isSecret(name.toUpperCase())))
