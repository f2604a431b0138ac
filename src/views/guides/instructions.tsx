/*
 * Lists the steps of a guide as a numbered page, with a way back where one is given. The steps
 * pass through inOrder first, and the numbers come from the list element itself, so they follow
 * the resulting places and not anything stored in a step. The back button is the one control here,
 * and it ends the view through done without a value.
 */
import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { InstructionStep, InstructionsView } from '#contracts/guides'
import { inOrder } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { pageMargin } from '../widgets/layout/page-width.ts'

/** Numbered steps in place of the page. */
export function Instructions({ strings, instructionsSteps, back, done }: ViewProps<InstructionsView>) {
  const { classes } = useStyles()
  // Without back the header is empty and the page offers no way to leave by itself.
  return (
    <Page
      title={strings.title}
      width="wide"
      classes={{ root: classes.container, content: classes.wrapper, title: classes.bold }}
      header={
        back && (
          <header className={classes.back}>
            <Button
              className={classes.backButton}
              color="inherit"
              startIcon={<Icon icon={back.icon} materialProps={{ color: 'action' }} />}
              onClick={() => done(undefined)}
            >
              {back.strings.caption}
            </Button>
          </header>
        )
      }
    >
      <ol className={classes.steps}>
        {inOrder(instructionsSteps).map((step, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
          <Step key={index} {...step} />
        ))}
      </ol>
    </Page>
  )
}

/**
 * Belongs inside the ordered list, which gives it its number. A step without an image is text
 * alone.
 */
function Step({ title, description, image }: InstructionStep) {
  const { classes } = useStyles()
  return (
    <li className={classes.order}>
      <div className={classes.step}>
        <div className={classes.text}>
          <Typography component="h3" variant="h4">
            {title}
          </Typography>
          <Typography variant="body2">{description}</Typography>
        </div>
        {image && <Icon icon={image} classesIcon={classes.image} />}
      </div>
    </li>
  )
}

/**
 * A list number takes its font from the list item, so order carries the size and weight of the h4
 * titles and the number matches them. Text and image stand side by side while they fit: with a gap
 * of 16px and an image of 366px the text's 240px make 622px, and in anything narrower the image
 * wraps below. The 'img&' rule draws a border only where the class sits on an img element, while
 * fontSize sets the size of an icon from a font.
 */
const useStyles = makeStyles({ name: 'Instructions' })(({ palette, spacing, typography }) => ({
  container: {},
  back: { padding: `8px ${pageMargin('wide')} 0` },
  /** Its icon stands above the title's first letter. */
  backButton: { marginInlineStart: -16 },
  wrapper: {},
  bold: { fontWeight: typography.fontWeightBold },
  steps: { display: 'grid', gap: spacing(3), margin: spacing(3, 0), paddingInlineStart: spacing(4) },
  /** The number hangs beside the step. */
  order: { fontSize: typography.h4.fontSize, fontWeight: typography.h4.fontWeight },
  step: { display: 'flex', flexWrap: 'wrap', gap: spacing(2) },
  text: { flex: '1 1 240px', display: 'grid', gap: spacing(0.5), alignContent: 'start' },
  image: {
    flex: '0 1 auto',
    maxWidth: 'min(100%, 366px)',
    fontSize: 64,
    color: palette.primary.main,
    'img&': { border: `1px solid ${palette.divider}`, borderRadius: 4 },
  },
}))
