import type { StorageItem } from '#contracts/health'
import { viewStates } from '../view-states.testing.ts'

const GB = 1_000_000_000
const item = (id: string, caption: string, color: string, size: number, more?: Partial<StorageItem>): StorageItem => ({
  ...{ id, caption, color, size: size * GB, type: 'files', actionAvailable: true },
  ...more,
})
const strings = {
  storage_optimization_bar_chart_title: '60.5 GB of 64 GB in use',
  storage_optimization_files_subtitle: 'Files',
  storage_optimization_apps_subtitle: 'Apps',
  storage_optimization_others_subtitle: '',
  storage_optimization_tips_subtitle: 'Good to know',
}
const itemList = [
  item('2', 'Videos', '#c2410c', 14.4),
  item('1', 'Photos', '#0f766e', 13.6),
  item('0', 'Music', '#7c3aed', 0.08),
  item('other', 'System and other files', '#64748b', 18, { actionAvailable: false }),
  item('older', 'Apps you rarely use', '#b91c1c', 4.2, { type: 'apps' }),
  item('recent', 'Apps you use', '#1d4ed8', 8.2, { type: 'apps' }),
]

export const states = viewStates('StorageOptimization', {
  usual: { strings, itemList, designCapacity: 64 * GB, closeButtonIcon: { icon: 'close' } },
  tips: {
    strings: {
      ...strings,
      storage_optimization_bar_chart_title: 'You use 60.5 GB of 64 GB, so there are 3.5 GB left for you',
    },
    itemList: [
      item('3', 'Documents, downloads and everything that others have sent you', '#a16207', 8),
      item('other', 'System and other files', '#64748b', 18, { type: 'others', actionAvailable: false }),
    ],
    designCapacity: 64 * GB,
    tips: [{ body: 'Photos that are safe in the cloud can leave your phone.', linkCaption: 'Show me how' }],
  },
})
