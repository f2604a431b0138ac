/*
 * Shows a phone with its picture and facts, in one of two layouts: a full list of labelled facts,
 * or a short heading with a few lines for the status of a repair. Both get the same props and pick
 * facts by their id, so the ids matter more than the captions or the order.
 */
import { Typography } from '@mui/material'
import { memo } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { CopyButton } from '../../widgets/buttons/copy-button.tsx'
import { withCapitals } from '../../widgets/text/device-name.ts'

/**
 * The ids also serve as React keys in the full list, so no two facts may share one.
 */
interface DeviceInfoBlockProps {
  imageUrl?: string | undefined
  nickname?: string | undefined
  /** By what they are: "make", "model", "capacity" and "imei". */
  keyValuePairs: { id: string; key: string; value: string }[]
  /**
   * Chooses the short layout, which shows neither the captions nor a copy button.
   */
  isRepairStatus?: boolean | undefined
  /**
   * Without it the IMEI is shown with no button to copy it.
   */
  copyIcon?: IconDescriptor | undefined
}

/** The phone that a history is about. */
export const DeviceInfoBlock = memo(function DeviceInfoBlock(props: DeviceInfoBlockProps) {
  // Because of memo, props are compared shallowly: a keyValuePairs array built anew each time
  // causes a new render, and one changed in place does not show its change.
  const { imageUrl, nickname, isRepairStatus } = props
  const { classes } = useStyles()
  return (
    <div className={classes.root}>
      {imageUrl && (
        <div className={classes.picture}>
          <img src={imageUrl} alt={nickname ?? ''} />
        </div>
      )}
      {isRepairStatus ? <ShortFacts {...props} /> : <AllFacts {...props} />}
    </div>
  )
})

/**
 * Facts appear in the order given. Only the make has its letters adjusted, and bdi keeps the
 * writing direction of a value from disturbing what surrounds it.
 */
function AllFacts({ nickname, keyValuePairs, copyIcon }: DeviceInfoBlockProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.texts}>
      {nickname && (
        <Typography component="h3" variant="h3">
          {nickname}
        </Typography>
      )}
      <dl className={classes.facts}>
        {keyValuePairs.map(({ id, key, value }) => (
          <div key={id} className={classes.fact}>
            <dt className={classes.label}>{key}</dt>
            <dd className={classes.value}>
              <bdi>{id === 'make' ? capitalise(value) : value}</bdi>
              {id === 'imei' && copyIcon && (
                <CopyButton text={value} label="copy" icon={copyIcon} className={classes.copy} />
              )}
            </dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

function ShortFacts({ nickname, keyValuePairs }: DeviceInfoBlockProps) {
  const { classes } = useStyles()
  // A missing fact becomes an empty text, which the joins below filter out, so no stray comma or
  // space appears.
  const find = (id: string) => keyValuePairs.find(fact => fact.id === id)?.value ?? ''
  // The make is brought into its final form before the comparison below, which heeds upper and
  // lower case. With "ACME", the name "Acme One" stays as it is, while "One" becomes "Acme One".
  // Without a make the name stands alone, since every text starts with an empty one.
  const make = capitalise(find('make'))
  const name = withCapitals(nickname ?? '')
  return (
    <div className={classes.texts}>
      <Typography component="h3" variant="h3">
        {name.startsWith(make) ? name : [make, name].filter(Boolean).join(' ')}
      </Typography>
      <span className={classes.small}>{[find('model'), find('capacity')].filter(Boolean).join(', ')}</span>
      {find('imei') && <span className={classes.small}>{find('imei')}</span>}
    </div>
  )
}

/**
 * Lowers everything after the first letter, so "ACME" gives "Acme", and only the first of several
 * words keeps a capital.
 */
const capitalise = (text: string) => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase()

/**
 * The colon after a label comes from the style, so captions are passed without one. The negative
 * margin keeps the copy button from making its line taller.
 */
const useStyles = makeStyles({ name: 'DeviceInfoBlock' })(({ palette, shape, spacing }) => ({
  root: {
    display: 'flex',
    flexWrap: 'wrap',
    gap: spacing(2, 3),
    padding: spacing(2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  picture: { width: 190, '& img': { display: 'block', maxWidth: '100%' } },
  texts: { display: 'flex', flexDirection: 'column', flex: '1 1 200px', gap: spacing(1), minWidth: 0 },
  small: { color: palette.text.secondary, textTransform: 'uppercase' },
  facts: { display: 'grid', gap: spacing(0.5), margin: 0 },
  fact: { display: 'flex', flexWrap: 'wrap', columnGap: spacing(1) },
  label: { color: palette.primary.main, fontWeight: 700, '&::after': { content: "':'" } },
  value: { display: 'flex', alignItems: 'center', minWidth: 0, margin: 0, overflowWrap: 'anywhere' },
  copy: { margin: '-10px 0' },
}))
