import { FramePart } from '../FramePart.tsx'
import { AnnouncementBanner } from '../announcements/AnnouncementBanner.tsx'
import { VoiceDictationHost } from '../dictation/VoiceDictationHost.tsx'
import { CommandPalette } from '../palette/CommandPalette.tsx'
import type { FramePlace } from './frame-place.ts'

/** What floats over either frame, whatever the screen. */
export const FrameOverlays = ({ place }: { place: FramePlace }) => (
  <>
    <FramePart>
      <AnnouncementBanner />
    </FramePart>
    <FramePart>
      <CommandPalette />
    </FramePart>
    {place.wsBase && <VoiceDictationHost orgSlug={place.orgSlug} wsSlug={place.wsSlug} />}
  </>
)
