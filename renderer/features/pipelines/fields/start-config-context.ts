import { createContext, use } from 'react'
import { DEFAULT_PIPELINE_DEFINITION } from '../../../api/pipeline-steps.ts'
import type { Steps } from '../model/links.ts'
import { buildVariableCatalog } from '../variables/catalog.ts'

/** What the workflow asks for at its start: every field in which values can be named offers it. */
export const PipelineStartConfigContext = createContext(DEFAULT_PIPELINE_DEFINITION)

export const useVariableCatalog = (steps: Steps) => buildVariableCatalog(steps, use(PipelineStartConfigContext))
