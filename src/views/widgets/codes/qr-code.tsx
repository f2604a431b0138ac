import { type Palette, useTheme } from '@mui/material'
import { QRCodeSVG } from 'qrcode.react'
import { makeStyles } from 'tss-react/mui'
import { useAllWords } from '../text/all-words.ts'

interface QrCodeProps {
  value: string
  /** In pixels, without the white around it. */
  size: number
  className?: string | undefined
}

/** Cameras and scanners read dark on white, whatever the theme. */
export const inkOf = ({ mode, primary }: Palette) => (mode === 'light' ? primary.dark : primary.contrastText)

/** A code for another phone's camera. */
export function QrCode({ value, size, className }: QrCodeProps) {
  const { classes, cx } = useStyles()
  const { palette } = useTheme()
  return (
    <div className={cx(classes.paper, className)}>
      <QRCodeSVG
        value={value}
        title={useAllWords().qrCode}
        size={size}
        bgColor="transparent"
        fgColor={inkOf(palette)}
      />
    </div>
  )
}

const useStyles = makeStyles()(({ palette }) => ({
  paper: { padding: 15, borderRadius: 3, background: palette.common.white, lineHeight: 0 },
}))
