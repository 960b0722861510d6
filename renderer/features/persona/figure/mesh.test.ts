/*
 * Pins the counts, the share of each arm and the outer radius of the generated mesh, so that a
 * change to its tables shows here.
 */
import { expect, it } from 'vitest'
import { fairyMesh } from './mesh.ts'

it('is a crystal of four like arms, each face of which is drawn once', () => {
  const { verts, faces, edges, edgeFaces, faceChamfer, faceArm, vertArm, R } = fairyMesh()
  const border = edgeFaces.filter(([, second]) => second < 0)
  // The counts agree: 2 * 400 - 140 = 3 * 220, as a border edge has one face.
  expect([verts.length, faces.length, edges.length, border.length]).toEqual([152, 220, 400, 140])
  expect(faceChamfer.filter(Boolean)).toHaveLength(50)
  for (const arm of [0, 1, 2, 3]) {
    expect(faceArm.filter((own) => own === arm)).toHaveLength(55)
    expect(vertArm.filter((own) => own === arm)).toHaveLength(38)
  }
  expect(Math.max(...verts.map((vert) => Math.hypot(...vert)))).toBeCloseTo(R, 2)
})
