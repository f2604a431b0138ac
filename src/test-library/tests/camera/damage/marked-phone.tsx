import { makeStyles } from 'tss-react/mui'
import { type DeviceCapture, useAddress } from '#views/widgets/device-camera'

interface MarkedPhoneProps {
  capture: DeviceCapture | undefined
  marks: string[]
  alt: string
}

/** The photographed phone, with its damage marked. */
export function MarkedPhone({ capture, marks, alt }: MarkedPhoneProps) {
  const { classes } = useStyles()
  const address = useAddress(capture?.deviceImageBlob)
  return (
    <div className={classes.phone}>
      {address && <img src={address} alt={alt} className={classes.picture} />}
      {marks.map((mark, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the marks of a picture stay in order
        <img key={place} src={mark} alt="" className={classes.marks} />
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'MarkedPhone' })(({ shadows }) => ({
  phone: { position: 'relative', borderRadius: 12, overflow: 'hidden', boxShadow: shadows[3] },
  /** As large as what is said below leaves room for. */
  picture: { display: 'block', maxWidth: '100%', maxHeight: 'max(160px, 100vh - 330px)' },
  marks: { position: 'absolute', inset: 0, width: '100%', height: '100%' },
}))
