/** Whether a workspace is connected to GitHub, and the way there. */
export { useGithubWorkspaceConnection } from './data/github-connection.ts'
