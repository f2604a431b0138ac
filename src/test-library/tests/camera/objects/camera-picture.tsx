import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { Recognition } from './recognition.tsx'
import type { RecognitionParams } from './recognition-params.ts'

interface CameraPictureProps {
  recognition: Recognition
  params: RecognitionParams
  /** Covers what the camera sees. */
  children?: ReactNode
}

/** What the camera sees, once objects are looked for in it. */
export function CameraPicture({ recognition, params, children }: CameraPictureProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.box} style={{ background: params.cameraBackground, boxShadow: params.cardDropShadow }}>
      <video
        ref={recognition.video}
        muted
        playsInline
        className={classes.video}
        style={{ opacity: recognition.isLooking ? 1 : 0 }}
      />
      {children}
    </div>
  )
}

const useStyles = makeStyles({ name: 'CameraPicture' })({
  box: {
    position: 'relative',
    flex: '0 1 auto',
    width: '100%',
    maxWidth: 400,
    minHeight: 180,
    aspectRatio: '1 / 1.22',
    borderRadius: 16,
    overflow: 'hidden',
  },
  video: {
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    transition: 'opacity 0.3s',
  },
})
