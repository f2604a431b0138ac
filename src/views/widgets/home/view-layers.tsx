import { Children, isValidElement, type ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { appear } from '../layout/appear.ts'

interface ViewLayersProps {
  children?: ReactNode
  /** Names each layer for the theme. */
  layerClassName?: string
}

/** The views that flows placed inside a screen, each in a layer that covers the ones before it. */
export function ViewLayers({ children, layerClassName }: ViewLayersProps) {
  const { classes, cx } = useStyles()
  return (
    <main className={classes.layers}>
      {Children.map(children, child => (
        <div key={isValidElement(child) ? child.key : undefined} className={cx(classes.layer, layerClassName)}>
          {child}
        </div>
      ))}
    </main>
  )
}

const useStyles = makeStyles()(({ palette }) => ({
  layers: { position: 'relative', flex: 1, minHeight: 0 },
  /**
   * A dialog leaves the view below it in sight, and a view that draws outside the page takes no layer at all. Any other
   * covers what is below at once and fades in on its own ground, so that two pages never show through each other.
   */
  layer: {
    position: 'absolute',
    inset: 0,
    overflowY: 'auto',
    background: palette.background.default,
    '& > :not(.MuiDialog-root)': { animation: `${appear} 150ms ease-out` },
    '&:empty': { display: 'none' },
    '&:has(> .MuiDialog-root)': { background: 'none' },
    '&:has(~ * > :not(.MuiDialog-root))': { visibility: 'hidden' },
  },
}))
