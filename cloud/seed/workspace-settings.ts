import { aiConfigOf, aiProfiles, AI_PURPOSES, modelRoleOf } from '../people/ai-config.ts'
import { roles } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { ADAS_LAPTOP } from './desktop-hosts.ts'
import { PLACES, seedId } from './plan.ts'

const ON_ADAS_LAPTOP = {
  sourceType: 'local_desktop',
  id: `local:ollama:qwen2.5-coder:14b:${ADAS_LAPTOP}`,
  provider: 'ollama',
  model: 'qwen2.5-coder:14b',
  targetMode: 'specific_host',
  hostId: ADAS_LAPTOP,
} as const

/** A role of their own, two provider accounts (one with a key that was withdrawn) and a routing. */
const seed: Seed = (cloud) => {
  for (const { language, workspaceId } of PLACES) {
    const isFrench = language === 'fr'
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
    aiConfigOf(cloud, workspaceId).routes = AI_PURPOSES.map((purpose) => {
      const modelRole = modelRoleOf(purpose)
      const server = { sourceType: 'server', id: `server:${modelRole}`, modelRole } as const
      return {
        purpose,
        fallbackMode: 'ordered',
        candidates: purpose === 'economic' ? [ON_ADAS_LAPTOP, server] : [server],
      }
    })
  }
}
export default seed
