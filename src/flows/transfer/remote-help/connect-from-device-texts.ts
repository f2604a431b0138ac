/** Caption keys of remote help that are no part of its configuration. */
export enum ConnectFromDeviceTextKey {
  ShowQR = 'connection_methods_show_qr_caption',
  ScanQR = 'connection_methods_scan_qr_caption',
  ShowCode = 'connection_methods_show_code_caption',
  EnterCode = 'connection_methods_enter_code_caption',
  USB = 'connection_method_usb_caption',
  ScanQRAppBarTitle = 'connection_methods_scan_qr_app_bar_title',
  ScanQRButton = 'scan_qr_caption',
}
