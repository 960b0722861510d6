import { partsOf, type Definitions } from '../parser.ts'
import { blocksOf } from './blocks.ts'
import { saysSame } from './compare.ts'
import type { Care } from './escape.ts'
import type { EditorNode } from './node.ts'
import { nodesOfPart } from './read-blocks.ts'
import { joinBlocks, writeBlock } from './write-blocks.ts'

const LEVELS: Care[] = [0, 1, 2]

/** A node as markdown, with no more escapes than it takes to be read back as it was. */
export function serializeEditorNode(node: EditorNode, definitions: Definitions = {}): string {
  const blocks = blocksOf(node)
  let text = ''
  for (const care of LEVELS) {
    text = joinBlocks(blocks, (block) => writeBlock(block, care))
    if (saysSame(blocks, partsOf(text, definitions).tokens.flatMap(nodesOfPart).flatMap(blocksOf))) break
  }
  return text
}
