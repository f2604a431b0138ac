import { makeStyles } from 'tss-react/mui'
import { JourneyTile, narrowestTile } from '../../stores/retail-dockyra/journeys.tsx'
import { RetailDockyra } from '../../stores/retail-dockyra/retail-dockyra.tsx'
import { type StoreProps, useStore } from '../../stores/retail-dockyra/store-screen.ts'
import { Markup } from '../../widgets/text/markup.tsx'

/** The home screen of a store's computer, with its journeys in rows of two. */
export function TessalineRetailDockyra(props: StoreProps) {
  return <RetailDockyra {...props} Journeys={JourneyGrid} />
}

/** They stay while one of them runs. */
function JourneyGrid() {
  const { classes } = useStyles()
  const { tab, props } = useStore()
  const canClose = Boolean(props.windowControls?.close)
  return (
    <div className={classes.journeys}>
      {tab.dockyra.features
        .filter(({ type }) => type === 'journey')
        .map(journey => {
          const { id, size, description } = journey
          const isExplained = !canClose && size === 'normal' && description
          return (
            <JourneyTile
              key={id}
              journey={journey}
              tooltip={isExplained ? <Markup variant="body1" html={description} /> : null}
            />
          )
        })}
    </div>
  )
}

const useStyles = makeStyles({ name: 'RetailDockyra' })({
  journeys: {
    display: 'grid',
    gridTemplateColumns: `repeat(auto-fill, minmax(min(max(${narrowestTile}rem, 50% - 30px), 100%), 1fr))`,
    gap: '15px 30px',
    paddingInline: 15,
    '& > *': { display: 'flex' },
  },
})
