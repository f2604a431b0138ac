import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PromptFullScreenView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { CustomHoverButton } from '../widgets/buttons/custom-hover-button.tsx'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { CustomLoader } from '../widgets/layout/custom-loader.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { PromptIcon } from './prompt-icon.tsx'
import { loadingBarRules, usePromptTimeout } from './prompt-timeout.tsx'

/** A question, or a wait, in place of the page. The flow can change it while it is open, and takes it away. */
export function PromptFullScreen(props: ViewProps<PromptFullScreenView>) {
  const { title, description, icon, options = [], timeout, keepOnOptionSelected, done, event } = props
  const { classes, cx } = useStyles()
  const bar = usePromptTimeout(timeout, optionSelected => done({ optionSelected }), classes)

  const choose = (optionSelected: string) => {
    if (keepOnOptionSelected) event('optionSelected', optionSelected)
    else done({ optionSelected })
  }
  return (
    <Page
      isCentred
      classes={{ root: classes.dialogContainer }}
      actions={
        options.length > 0 && (
          <OptionList
            isOutlined
            options={options}
            onChoose={choose}
            Button={CustomHoverButton}
            inButton={bar}
            classes={{ list: classes.btnContainer, button: classes.btn, caption: cx(classes.bold, classes.underline) }}
          />
        )
      }
    >
      {icon && (
        <div className={classes.iconWrapper}>
          <PromptIcon icon={icon} classes={classes} />
        </div>
      )}
      <div className={classes.dialogText} aria-live="polite">
        {title && (
          <Typography component="h2" variant="h2" className={cx(classes.dialogTextTitle, classes.dialogTitleText)}>
            {title}
          </Typography>
        )}
        <Markup component="div" className={cx(classes.dialogTextDesc, classes.thin)} html={description} />
      </div>
      {/* The flow works meanwhile, and has something to ask later. */}
      {keepOnOptionSelected && options.length === 0 && <CustomLoader size={32} color="primary" />}
    </Page>
  )
}

/** Leaves the room on a small phone to the question. */
const iconSize = 'min(200px, 18vh)'

const useStyles = makeStyles({ name: 'PromptFullScreen' })(({ palette, spacing }) => ({
  dialogContainer: {},
  iconWrapper: {},
  icon: { fontSize: iconSize, maxWidth: iconSize, maxHeight: iconSize, color: palette.primary.main },
  iconLottie: { height: iconSize },
  dialogText: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1) },
  dialogTextTitle: {},
  dialogTitleText: {},
  dialogTextDesc: { maxWidth: 285, color: palette.text.secondary, [lowScreen]: { maxWidth: 'none' } },
  underline: {},
  bold: { fontWeight: 700 },
  thin: {},
  btnContainer: {},
  btn: { minWidth: 120 },
  ...loadingBarRules,
  loadingBar: { ...loadingBarRules.loadingBar, background: palette.primary.contrastText },
}))
