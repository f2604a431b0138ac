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

/** Has the calendars in it speak the page's language. */
export function Calendars({ children }: { children: ReactNode }) {
  const words = useTranslation<PickerWords>(pickers)?.components.MuiLocalizationProvider.defaultProps
  const locale = useTranslation<Locale>(dates)
  return (
    <LocalizationProvider dateAdapter={AdapterDateFns} {...words} {...(locale && { adapterLocale: locale })}>
      {children}
    </LocalizationProvider>
  )
}
