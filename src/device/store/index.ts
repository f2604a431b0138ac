// What only a store's computer and the lines behind stores can do. The app on a phone leaves it out.
import '../line/line-automation-api.ts'
import './discovery-api.ts'
import './ingenico-api.ts'
import './pairing-api.ts'
import './vhi-api.ts'
