/*
 * Answers questions about the apps in the phone's state, and stops or deletes them there. Calls
 * about a single app find it through findApp, which throws for an unknown package name. Installing
 * and applying changes throw notSupported.
 */
import type { serviceTables } from '#native/services'
import { appIcon } from '../app-icon.ts'
import type { Handlers } from '../handlers.ts'
import type { PhoneState } from '../phone-state.ts'

const own = 'com.kintavo.quillor'

function findApp({ apps }: PhoneState, packageName: string) {
  const app = apps.find(app => app.packageName === packageName)
  if (!app) throw new Error(`There is no app "${packageName}"`)
  return app
}

export const packageManager: Handlers<typeof serviceTables.packageManager> = {
  getPackageName: () => own,
  getPackagesDirectoryPath: () => ({ appsDirPath: '/data/app' }),
  getInstalledApplications: (_, { now }) => ({ installedApps: now.apps }),
  getPackageInfo: ({ packageName }, { now }) => ({ packageInfo: findApp(now, packageName) }),
  getDescriptor: () => ({}),
  isSystemApp: ({ packageName }, { now }) => findApp(now, packageName).isSystemApp,
  installApp() {
    throw new Error('notSupported')
  },
  applyChanges() {
    throw new Error('notSupported')
  },
  // Deletes an app only if it is no system app and the user agrees. Both checks throw, so a call
  // that ends without an error means that the app is gone.
  async deleteApp({ packageName }, phone) {
    const app = findApp(phone.now, packageName)
    if (app.isSystemApp) throw new Error(`"${app.label}" belongs to the phone and stays`)
    const decision = await phone.askPermission({ name: 'deleteApp', text: `delete ${app.label}` })
    if (decision !== 'granted') throw new Error(`"${app.label}" is to stay`)
    // Filters the list as it is after the question, since apps may have changed while the user was
    // deciding.
    phone.change({ apps: phone.now.apps.filter(each => each.packageName !== packageName) })
  },
  forceCloseApp({ packageName }, { now, change }) {
    const app = findApp(now, packageName)
    // Matches by identity, which works because findApp returned an element of this same list. The
    // app stays installed and only stops running.
    change({ apps: now.apps.map(each => (each === app ? { ...app, isRunning: false } : each)) })
  },
  // Running apps stand in for services here, with label passed on as appLabel.
  getRunningServices: (_, { now }) =>
    now.apps
      .filter(({ isRunning }) => isRunning)
      .map(({ packageName, label, isSystemApp }) => ({ packageName, appLabel: label, isSystemApp })),
  // The icon is made from the app's label, not from its package name.
  getAppIcon: ({ packageName }, { now }) => appIcon(findApp(now, packageName).label),
  isAdminEnabled: () => false,
  isDeviceSecured: (_, { now }) => now.screenLock,
  getAccountByPackageName: () => false,
}
