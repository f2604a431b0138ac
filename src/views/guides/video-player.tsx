import { createElement, useEffect } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { VideoPlayerView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { marker } from '../widgets/home/back-hijacker.ts'

/** Where the player's element comes from. A build can name another player that keeps to the same element. */
const playerScript: string = import.meta.env.VITE_VIDEO_PLAYER_SCRIPT ?? 'scripts/video-player.js'

/** Shows the web video player for one video. A step back closes the video before the flow takes the view away. */
export function VideoPlayer({ videoUrl }: ViewProps<VideoPlayerView>) {
  const { classes } = useStyles()
  useEffect(loadPlayer, [])
  useEffect(closeOnStepBack, [])
  return <div className={classes.container}>{createElement('kintavo-player', { video: videoUrl })}</div>
}

function loadPlayer(): void {
  if (document.head.querySelector(`script[src="${playerScript}"]`)) return
  const script = document.createElement('script')
  script.src = playerScript
  document.head.append(script)
}

/** A step back changes the hash, and so does the marker that the home screen puts there. */
function closeOnStepBack(): () => void {
  const close = ({ newURL }: HashChangeEvent) => {
    const closeVideo = document.getElementById('closeVideo')
    if (!closeVideo || newURL.endsWith(marker)) return
    closeVideo.click()
    stopListening()
  }
  const stopListening = () => window.removeEventListener('hashchange', close)
  window.addEventListener('hashchange', close)
  return stopListening
}

const useStyles = makeStyles({ name: 'VideoPlayer' })(({ palette, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    padding: spacing(2),
    background: palette.background.default,
    '& .player-cta-background': { backgroundSize: 'contain' },
  },
}))
