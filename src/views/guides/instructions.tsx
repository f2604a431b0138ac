import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { InstructionStep, InstructionsView } from '#contracts/guides'
import { inOrder } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'

/** Numbered steps in place of the page. */
export function Instructions({ strings, instructionsSteps, back, done }: ViewProps<InstructionsView>) {
  const { classes } = useStyles()
  return (
    <Page
      classes={{ root: classes.container, content: classes.wrapper }}
      header={
        back && (
          <header className={classes.back}>
            <Button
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
      <Typography component="h1" variant="h1" className={classes.bold} tabIndex={0}>
        {strings.title}
      </Typography>
      <ol className={classes.steps}>
        {inOrder(instructionsSteps).map((step, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the steps have no names, and stay as they are
          <Step key={index} {...step} />
        ))}
      </ol>
    </Page>
  )
}

function Step({ title, description, image }: InstructionStep) {
  const { classes } = useStyles()
  return (
    <li className={classes.order}>
      <div className={classes.step}>
        <div className={classes.text}>
          <Typography component="h2" variant="h4">
            {title}
          </Typography>
          <Typography variant="body2">{description}</Typography>
        </div>
        {image && <Icon icon={image} classesIcon={classes.image} />}
      </div>
    </li>
  )
}

const useStyles = makeStyles({ name: 'Instructions' })(({ palette, spacing, typography }) => ({
  container: {},
  back: { padding: '8px max(4px, 50% - 446px) 0' },
  wrapper: { paddingInline: 'max(20px, 50% - 430px)' },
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
