/*
 * Runs a small game in which pictures fall from the upper edge while a player figure follows the
 * pointer. Setup starts two independent loops, one for each kind of item; a loop waits, makes an
 * actor, and adds it to the scene once its picture has loaded. Collisions and leaving the viewport
 * then decide what the score callback hears. Both loops share one abort signal, which the engine's
 * stop event sets off.
 */
import { Actor, CollisionType, type Engine, ImageSource, Scene, vec } from 'excalibur'
import { sleep } from '#shared'
import { setupBackground } from '../../../widgets/game-scene.ts'
import { logError } from '../../../widgets/index.ts'

export interface GameItem {
  image: string
  width: number
  height: number
}

export interface CatchSettings {
  backgroundImage: string
  mainPlayer: GameItem
  catchItems: GameItem[]
  avoidItems: GameItem[]
  /** In items per second. */
  catchItemSpawnRate: number
  avoidItemSpawnRate: number
  /** In pixels per second. */
  catchItemFallingSpeed: number
  avoidItemFallingSpeed: number
  /** What the items' size is multiplied with. */
  catchItemsRadius: number
  avoidItemsRadius: number
}

/** Things fall from the sky. Some are to be caught, the others to be avoided. */
export class CatchScene extends Scene {
  private readonly over = new AbortController()

  constructor(
    private readonly settings: CatchSettings,
    /** Something was caught, or avoided. */
    private readonly score: (kind: 'caught' | 'avoided') => void,
  ) {
    super()
  }

  override onInitialize(game: Engine): void {
    const { settings } = this
    game.on('stop', () => this.over.abort())
    setupBackground(this, game, settings.backgroundImage)
    const player = this.addPlayer(game)
    // Not awaited, since the loop goes on until the game stops.
    void this.drop(settings.catchItems, settings.catchItemSpawnRate, image => {
      const item = this.addItem(image, settings.catchItemsRadius, settings.catchItemFallingSpeed)
      item.on('precollision', ({ other }) => {
        // The event can fire again while the two overlap, so the isKilled check keeps one item
        // from scoring twice.
        if (other.owner !== player || item.isKilled) return
        item.kill()
        this.score('caught')
      })
      // A missed item goes without a score.
      item.on('exitviewport', () => item.kill())
      return item
    })
    void this.drop(settings.avoidItems, settings.avoidItemSpawnRate, image => {
      const item = this.addItem(image, settings.avoidItemsRadius, settings.avoidItemFallingSpeed)
      item.on('precollision', ({ other }) => other.owner === player && item.kill())
      item.on('exitviewport', () => {
        // One that the player touched is already killed, and must not count as avoided too.
        if (item.isKilled) return
        item.kill()
        this.score('avoided')
      })
      return item
    })
  }

  /** It follows the finger, but not off the page. */
  private addPlayer(game: Engine): Actor {
    const { width, height, image } = this.settings.mainPlayer
    const pos = vec(game.halfDrawWidth, game.drawHeight - 50)
    const player = new Actor({ name: 'player', pos, width, height, z: 2, collisionType: CollisionType.Passive })
    this.add(player)
    draw(player, image, width, height).catch(error => logError('The player has no picture', error))
    game.input.pointers.primary.on('move', ({ worldPos }) => {
      // The position is the actor's centre: a player 60 wide on a page of 400 stays between 30 and
      // 370.
      player.pos.x = Math.min(Math.max(worldPos.x, width / 2), game.drawWidth - width / 2)
    })
    return player
  }

  /** Something new every now and then, by chance. */
  private async drop(items: GameItem[], rate: number, make: (item: GameItem) => Actor): Promise<void> {
    const { signal } = this.over
    // A rate of 0 makes no items at all, and never reaches the division below.
    while (!signal.aborted && rate > 0) {
      await sleep(1000 / rate, signal)
      const item = items[Math.floor(Math.random() * items.length)]
      // An empty list ends the loop for good.
      if (!item) return
      const actor = make(item)
      // Not awaited, so a slow picture doesn't delay the next item. The actor joins the scene only
      // with its picture, and so doesn't fall unseen.
      draw(actor, item.image, actor.width, actor.height).then(
        () => signal.aborted || this.add(actor),
        error => logError('A thing has no picture', error),
      )
    }
  }

  private addItem({ width, height }: GameItem, scale: number, speed: number): Actor {
    return new Actor({
      pos: vec(Math.random() * this.engine.drawWidth, 0),
      width: width * scale,
      height: height * scale,
      vel: vec(0, speed),
      z: 1,
      collisionType: CollisionType.Passive,
    })
  }
}

async function draw(actor: Actor, address: string, width: number, height: number): Promise<void> {
  const image = new ImageSource(address)
  await image.load()
  actor.graphics.use(image.toSprite({ destSize: { width, height } }))
}
