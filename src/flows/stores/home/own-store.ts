import { loadIfThere, readOr } from '../../toolkit/index.ts'
import { findStoreOfComputer } from '../../trade-in/store-validation/find-store.ts'
import { storeValidationDocument } from '../../trade-in/store-validation/store-validation-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'

/** Finds out in which store this computer stands, unless that is known. Journeys go on without. */
export function findOwnStore(): Promise<void> {
  return readOr(undefined, async () => {
    if (sharedRetailReporter.storeId) return
    const { computerName } = await loadIfThere(storeValidationDocument)
    const [store] = await findStoreOfComputer(computerName, sharedRetailReporter.logger)
    if (store) sharedRetailReporter.addStoreContext(store.storeId)
  })
}
