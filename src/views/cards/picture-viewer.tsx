import { Button } from '@mui/material'
import { useEffect, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TablePicture } from '#contracts/cards'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'

interface PictureViewerProps {
  pictures: TablePicture[]
  index: number
  date?: string | undefined
  imei?: string | undefined
  onMove(index: number): void
  onClose(): void
}

/** One picture of several, with ways to those beside it. */
export function PictureViewer({ pictures, index, date, imei, onMove, onClose }: PictureViewerProps) {
  const { classes } = useStyles()
  useClosedByBack(onClose)
  const ways = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: at either end, the way that was pressed is gone
  useEffect(() => {
    if (document.activeElement === document.body) ways.current?.querySelector('button')?.focus()
  }, [index])
  const [previous, shown, next] = [pictures[index - 1], pictures[index], pictures[index + 1]]
  if (!shown) return null
  return (
    <ViewDialog
      maxWidth="sm"
      title={imei && shown.caption ? `${shown.caption} [${imei}]` : shown.caption}
      description={date}
      onClose={onClose}
      onCloseButton={onClose}
      actions={
        <div ref={ways} className={classes.modalInformation}>
          {previous && (
            <Button
              variant="outlined"
              className={classes.backButton}
              startIcon={<MaterialIcon icon="chevron_left" />}
              onClick={() => onMove(index - 1)}
            >
              {previous.caption}
            </Button>
          )}
          {next && (
            <Button
              variant="outlined"
              className={classes.rightButton}
              endIcon={<MaterialIcon icon="chevron_right" />}
              onClick={() => onMove(index + 1)}
            >
              {next.caption}
            </Button>
          )}
        </div>
      }
    >
      <img className={classes.modal} src={shown.url} alt={shown.caption} />
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'TableView' })(({ spacing }) => ({
  modal: { width: 500, maxWidth: '100%', margin: spacing(2, 'auto', 0), objectFit: 'contain' },
  modalInformation: { display: 'flex', flexWrap: 'wrap', gap: spacing(1) },
  backButton: {},
  rightButton: { marginInlineStart: 'auto' },
}))
