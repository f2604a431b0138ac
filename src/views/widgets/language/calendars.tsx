import { AdapterDateFns } from '@mui/x-date-pickers/AdapterDateFns'
import { LocalizationProvider, type LocalizationProviderProps } from '@mui/x-date-pickers/LocalizationProvider'
import type { Locale } from 'date-fns'
import type { ReactNode } from 'react'
import { useTranslation } from './use-translation.ts'

interface PickerWords {
  components: { MuiLocalizationProvider: { defaultProps: Pick<LocalizationProviderProps<Locale>, 'localeText'> } }
}

const pickers = import.meta.glob('/node_modules/@mui/x-date-pickers/locales/{??,????}.mjs')
const dates = import.meta.glob('/node_modules/date-fns/locale/{??,??-??}.js')

/** The page's language as people write it in the browser's region; none for the American that calendars begin with. */
function regionalLanguage(): string {
  const { lang } = document.documentElement
  const [region = ''] = /-[A-Z]{2}$/i.exec(navigator.language) ?? []
  const regional = lang.length === 2 ? lang + region : lang
  return regional.replace(/^en(-US)?$/, '')
}

/** Has the calendars in it speak the page's language. */
export function Calendars({ children }: { children: ReactNode }) {
  const words = useTranslation<PickerWords>(pickers)?.components.MuiLocalizationProvider.defaultProps
  const locale = useTranslation<Locale>(dates, regionalLanguage())
  return (
    <LocalizationProvider dateAdapter={AdapterDateFns} {...words} {...(locale && { adapterLocale: locale })}>
      {children}
    </LocalizationProvider>
  )
}
