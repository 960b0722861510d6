/*
 * Sets up each workspace with a reviewer role, two AI profiles, one active and one not, and a
 * route for every AI purpose. Most routes lead straight to the server; the economic one tries a
 * model on a laptop first. That candidate is built from the host's stored row, so hosts must be
 * there before this runs.
 */
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { aiConfigOf, aiProfiles, AI_PURPOSES, modelRoleOf } from '../people/ai-config.ts'
import type { Cloud } from '../server/cloud.ts'
import { roles } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { ADAS_LAPTOP } from './desktop-hosts.ts'
import { PLACES, seedId } from './plan.ts'

/** A source that is bound to one computer. */
function onAdasLaptop(cloud: Cloud, workspaceId: string) {
  // The lookup matches both workspace and computer, as the same laptop can have a row in each
  // workspace. The row's own id, not desktopHostId, goes into the result.
  const host = runnerHosts(cloud).find((row) => row.workspaceId === workspaceId && row.desktopHostId === ADAS_LAPTOP)!
  const [provider, model] = ['ollama', 'qwen2.5-coder:14b'] as const
  // The model's name contains a colon itself, so splitting this id at colons does not give back
  // its four parts.
  const id = `local:${provider}:${model}:${host.id}`
  return { sourceType: 'local_desktop', id, provider, model, targetMode: 'specific_host', hostId: host.id } as const
}

export const needs = ['desktop-hosts']

/** A role of their own, two provider accounts (one with a key that was withdrawn) and a routing. */
const seed: Seed = (cloud) => {
  for (const { language, workspaceId } of PLACES) {
    const isFrench = language === 'fr'
    // Numbers 1 to 3 become 101 to 103 in French, which keeps the two languages' ids apart.
    const id = (number: number) => seedId(16, number + (isFrench ? 100 : 0))
    roles(cloud).add({
      id: id(1),
      workspaceId,
      slug: 'reviewer',
      name: isFrench ? 'Relecteur' : 'Reviewer',
      description: isFrench ? 'Lit tout et valide les documents.' : 'Reads everything and approves documents.',
      isSystem: false,
      permissions: [
        'workspace.read',
        'project.read',
        'task.read',
        'document.read',
        'document.update',
        'comment.create',
      ],
    })
    const common = { workspaceId, imageModel: null, transcriptionModel: null }
    aiProfiles(cloud).add({
      ...common,
      id: id(2),
      name: isFrench ? "Compte de l'équipe" : 'Team account',
      provider: 'anthropic',
      apiKey: 'key-of-the-team-7f2a',
      mainModel: 'claude-sonnet-4-20250514',
      miniModel: 'claude-haiku-4-5-20251001',
      nanoModel: 'claude-haiku-4-5-20251001',
      isActive: true,
    })
    aiProfiles(cloud).add({
      ...common,
      id: id(3),
      name: isFrench ? 'Ancien compte' : 'Old account',
      provider: 'custom',
      apiKey: 'gone',
      baseUrl: 'https://models.acme.test/v1',
      mainModel: 'gpt-4o',
      isActive: false,
    })
    // Replaces the whole list of routes. Candidates are listed in order of preference, so the
    // server stands behind the laptop for 'economic' and alone for the other purposes.
    aiConfigOf(cloud, workspaceId).routes = AI_PURPOSES.map((purpose) => {
      const modelRole = modelRoleOf(purpose)
      const server = { sourceType: 'server', id: `server:${modelRole}`, modelRole } as const
      return {
        purpose,
        fallbackMode: 'ordered',
        candidates: purpose === 'economic' ? [onAdasLaptop(cloud, workspaceId), server] : [server],
      }
    })
  }
}
export default seed
