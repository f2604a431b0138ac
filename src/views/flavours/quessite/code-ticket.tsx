/*
 * Draws a short text between two notched edges, with a copy button on a dashed stub unless the
 * caller hides it. The component lays out the text and the stub, and the notches come from a CSS
 * mask alone.
 */
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { CopyButton } from '../../widgets/buttons/copy-button.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'

/**
 * The copy button takes the same string that is displayed. A caller that wants only a part of it
 * copied has to hide this button and bring its own.
 */
interface CodeTicketProps {
  code: string
  /** For the button that copies the code. */
  icon?: IconDescriptor | undefined
  /** Another button copies it. */
  hidesCopy?: boolean
}

/** A code to take elsewhere, drawn as the ticket that it is. */
export function CodeTicket({ code, icon, hidesCopy }: CodeTicketProps) {
  const { classes } = useStyles()
  const { copy } = useOwnWords()
  return (
    <div className={classes.ticket}>
      <span className={classes.code}>{code}</span>
      {!hidesCopy && (
        <span className={classes.stub}>
          <CopyButton text={code} label={copy} icon={icon} />
        </span>
      )}
    </div>
  )
}

const useStyles = makeStyles({ name: 'CodeTicket' })(({ palette, alpha, spacing, typography }) => {
  /** Half of the ticket, with a notch in its outer edge. */
  const half = (side: string) =>
    `radial-gradient(circle 8px at ${side}, transparent 97%, #000) ${side} / 51% 100% no-repeat`
  // Each mask layer covers 51% of the width, so the two overlap in the middle and leave no seam:
  // on a ticket 300px wide, each is 153px and they share 6px. Neither reaches the other's outer
  // edge, as it would fill the notch there. The cut-out has a radius of 8px, and the step from 97%
  // to 100% softens its rim.
  return {
    ticket: {
      display: 'flex',
      alignItems: 'center',
      minHeight: 64,
      borderRadius: 12,
      background: alpha(palette.primary.main, 0.1),
      mask: `${half('left')}, ${half('right')}`,
    },
    code: {
      flex: 1,
      minWidth: 0,
      padding: spacing(1, 1, 1, 3),
      fontSize: typography.h3.fontSize,
      fontWeight: 700,
      letterSpacing: '0.08em',
      overflowWrap: 'anywhere',
      textAlign: 'start',
    },
    stub: {
      display: 'grid',
      placeItems: 'center',
      alignSelf: 'stretch',
      padding: spacing(0, 2, 0, 1),
      borderInlineStart: `2px dashed ${alpha(palette.primary.main, 0.4)}`,
      color: palette.primary.main,
      '& button': { color: 'inherit' },
    },
  }
})
