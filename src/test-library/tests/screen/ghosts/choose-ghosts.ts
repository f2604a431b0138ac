import type { Ghost, GhostParams, Step } from './ghost-params.ts'
import { type Placed, placeGhost, randomBetween, type Size } from './place-ghost.ts'

/** A picture as it is planted. */
export interface PlantedGhost extends Placed {
  id: string
  imageUrl: string
  opacity: number
  /** In degrees, about the top right corner. */
  rotation: number
}

/** What the picture takes up of the page as it is drawn. */
export function boxOf({ x, y, width, height, rotation }: PlantedGhost): Placed {
  const [sin, cos] = [Math.sin, Math.cos].map(of => of((rotation * Math.PI) / 180)) as [number, number]
  const across = [0, -width * cos, -height * sin, -width * cos - height * sin]
  const down = [0, -width * sin, height * cos, height * cos - width * sin]
  const [left, top] = [Math.min(...across), Math.min(...down)]
  return { x: x + width + left, y: y + top, width: Math.max(...across) - left, height: Math.max(...down) - top }
}

/** The pictures of a step that this phone can have, as many as are wanted. Those that are always shown come first. */
export function choose({ images }: GhostParams, step: Step, system: string): Ghost[] {
  const { burn = 0, stain = 0 } = step.imagesAmount ?? {}
  const chooseOf = (type: Ghost['type'], wanted: number) => {
    const fitting = images.filter(
      ghost =>
        ghost.type === type &&
        step.imageIds.includes(ghost.id) &&
        (type === 'stain' || (system !== '' && ghost.id.toLowerCase().includes(system))),
    )
    const always = fitting.filter(ghost => ghost.alwaysShow)
    const others = fitting.filter(ghost => !ghost.alwaysShow)
    while (burn + stain > 0 && others.length > 0 && always.length + others.length > wanted) {
      others.splice(Math.floor(Math.random() * others.length), 1)
    }
    return [...always, ...others]
  }
  return [...chooseOf('burn', burn), ...chooseOf('stain', stain)]
}

/** Plants one picture after the other, so that each finds its place among those before it. */
export async function plant(ghosts: Ghost[], apart: number): Promise<PlantedGhost[]> {
  const page = { width: window.innerWidth, height: window.innerHeight }
  const planted: PlantedGhost[] = []
  for (const ghost of ghosts) {
    const place = placeGhost(ghost, sizeOf(ghost, await loadPicture(ghost.imageUrl), page), page, planted, apart)
    if (!place) continue
    const { opacityRange, randomRotation, id, imageUrl } = ghost
    const most = Math.min(opacityRange?.max ?? 100, 100)
    const least = Math.min(opacityRange?.min ?? 100, most)
    const opacity = randomBetween(least, most) / 100 || 1
    planted.push({ ...place, id, imageUrl, opacity, rotation: randomRotation ? randomBetween(0, 360) : 0 })
  }
  return planted
}

/** A picture that can't be loaded counts as a small one. */
async function loadPicture(address: string): Promise<Size> {
  const picture = Object.assign(new Image(), { src: address })
  await picture.decode().catch(() => {})
  return { width: picture.naturalWidth || 50, height: picture.naturalHeight || 50 }
}

function sizeOf({ scale = 0, availablePositions: positions = [] }: Ghost, { width, height }: Size, page: Size): Size {
  const scaled = { width: Math.floor(width * (1 + scale / 100)), height: Math.floor(height * (1 + scale / 100)) }
  const isAt = (...names: string[]) => positions.some(name => names.includes(name))
  if (isAt('FullScreen')) return page
  if (isAt('Keyboard')) return { width: page.width, height: 0.35 * page.height }
  if (isAt('NavigationBar', 'NotificationBar')) return { ...scaled, width: page.width }
  return scaled
}
