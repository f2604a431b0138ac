import { cleanup, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import type { ViewContracts } from '#contracts'
import type { MobileDockyraInput } from '#contracts/home'
import { ActionState, QuoteState } from '#shared'
import { display } from '../display.testing.tsx'

afterEach(cleanup)

/** A view, the style name that themes know it by, the rules that they write for it, and an input that shows them all. */
function styled<Name extends keyof ViewContracts>(
  name: Name,
  styleName: string,
  rules: string,
  input: ViewContracts[Name]['input'],
) {
  return { name, styleName, rules: rules.split(/\s+/), input }
}

const texts = { title: 'Title', description: 'Description' }
const icon = { icon: 'check' }
const options = [{ id: 'yes', caption: 'Yes', level: 'primary' }]
const button = { id: 'continue', state: ActionState.Enabled, strings: { caption: 'Continue' } }

const home: MobileDockyraInput = {
  strings: { title: 'Title' },
  appBarTitlesForStyleOverrides: ['title'],
  deviceInfo: { make: 'Nokia', model: 'X1' },
  logo: icon,
  showBackNavigationButton: true,
  showSearchOption: true,
  homeButton: { show: true },
  overflowMenu: { position: 'left', links: [{ id: 'link', caption: 'Link' }] },
  journeys: [{ id: 'care', caption: 'Care' }],
  progress: { percentCompleted: 40, completedCaption: '%' },
  showFooter: true,
  footer: {
    links: [{ id: 'terms', caption: 'Terms' }],
    details: [{ id: 'version', caption: 'Version', value: '3' }],
    frameworkId: { caption: 'Installation', frameworkId: 'K1' },
  },
}

test.each([
  styled(
    'Prompt',
    'Prompt',
    'container topBar icon title description actions loadingBar button titleContainer promptRootElement customDialog',
    { ...texts, icon, options, timeout: { duration: 9000, optionId: 'yes' } },
  ),
  styled(
    'PromptFullScreen',
    'PromptFullScreen',
    `dialogContainer dialogText dialogTextTitle dialogTextDesc dialogTitleText iconWrapper icon underline bold thin btn
    btnContainer`,
    { ...texts, icon, options: [{ id: 'no', caption: 'No' }] },
  ),
  styled('PermissionRequest', 'Permissions', 'container title subtitle list', {
    strings: texts,
    permissions: [texts],
    button,
  }),
  styled('ShowQR', 'ShowQR', 'pop popWrapper popBtnRoot popContainedBtn btnText qrBackground coverContainer', {
    ...texts,
    id: 'qr',
    cookie: 'code',
    buttonCaption: 'Done',
    coverContainer: true,
  }),
  styled('Instructions', 'Instructions', 'container wrapper bold order image', {
    strings: texts,
    instructionsSteps: [{ ...texts, image: icon }],
    back: button,
  }),
  styled('TextInputPrompt', 'TextInputPrompt', 'container inContainer label boldText paper body btn icon', {
    ...texts,
    icon,
    options,
    body: 'More',
    textInput: { strings: { label: 'Label' } },
  }),
  styled('TermsAndConditions', 'TermsAndConditions', 'title subtitle list terms understand', {
    strings: { ...texts, i_agree: 'I agree', i_agree_points: ['Point'], i_understand: 'I understand' },
    actions: [button],
  }),
  styled(
    'TermsAndConditions',
    'IntroLayout',
    'container body wrapper stickyActions stickyButtonWrapper childrenStickyContainer button buttonWrapper childrenContainer',
    { strings: { title: 'Title', i_agree_points: [] }, actions: [button], settings: { stickIAcceptSection: true } },
  ),
  styled(
    'OnBoarding',
    'OnBoarding',
    'wrapper title description section imageWrapper listDescription banner bannerBackground bannerIcon bannerText tAndC stepsTitle linearProgress',
    {
      strings: { ...texts, intro_steps_title: 'Steps', terms_and_conditions: 'Terms' },
      image: icon,
      introList: [texts],
      banners: [{ icon, html: 'Banner', background: true }],
      loadingQuote: true,
    },
  ),
  styled(
    'OnBoarding',
    'TradeinQuotes',
    'container initial icon title quoteValue desc expired expiredText active activeText activeChip code codeText btn',
    {
      strings: { on_boarding_quote_title: 'Offer', on_boarding_quote_unique_code_caption: 'Code' },
      quotes: [
        { ...texts, type: QuoteState.Initial, icon, value: '$1' },
        { ...texts, type: QuoteState.Active, expiresIn: 'Soon', referenceCode: 'K1' },
        { type: QuoteState.Expired, model: 'X1' },
      ],
    },
  ),
  styled(
    'MobileDockyra',
    'MobileDockyra',
    `wrapper withFooter showBackNavigationButton mainContainer appBar additionalAppBarStyles logoContainer topBar
    topBarColor title iconButton backNavigationButton searchOption searchIconButton homeButton menuLeft tabsRoot
    tabsIndicator tabRoot tabSelected deviceInfo desc primaryBackground grey600 progressBar`,
    home,
  ),
  styled(
    'MobileDockyra',
    'CustomFooter',
    `body list listItem listItemText divider thin secondaryList secondaryListItem secondaryListItemText bottomItems
    frameworkIdContainer frameworkIdCaption frameworkIdButton`,
    home,
  ),
])('a theme restyles $name by the rules of $styleName', async ({ name, styleName, rules, input }) => {
  const marks = Object.fromEntries(rules.map(rule => [rule, { [`--${rule}`]: 'set' }]))
  await display({ overrides: { [styleName]: marks } }, { name, input: { ...input } })
  await screen.findAllByRole('button')
  const styles = [...document.querySelectorAll('*')].map(element => getComputedStyle(element))
  expect(rules.filter(rule => !styles.some(style => style.getPropertyValue(`--${rule}`) === 'set'))).toEqual([])
})
