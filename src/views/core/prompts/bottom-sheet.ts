import type { Theme } from '@mui/material'

/** Draws a dialog of the kit as a sheet that rises from the bottom of the screen. */
export const bottomSheetRules = ({ palette, spacing }: Theme) =>
  ({
    sheetContainer: { alignItems: 'flex-end' },
    sheet: {
      width: '100%',
      maxWidth: '100%',
      maxHeight: `calc(100% - ${spacing(4)})`,
      margin: 0,
      padding: spacing(4, 3),
      borderRadius: '24px 24px 0 0',
      background: palette.background.default,
      textAlign: 'center',
    },
  }) as const
