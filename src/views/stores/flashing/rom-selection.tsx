import { Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { RomRow, RomSelectionView } from '#contracts/stores'
import { ButtonId, DownloadState } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Prompt } from '../../prompts/prompt.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { StepPage } from './step-page.tsx'
import { TableRomSelection } from './table-rom-selection.tsx'

/** Which of the systems that are at hand a phone gets. */
export function RomSelection(props: ViewProps<RomSelectionView>) {
  const { strings, table, actions, icons, errorPrompt, done } = props
  const { classes } = useStyles()
  const [selectedId, select] = useState(props.selectedRowId ?? '')
  const [explained, explain] = useState<RomRow>()
  const selected = table.body.find(({ id }) => id === selectedId)
  const canGoOn = selected && selected.rowState !== DownloadState.Queued && selected.rowState !== DownloadState.Error
  return (
    <>
      <StepPage
        title={strings.title}
        width="wide"
        actions={actions}
        isOff={({ id }) => id === ButtonId.Continue && !canGoOn}
        onAction={({ id }) => done({ actionId: id, rowId: selectedId })}
      >
        {strings.subtitle && (
          <Typography component="p" variant="h4">
            <Markup html={strings.subtitle} />
          </Typography>
        )}
        <Markup component="div" html={strings.body} />
        <Markup component="p" className={classes.freeSpace} html={strings.freeSpace} />
        <TableRomSelection
          table={table}
          filterIcon={icons?.filterIcon}
          selectAll={strings.selectAll ?? ''}
          selectedId={selectedId}
          onSelect={select}
          onExplain={explain}
        />
        {table.body.length > 0 && <Markup component="p" className={classes.note} html={strings.largeFilesWarning} />}
      </StepPage>
      {explained && errorPrompt && (
        <Prompt
          {...errorPrompt}
          description={[explained.errorState?.description, explained.errorState?.code].filter(Boolean).join(' ')}
          done={() => explain(undefined)}
          event={() => {}}
        />
      )}
    </>
  )
}

const useStyles = makeStyles({ name: 'RomSelection' })(({ palette }) => ({
  freeSpace: { margin: 0, color: palette.text.secondary, fontSize: '0.875rem', textAlign: 'end' },
  note: { margin: 0, color: palette.text.secondary, fontSize: '0.875rem' },
}))
