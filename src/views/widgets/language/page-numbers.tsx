import { Pagination, type PaginationProps } from '@mui/material'
import { useTranslation } from './use-translation.ts'

interface KitWords {
  components: { MuiPagination?: { defaultProps: Pick<PaginationProps, 'aria-label' | 'getItemAriaLabel'> } }
}

const translations = import.meta.glob('/node_modules/@mui/material/locale/????.mjs')

/** Leads to the pages of a long list, and names them in the page's language. */
export function PageNumbers(props: PaginationProps) {
  const words = useTranslation<KitWords>(translations)?.components.MuiPagination?.defaultProps
  return <Pagination color="primary" siblingCount={0} {...words} {...props} />
}
