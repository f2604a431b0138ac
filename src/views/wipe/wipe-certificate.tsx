/*
 * Draws the certificate on a page and offers the same facts as a PDF. Page and file both take them
 * from `certificateSections`, so they tell the same in the same order. The file is made apart from
 * the drawing, and the button to save it stays disabled until its address is there. The other
 * button ends the view through `done`.
 */
import { Button, Typography, useTheme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { WipeCertificateView } from '#contracts/wipe'
import { forPaper } from '../display/paper-theme.ts'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { useFileAddress } from '../widgets/phone/blobs.ts'
import { useAllWords } from '../widgets/text/all-words.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { plainText } from '../widgets/text/plain-text.ts'
import { certificateSections } from './certificate-facts.ts'
import { certificateFile } from './certificate-file.ts'

/** Certifies that a phone was erased. The certificate can be kept as a file. */
export function WipeCertificate(props: ViewProps<WipeCertificateView>) {
  const { viewables, filename, done } = props
  // In the loops below, `title` and `caption` are those of a section or a fact and hide these two.
  const { title, description, caption, icon, diplomaStamp } = viewables
  const { classes } = useStyles()
  const words = useAllWords()
  // The props hold the view's input itself, so they can be passed on whole, here and for the file.
  const sections = certificateSections(props)
  // Undefined at first, and the button then has no `href`. With an address it becomes a link that
  // saves the file under `filename`.
  const file = useCertificateFile(props)
  // Titles and captions serve as keys, so they must differ among sections and within one. Values
  // are drawn as plain text, and `bdi` keeps a number or a Latin name in order within a page that
  // reads from right to left.
  return (
    <Page
      actions={
        <>
          <Button variant="contained" disabled={!file} {...(file && { href: file, download: filename })}>
            {words.saveFile}
          </Button>
          <Button onClick={() => done(undefined)}>{words.close}</Button>
        </>
      }
    >
      <article className={classes.sheet}>
        <Icon icon={icon.logo} classesIcon={classes.logo} />
        <header className={classes.header}>
          <Icon icon={icon.certificationIcon} classesIcon={classes.stamp} />
          <Typography component="h2" variant="h2">
            <Markup html={title} />
          </Typography>
          <Markup component="div" html={description} />
        </header>
        {sections.map(({ title, facts }) => (
          <section key={title}>
            <Typography component="h3" variant="h3">
              <Markup html={title} />
            </Typography>
            <dl className={classes.facts}>
              {facts.map(({ caption, value }) => (
                <div key={caption} className={classes.fact}>
                  <dt className={classes.caption}>{caption}</dt>
                  <dd className={classes.value}>
                    <bdi>{value}</bdi>
                  </dd>
                </div>
              ))}
            </dl>
          </section>
        ))}
        <footer className={classes.result}>
          <Icon icon={diplomaStamp ?? icon.resultIcon.success} classesIcon={classes.success} />
          <Markup component="div" html={caption.result.success} />
        </footer>
      </article>
    </Page>
  )
}

/** The address of the certificate's file, once it is there. A certificate stays as it was issued. */
function useCertificateFile(input: WipeCertificateView['input']): string | undefined {
  // The file takes its colours from the paper theme, whatever theme the page is shown in.
  const { palette, typography } = forPaper(useTheme())
  const { title, description } = input.viewables
  // A canvas knows nothing of the theme or the page's styles, so colours and font go along as
  // plain strings.
  const look = {
    text: palette.text.primary,
    quiet: palette.text.secondary,
    accent: palette.primary.main,
    font: String(typography.fontFamily),
  }
  // The title and the description may hold markup, and a canvas would draw its tags as letters:
  // "<b>Erased</b>" has to arrive as "Erased". The work is passed as a function, to be started by
  // `useFileAddress`.
  return useFileAddress('certificate', () =>
    certificateFile(plainText(title), plainText(description), certificateSections(input), look),
  )
}

/**
 * Caption and value stand side by side while 110 and 160 pixels and the gap fit in a row, else the
 * value wraps below. Spare room is shared one to two. A long value without spaces, such as a
 * session's id, may break anywhere, and `minWidth: 0` lets it shrink instead of pushing out of the
 * sheet.
 */
const useStyles = makeStyles({ name: 'WipeCertificate' })(({ palette, shape, spacing }) => ({
  sheet: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(3),
    padding: spacing(3, 2.5),
    border: `2px solid ${palette.primary.main}`,
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  logo: { maxHeight: 40, alignSelf: 'start' },
  header: { display: 'grid', gap: spacing(1) },
  stamp: { fontSize: 48, maxWidth: 48, color: palette.primary.main },
  facts: { display: 'grid', gap: spacing(1), margin: spacing(1, 0, 0) },
  fact: { display: 'flex', flexWrap: 'wrap', columnGap: spacing(2) },
  caption: { flex: '1 1 110px', color: palette.text.secondary },
  value: { flex: '2 1 160px', minWidth: 0, margin: 0, fontWeight: 600, overflowWrap: 'anywhere' },
  result: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  success: { flex: 'none', maxWidth: 48, color: palette.success.main },
}))
