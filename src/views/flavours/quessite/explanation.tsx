import { IconButton } from '@mui/material'
import type { QuotesExplanation } from '#contracts/trade-in'
import { ExplanationPage } from '../../trade-in/explanation-page.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { CardPage } from './card-page.tsx'

interface ExplanationProps {
  /** Its icon, if it has one, is a way back. */
  content: QuotesExplanation
  /** The address of a picture to go with the words. */
  image?: string | undefined
  onClose(): void
  /** What its buttons do, where that is more than to close it. */
  onChoose?(): void
  onLink?(address: string): void
}

/** Explains something over the page that it belongs to. */
export function Explanation({ content, image, onClose, onChoose, onLink }: ExplanationProps) {
  const { title, description, icon, options } = content
  const { back, close } = useOwnWords()
  return (
    <ExplanationPage
      title={title}
      body={description}
      options={options}
      buttonCaption={close}
      onClose={onClose}
      Layout={CardPage}
      Button={CustomMuiButton}
      {...(onChoose && { onChoose })}
      {...(onLink && { onLink })}
      header={
        icon && (
          <header>
            <IconButton aria-label={back} onClick={onClose}>
              <Icon icon={icon} />
            </IconButton>
          </header>
        )
      }
    >
      {image && <img src={image} alt="" />}
    </ExplanationPage>
  )
}
