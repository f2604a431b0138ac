/*
 * Draws two closing notes of a paper report, the legend of colours and the remarks of the
 * operator. Both take their content entirely from the report's strings, and neither looks at the
 * session itself. Each returns nothing when its strings have nothing to show.
 */
import { makeStyles } from 'tss-react/mui'
import { Markup } from '../../../widgets/text/markup.tsx'
import type { ReportProps } from '../report.ts'

/** What the colours of the report stand for. */
export function ColorSection({ strings: { colorLegendSection } }: ReportProps) {
  const { classes } = useColorStyles()
  // The legend is optional in the configuration. Where it is present, its title is drawn even if
  // the list of colours is empty.
  if (!colorLegendSection) return null
  return (
    <section className={`avoidBreak ${classes.root}`}>
      <Markup component="h5" className={classes.title} html={colorLegendSection.title} />
      {colorLegendSection.colors.map(({ color, caption }) => (
        <span key={caption} className={classes.entry}>
          <span className={classes.swatch} style={{ background: color }} />
          <Markup component="h6" className={classes.title} html={caption} />
        </span>
      ))}
    </section>
  )
}

/** What whoever ran the session has to say. */
export function OperatorNotesSection({ strings: { operatorNotes } }: ReportProps) {
  const { classes } = useNotesStyles()
  // The list itself has to exist, though it may be empty. Without this check an empty section
  // would still take up its margin.
  if (operatorNotes.length === 0) return null
  // Title and body together form the key, so two notes may share a title as long as their bodies
  // differ.
  return (
    <section className={`avoidBreak ${classes.root}`}>
      {operatorNotes.map(({ title, body }) => (
        <div key={`${title}${body}`}>
          <Markup component="h5" className={classes.title} html={title} />
          <Markup component="h6" className={classes.body} html={body} />
        </div>
      ))}
    </section>
  )
}

/**
 * The swatch gets just its size here; its colour differs per entry and is set inline.
 */
const useColorStyles = makeStyles({ name: 'ColorSection' })(({ spacing }) => ({
  root: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: spacing(1, 4) },
  title: { display: 'inline', margin: 0, fontSize: 20, fontWeight: 700 },
  entry: { display: 'inline-flex', alignItems: 'center', gap: spacing(1) },
  swatch: { width: 20, height: 20 },
}))

const useNotesStyles = makeStyles({ name: 'OperatorNotesSection' })(({ spacing }) => ({
  root: { margin: spacing(4, 0) },
  title: { margin: 0, fontSize: 20, fontWeight: 700 },
  body: { margin: spacing(0, 0, 2), fontSize: 18, fontWeight: 400 },
}))
