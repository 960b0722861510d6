const GITHUB_HOST = 'github.com'
const OWNER_AND_NAME = /^\/?([^/\s]+)\/([^/\s]+?)(?:\.git)?$/i

/** A remote's address may carry a token as its user or password, which nobody else needs to see. */
export const withoutUserInformation = (remoteLine: string) => remoteLine.replace(/:\/\/[^/\s]*@/, '://')

const isGitHub = (host: string) => host.toLowerCase().replace(/^www\./, '') === GITHUB_HOST

function readAddress(address: string): { hostname: string; pathname: string } {
  if (address.includes('://') && URL.canParse(address)) return new URL(address)
  const [, hostname = '', pathname = ''] = /^(?:[^@/:\s]+@)?([^@/:\s]+):(.+)$/.exec(address) ?? []
  return { hostname, pathname }
}

/** The owner/name of a line of the remote listing, in lower case, when it points at GitHub. */
export function normalizeGitHubRemote(remoteLine: string): string | undefined {
  const address = remoteLine
    .replace(/\s+\((?:fetch|push)\)(?:\s+\[[^\]]*\])?\s*$/i, '')
    .replace(/^\S+\s+/, '')
    .trim()
  const { hostname, pathname } = readAddress(address)
  const match = isGitHub(hostname) ? OWNER_AND_NAME.exec(pathname) : null
  return match ? `${match[1]}/${match[2]}`.toLowerCase() : undefined
}

/** The only addresses that the page may name for a new repository. */
export function assertGitHubRemoteUrl(text: string): string {
  const url = URL.canParse(text) ? new URL(text) : undefined
  const isAccepted =
    url?.protocol === 'https:' &&
    url.host === GITHUB_HOST &&
    !url.username &&
    !url.password &&
    !url.search &&
    !url.hash &&
    /^\/[\w.-]+\/[\w.-]+$/.test(url.pathname)
  if (!isAccepted) throw new Error('Only credential-free HTTPS GitHub remotes are supported.')
  return url.href
}

/** The same repository for people whose GitHub access rests on an SSH key. */
export const toSshAddress = (httpsAddress: string) =>
  `git@${GITHUB_HOST}:${new URL(httpsAddress).pathname.replace(/^\/+/, '').replace(/\.git$/i, '')}.git`
