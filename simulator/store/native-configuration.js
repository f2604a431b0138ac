// How the app reaches the services of a store's computer, among them those that phones don't have. Those of the host
// "computer" work on one phone each, which they know by an address such as "adb://computer/…".
const overBridge = services =>
  Object.fromEntries(services.split(' ').map(service => [service, [{ name: 'webView', connectionInfo: {} }]]))

window.nativeConfiguration = {
  default: overBridge(
    'audio auth camera configuration connectivity dataStore debugLogger device diagnostics discovery display ' +
      'errorReporting guidance hid host keystore location logging lrm netManager notification packageManager pairing ' +
      'pdm permission power print resourceResolver sensor storage systemControl thirdPartyConfiguration transfer ' +
      'update vendorTool',
  ),
  computer: overBridge('acm adb apple deviceFramework mtp qualcomm vendorTool'),
}
