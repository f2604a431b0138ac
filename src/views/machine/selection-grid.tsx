/*
 * Shows tiles to choose from, each a button with an image or text and a subtitle below. A press
 * calls done with the tile's id at once, so there is no selected state and no button to confirm.
 */
import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { SelectionGridView } from '#contracts/machine'
import type { ViewProps } from '../display/view-props.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** Tiles side by side. A press on one is the answer. */
export function SelectionGrid({ tiles, done }: ViewProps<SelectionGridView>) {
  // Ids are both key and answer, so they must differ. An image has an empty alt where a subtitle
  // already names the tile, and falls back to the id where there is none. A tile's own style is
  // set inline and so wins over the class.
  const { classes } = useStyles()
  return (
    <div className={classes.container}>
      {tiles.map(({ id, type, value, subTitle, style }) => (
        <ButtonBase key={id} className={classes.tile} style={style} onClick={() => done(id)}>
          <span className={classes.title}>
            {type === 'image' && (
              <span className={classes.imageContainer}>
                <img src={value} alt={subTitle ? '' : id} />
              </span>
            )}
            {type === 'text' && <Markup variant="h3" html={value} />}
          </span>
          <Markup className={classes.subtitle} html={subTitle} />
        </ButtonBase>
      ))}
    </div>
  )
}

/**
 * Images are fitted by height: one of 120 by 240 is drawn 48 by 96.
 */
const useStyles = makeStyles({ name: 'SelectionGrid' })(({ palette, shape, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    gap: spacing(2),
    padding: spacing(2),
    overflow: 'hidden auto',
    background: palette.background.default,
  },
  tile: {
    display: 'flex',
    flexDirection: 'column',
    minWidth: 256,
    minHeight: 128,
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    '&:hover, &:focus-visible': { outline: `2px solid ${palette.primary.main}` },
  },
  title: { flex: 1, display: 'grid', placeItems: 'center', width: '100%' },
  subtitle: { color: palette.text.secondary },
  imageContainer: { display: 'block', height: 96, '& img': { height: '100%' } },
}))
