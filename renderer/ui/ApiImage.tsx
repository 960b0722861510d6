import { ImageOff } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useApiImageUrl } from './markdown/api-images.ts'

interface Props extends Omit<ComponentProps<'img'>, 'src' | 'alt'> {
  src: string | null | undefined
  /** Empty for a picture that only decorates. */
  alt: string
}

/** An image of the cloud, which only the page's own fetch may read. Any other address is shown as it is. */
export function ApiImage({ src, alt, className = '', ...rest }: Props) {
  const { url, failed } = useApiImageUrl(src)
  const [broken, setBroken] = useState<string>()
  const isBroken = failed || !src || (url !== undefined && url === broken)
  if (url && !isBroken)
    return <img {...rest} src={url} alt={alt} className={className} onError={() => setBroken(url)} />
  return (
    <span
      {...(alt ? { role: 'img', 'aria-label': alt } : { 'aria-hidden': true })}
      className={`grid place-items-center bg-press text-faint ${isBroken ? '' : 'motion-safe:animate-pulse'} ${className}`}
    >
      {isBroken && <ImageOff size={14} aria-hidden />}
    </span>
  )
}
