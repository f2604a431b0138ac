import { loadIfThere } from '../../toolkit/index.ts'
import { askForStoresOfComputer } from '../../trade-in/store-validation/find-store.ts'
import { storeValidationDocument } from '../../trade-in/store-validation/store-validation-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'

/** Makes what finds out in which store this computer stands. It asks again only where nobody could tell. */
export function createStoreLookup(): () => Promise<void> {
  let lookup: Promise<void> | undefined
  return () => {
    lookup ??= findOwnStore().catch(() => {
      lookup = undefined
    })
    return lookup
  }
}

async function findOwnStore(): Promise<void> {
  if (sharedRetailReporter.storeId) return
  const { computerName } = await loadIfThere(storeValidationDocument)
  const [store] = await askForStoresOfComputer(computerName, sharedRetailReporter.logger)
  if (store) sharedRetailReporter.addStoreContext(store.storeId)
}
