/*
 * Shows the results of a check as lists, with a reference code to copy and buttons to finish,
 * export or see more. One flag, showsMore, picks the title, the description, the groups and the
 * buttons, so the extra results replace the first ones on the same page. ResultList turns its
 * input into lines in one of three ways and hands them to Lines, which picks icon and text for
 * each. Finishing goes through done; exporting and opening the extra results are reported as
 * events.
 */
import { Paper } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ResultLine, ResultListView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CopyButton } from '../widgets/buttons/copy-button.tsx'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'

type Props = ViewProps<ResultListView>

/** What a check has found out. More results can take the place of the first ones, and give it back. */
export function ResultList(props: Props) {
  const { strings, categories, additionalResults = [], ignoreGroupingByCategory, event, done } = props
  const { classes } = useStyles()
  const [showsMore, showMore] = useState(false)
  const groups = showsMore ? additionalResults : categories
  // Swaps the lists at once and reports it; the way back only clears the flag and sends no event.
  const showAdditional = () => {
    showMore(true)
    event('showAdditionalResult', { id: 'additionalResults' })
  }
  // Gives a button, or nothing when its caption is missing or it isn't offered now. With showsMore
  // set, the done and show-more buttons drop out while hide and export remain.
  const button = (caption: string | undefined, isOffered: boolean, onClick: () => void, isMain = false) =>
    caption &&
    isOffered && (
      <CustomButton
        variant={isMain ? 'contained' : 'outlined'}
        className={isMain ? classes.doneButton : classes.exportButton}
        onClick={onClick}
      >
        {caption}
      </CustomButton>
    )
  // testsAndQuestionsResults win over the categories, even as an empty array, and a test without
  // passed counts as failed. Otherwise ignoreGroupingByCategory joins the groups: two categories
  // of 3 and 2 lines become one list of 5, without titles and notes.
  return (
    <Page
      title={showsMore ? strings.additionalResultsTitle : strings.title}
      classes={{
        root: classes.container,
        content: classes.wrapper,
        title: classes.title,
        actions: classes.bottomAction,
      }}
      actions={
        <>
          {button(strings.doneButtonCaption, !showsMore, () => done(undefined), true)}
          {button(strings.showAdditionalResults, !showsMore && additionalResults.length > 0, showAdditional)}
          {button(strings.hideAdditionalResults, showsMore, () => showMore(false))}
          {button(strings.exportButtonCaption, true, () => event('export', { id: 'export' }))}
        </>
      }
    >
      <Markup
        component="div"
        className={classes.description}
        html={showsMore ? strings.additionalResultsDescription : strings.description}
      />
      <ReferenceCodePanel {...props} />
      {props.testsAndQuestionsResults ? (
        <Lines
          {...props}
          lines={props.testsAndQuestionsResults.map(({ title, passed = false }) => ({
            id: title,
            caption: title,
            result: passed,
          }))}
        />
      ) : ignoreGroupingByCategory ? (
        <Lines {...props} isAdditional={showsMore} lines={groups.flatMap(({ resultList }) => resultList)} />
      ) : (
        groups.map(({ id, title, resultList, note }) => (
          <section key={id} className={classes.group}>
            <Markup component="h3" variant="h4" className={classes.titleContainer} html={title} />
            <Lines {...props} isAdditional={showsMore} lines={resultList} />
            <Markup component="p" className={classes.categoryNote} html={note} />
          </section>
        ))
      )}
    </Page>
  )
}

/**
 * Draws one line per result. A result of false shows failCaption, true shows passCaption, and a
 * missing or empty one falls back to caption; { caption: 'Colour', value: 'Slate' } has no result,
 * so it gets no icon and shows both texts. id and caption together form the key, so no two lines
 * in a list should share both.
 */
function Lines({ lines, icons, isAdditional = false }: Props & { lines: ResultLine[]; isAdditional?: boolean }) {
  const { classes, cx } = useStyles()
  // Additional results may have icons of their own; where one isn't set, the icon of the first
  // results is used.
  const pass = (isAdditional && icons.additionalResultListPass) || icons.singleResultTrue
  const fail = (isAdditional && icons.additionalResultListFail) || icons.singleResultFalse
  return (
    <Paper component="ul" elevation={0} className={classes.list}>
      {lines.map(({ id, caption, value, result, passCaption, failCaption }) => (
        <li key={`${id} ${caption}`} className={classes.listItem}>
          {result !== undefined && (
            <Icon icon={result ? pass : fail} classesIcon={cx(classes.listItemIcon, result && classes.passed)} />
          )}
          <Markup
            className={classes.caption}
            html={(result === false ? failCaption : result && passCaption) || caption}
          />
          <Markup html={value} />
        </li>
      ))}
    </Paper>
  )
}

/** A code by which others find this check. */
function ReferenceCodePanel({ referenceCode, referenceCodeDescription, icons }: Props) {
  const { classes } = useCodeStyles()
  const { copy } = useOwnWords()
  // The hooks come before this return, since React needs them called in the same order on each
  // render.
  if (!referenceCode) return null
  return (
    <div className={classes.referenceCodeWrapper}>
      <div className={classes.referenceCodeContainer}>
        {referenceCode}
        <CopyButton className={classes.button} text={referenceCode} label={copy} icon={icons.referenceCode} />
      </div>
      <Markup component="p" className={classes.referenceCodeDescription} html={referenceCodeDescription} />
    </div>
  )
}

/**
 * The empty entries add no style but are read by the components above, so they must stay for those
 * to type-check. listItemIcon has the error colour, and passed, given last to cx, overrides it.
 */
const useStyles = makeStyles({ name: 'ResultList' })(({ palette, shape, spacing }) => ({
  container: {},
  wrapper: {},
  title: {},
  description: { marginTop: spacing(0.5), color: palette.text.secondary },
  group: { marginTop: spacing(3) },
  titleContainer: {},
  list: { margin: spacing(1.5, 0, 0), padding: spacing(0, 2), borderRadius: shape.borderRadius },
  listItem: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(1.5, 0),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  listItemIcon: { flexShrink: 0, maxWidth: 24, color: palette.error.main },
  passed: { color: palette.success.main },
  caption: { flex: 1 },
  categoryNote: { marginTop: spacing(1), color: palette.error.main, fontWeight: 700 },
  bottomAction: {},
  exportButton: {},
  doneButton: {},
}))

/**
 * overflowWrap lets a long code without spaces break inside its box instead of running out of it.
 */
const useCodeStyles = makeStyles({ name: 'ReferenceCode' })(({ palette, shape, spacing }) => ({
  referenceCodeWrapper: { marginTop: spacing(2), textAlign: 'center' },
  referenceCodeContainer: {
    display: 'inline-flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(1),
    padding: spacing(0.5, 1, 0.5, 3),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    fontSize: '1.25rem',
    fontWeight: 700,
    letterSpacing: '0.15em',
    overflowWrap: 'anywhere',
  },
  referenceCodeDescription: { marginTop: spacing(1), fontWeight: 700 },
  button: {},
}))
