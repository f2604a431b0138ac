// How the app reaches the phone's services. The host app may put a configuration of its own in place of this file.
window.nativeConfiguration = {
  default: Object.fromEntries(
    (
      'audio auth camera configuration connectivity dataStore debugLogger device diagnostics discovery display ' +
      'errorReporting guidance hid host keystore location logging lrm netManager notification packageManager ' +
      'pairing permission power resourceResolver sensor storage thirdPartyConfiguration transfer update ' +
      'usbAccessory'
    )
      .split(' ')
      .map(service => [service, [{ name: 'webView', connectionInfo: {} }]]),
  ),
}
