/** The version of the app and of its configuration documents. Phones at the other end of a relay room hear it, too. */
export { version as packageVersion } from '../../package.json'
