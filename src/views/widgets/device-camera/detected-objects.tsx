import { makeStyles } from 'tss-react/mui'
import { type DetectedObject, sizeOf } from './object-detection.ts'

interface DetectedObjectsProps {
  objects: DetectedObject[]
  video: HTMLVideoElement | null
}

/** For developers: a frame around each object that the model finds, with its name, its score and its part of the picture. */
export function DetectedObjects({ objects, video }: DetectedObjectsProps) {
  const { classes } = useStyles()
  if (!video) return null
  const { width, height } = sizeOf(video)
  const { offsetLeft: left, offsetTop: top, offsetWidth, offsetHeight } = video
  const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
  return (
    <div className={classes.objects} style={{ left, top, width: offsetWidth, height: offsetHeight }}>
      {objects.map(({ bbox: [x, y, across, down], class: name, score }) => (
        <div
          key={`${name} ${x} ${y}`}
          className={classes.object}
          style={{
            left: percent(x, width),
            top: percent(y, height),
            width: percent(across, width),
            height: percent(down, height),
            borderColor: colourOf(name),
          }}
        >
          <span className={classes.label} style={{ background: colourOf(name) }}>
            {`${name} S:${score.toFixed(2)} %:${((across * down * 100) / (width * height)).toFixed(2)}`}
          </span>
        </div>
      ))}
    </div>
  )
}

/** Dark enough for white letters, and the same for each name. */
function colourOf(name: string): string {
  const sum = [...name].reduce((total, letter) => total * 31 + letter.charCodeAt(0), 7)
  return `hsl(${sum % 360} 80% 30%)`
}

const useStyles = makeStyles({ name: 'DetectedObjects' })({
  objects: { position: 'absolute', pointerEvents: 'none' },
  object: { position: 'absolute', boxSizing: 'border-box', border: '4px solid' },
  label: { position: 'absolute', top: 0, left: 0, padding: '0 4px', fontSize: 12, color: '#fff' },
})
